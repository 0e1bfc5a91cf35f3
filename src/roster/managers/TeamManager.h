// Somebody who stands beside a team: the abilities that he gives its fighters, and one power of his own that grows with
// his rank and level. The collection keeps an original of each; the player's are copies.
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

/// A manager's power.
NAMED_ENUM(eMgrStatsType, NONE = -1, SPECIAL_BOOST, SPECIAL_DRAIN, INSTANT_HEAL, SNEAK_ATTACK)

/// What a rank-up takes.
struct ManagerRankUp
{
    eMgrRankUpTier m_tier = eMgrRankUpTier::NONE;
    int m_quantity = 0;

    void Describe(Fields& f);
};

struct ManagerRank
{
    std::shared_ptr<const Levels::List> m_managerLeveList; // of the ladder, as below
    std::shared_ptr<const std::vector<ManagerRankUp>> m_mgrRrankUpReq;
    int m_rankUpCost = 0;

    int MaxLevel() const { return static_cast<int>(m_managerLeveList->size()) - 1; }
};

class TeamManager : public StoreItem
{
public:
    TeamManager() : StoreItem(eItemCategory::TEAM_MANAGER) {}

    std::string m_nameFirst; // keys of the texts; the first may be empty
    std::string m_nameLast;
    bool m_nameLong = false; // the last name says it all
    eTeamManagerName m_eNames = eTeamManagerName::NONE;
    bool m_disableManager = false;
    bool m_IsMale = true;
    eTeamManagerClass m_ManagerClass = eTeamManagerClass::NONE;
    std::string m_icon;
    std::string m_GymIcon;
    int m_eRankConfigName = 0; // of his ladder: the number of his enumerator, and 1
    std::vector<ManagerRank> m_managerRankList;
    TeamManagerAbilities m_teamManagerAbilities;
    std::vector<int> m_PowerStatsActionList; // points for his meter, by what the fighters do
    eMgrStatsType MgrStatsType = eMgrStatsType::NONE;
    float m_MinManagerRating = 15.0f;
    float m_MaxManagerRating = 3100.0f;
    // Of his power, as fractions: the kind that he has counts.
    float m_SpecialBoostMin = 0.0f;
    float m_SpecialBoostMax = 0.5f;
    float m_SpecialDrainMin = 0.0f;
    float m_SpecialDrainMax = 0.5f;
    float m_InstantHealMin = 0.0f;
    float m_InstantHealMax = 0.5f;
    float m_SneakAttackMin = 0.005f;
    float m_SneakAttackhMax = 0.02f;

    // How far the player's copy has come
    int m_currentRank = 0;
    int m_currentLevel = 0;
    int m_currentXp = 0;
    int m_LevelUpCost = 0; // of the last experience
    float m_ManagerRating = 0.0f;
    float m_activeStats = 0.0f; // his power

    std::string GetManagerKey() const { return EnumText(m_eNames); }
    std::string GetNameDisplay() const;
    std::string GetManagerInfo() const;
    // Empty for a manager without a power.
    std::string GetManagerStatsName() const;
    std::string GetManagerStatsDescription() const;
    /// The manager's power at its best.
    float GetManagerMaxStats() const;
    std::string GetManagerRankName() const;
    /// In its colour, as labels read it.
    static std::string GetManagerClassName(eTeamManagerClass type);
    int MaxRank() const { return static_cast<int>(m_managerRankList.size()) - 1; }
    /// From his lowest rank to his highest, for what he gives his fighters.
    float RankPart() const;
    /// What the team that he stands beside has of him. His rank counts.
    void GiveAbilities(CharacterDetails& character) const;
    void InitItem() { StoreItem::InitItem(static_cast<int>(m_eNames)); }

    void CalculateMgrStatsForCurrentRankLevel();
    void UpgradeLevel(int totalXP);
    /// How he would be with so much more experience.
    TeamManager ProjectedUpgradeLevel(int totalXP) const;
    int GetRequiredXPToLevelFromCurrent(int level) const;
    bool IsMaxedOut() const;
    /// The function says how many cards of a kind the player has.
    using Cards = std::function<int(eMgrRankUpTier)>;
    bool IsRankUpAvailable(const Cards& cards) const;
    /// Takes the cards by the second function. False, and none is taken, where he can't rise.
    bool CheckAndUpgradeCharacterRank(const Cards& cards, const std::function<void(const ManagerRankUp&)>& take);

    /// As the player's save keeps him: how many, rank, level and experience.
    std::string Pack(int quantity) const;
    /// False where some of it made no sense.
    bool LoadData(const std::string& text, int& quantity);

    void Describe(Fields& f);

private:
    const ManagerRank* CurrentRank() const;
    LadderPlace Place() const { return {m_currentRank, m_currentLevel, m_currentXp}; }

    LadderPlace m_earned; // beyond today's ladder
};

class TeamManagerCollection
{
public:
    /// The table of that name; without one, that of the game. Where it is missing, what is there stays. Whoever is
    /// there twice counts once.
    void Init(const std::string& set = {});
    /// By the name of his enumerator; null without one.
    const TeamManager* GetTeamManager(const std::string& key) const;
    std::vector<const TeamManager*>
    GetAllTeamManagerUnowned(const std::function<bool(const TeamManager&)>& isOwned) const;
    const std::vector<TeamManager>& TeamManagerList() const { return m_TeamManagerList; }

private:
    std::vector<TeamManager> m_TeamManagerList;
};
