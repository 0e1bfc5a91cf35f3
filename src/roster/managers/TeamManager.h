// A manager who accompanies a team: gives abilities to its fighters, and has one power that grows with the manager's
// rank and level. The collection keeps an original of each manager; the player's managers are copies.
#pragma once

#include "engine/base/NamedEnum.h"

#include "items/StoreItem.h"
#include "items/kinds/eMgrRankUpTier.h"
#include "items/kinds/eTeamManagerName.h"
#include "roster/abilities/TeamManagerAbility.h"
#include "roster/ranks/LadderPlace.h"
#include "roster/ranks/Levels.h"

#include <functional>
#include <string>
#include <vector>

class CharacterDetails;

NAMED_ENUM(eTeamManagerClass, NONE = -1, ADVOCATE, MASTERMIND, PRANKSTER, INCITER)

/// The powers that managers can have.
NAMED_ENUM(eMgrStatsType, NONE = -1, SPECIAL_BOOST, SPECIAL_DRAIN, INSTANT_HEAL, SNEAK_ATTACK)

/// The cards that are needed to raise a manager's rank.
struct ManagerRankUp
{
    eMgrRankUpTier m_tier = eMgrRankUpTier::NONE;
    int m_quantity = 0;

    void Describe(Fields& f);
};

struct ManagerRank
{
    // the levels of this rank; all managers with the same table of ranks share this list and the next one
    std::shared_ptr<const Levels::List> m_managerLeveList;
    std::shared_ptr<const std::vector<ManagerRankUp>> m_mgrRrankUpReq;
    int m_rankUpCost = 0;

    int MaxLevel() const { return static_cast<int>(m_managerLeveList->size()) - 1; }
};

class TeamManager : public StoreItem
{
public:
    TeamManager() : StoreItem(eItemCategory::TEAM_MANAGER) {}

    std::string m_nameFirst; // keys of the texts for the manager's names; the first may be empty
    std::string m_nameLast;
    bool m_nameLong = false; // whether only the last name is shown, because it is the complete name
    eTeamManagerName m_eNames = eTeamManagerName::NONE;
    bool m_disableManager = false;
    bool m_IsMale = true;
    eTeamManagerClass m_ManagerClass = eTeamManagerClass::NONE;
    std::string m_icon;
    std::string m_GymIcon;
    int m_eRankConfigName = 0; // number of the table of ranks that the manager climbs
    std::vector<ManagerRank> m_managerRankList;
    TeamManagerAbilities m_teamManagerAbilities;
    // number of points that each action of the fighters adds to the meter of the manager's power
    std::vector<int> m_PowerStatsActionList;
    eMgrStatsType MgrStatsType = eMgrStatsType::NONE;
    float m_MinManagerRating = 15.0f;
    float m_MaxManagerRating = 3100.0f;
    // The lowest and highest strength of each power that a manager can have, as fractions. A manager has only one of
    // these powers.
    float m_SpecialBoostMin = 0.0f;
    float m_SpecialBoostMax = 0.5f;
    float m_SpecialDrainMin = 0.0f;
    float m_SpecialDrainMax = 0.5f;
    float m_InstantHealMin = 0.0f;
    float m_InstantHealMax = 0.5f;
    float m_SneakAttackMin = 0.005f;
    float m_SneakAttackhMax = 0.02f;

    // The progress of the player's copy of the manager
    int m_currentRank = 0;
    int m_currentLevel = 0;
    int m_currentXp = 0;
    int m_LevelUpCost = 0; // what the manager's latest training has cost
    float m_ManagerRating = 0.0f;
    float m_activeStats = 0.0f; // the current strength of the manager's power

    std::string GetManagerKey() const { return EnumText(m_eNames); }
    std::string GetNameDisplay() const;
    std::string GetManagerInfo() const;
    // Returns the name of the manager's power; empty for a manager without one.
    std::string GetManagerStatsName() const;
    std::string GetManagerStatsDescription() const;
    /// Returns the highest strength that the manager's power can reach.
    float GetManagerMaxStats() const;
    std::string GetManagerRankName() const;
    /// Returns the name of the class, with the tags that colour it.
    static std::string GetManagerClassName(eTeamManagerClass type);
    int MaxRank() const { return static_cast<int>(m_managerRankList.size()) - 1; }
    /// Returns how far the manager has risen: 0 at the lowest rank, 1 at the highest. The abilities for the fighters
    /// depend on it.
    float RankProgress() const;
    /// Gives a member of the team the abilities that the manager has for fighters. Their strength depends on the
    /// manager's rank.
    void GiveAbilities(CharacterDetails& character) const;
    void InitItem() { StoreItem::InitItem(static_cast<int>(m_eNames)); }

    void CalculateMgrStatsForCurrentRankLevel();
    void UpgradeLevel(int totalXP);
    /// Returns a copy of the manager that has `totalXP` more experience than now.
    TeamManager ProjectedUpgradeLevel(int totalXP) const;
    int GetRequiredXPToLevelFromCurrent(int level) const;
    bool IsMaxedOut() const;
    /// A function that returns how many cards of a kind the player has.
    using Cards = std::function<int(eMgrRankUpTier)>;
    bool IsRankUpAvailable(const Cards& cards) const;
    /// Raises the manager's rank, and calls `take` for the cards that are used up. Returns false if the manager can't
    /// rise; then no cards are taken.
    bool CheckAndUpgradeCharacterRank(const Cards& cards, const std::function<void(const ManagerRankUp&)>& take);

    /// Returns the text that the player's save stores for the manager: quantity, rank, level and experience.
    std::string Pack(int quantity) const;
    /// Reads the manager's text from the player's save, and sets `quantity` to the stored number of copies. Returns
    /// false if a part of the text was invalid.
    bool LoadData(const std::string& text, int& quantity);

    void Describe(Fields& f);

private:
    const ManagerRank* CurrentRank() const;
    LadderPlace Place() const { return {m_currentRank, m_currentLevel, m_currentXp}; }

    // the rank and level that the player has earned, if the table of ranks has become too short for them
    LadderPlace m_earned;
};

class TeamManagerCollection
{
public:
    /// Reads the table with that name, or the standard one if the name is empty. If the table is missing, nothing
    /// changes. Of managers that are listed twice, only the first counts.
    void Init(const std::string& set = {});
    /// Returns the manager whose enumerator has the name `key`; null if there is none.
    const TeamManager* GetTeamManager(const std::string& key) const;
    std::vector<const TeamManager*>
    GetAllTeamManagerUnowned(const std::function<bool(const TeamManager&)>& isOwned) const;
    const std::vector<TeamManager>& TeamManagerList() const { return m_TeamManagerList; }

private:
    std::vector<TeamManager> m_TeamManagerList;
};
