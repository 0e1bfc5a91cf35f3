/*
 * Loads the managers with their ladders of ranks, and computes, raises, saves and restores the
 * progress of a single manager. Init attaches a ladder to each manager whose ladder number is
 * known; nearly everything else goes through CurrentRank, which yields null without one. The
 * rating and the strength of the power are stored results, so each change of rank or level here
 * ends with CalculateMgrStatsForCurrentRankLevel.
 */
#include "roster/managers/TeamManager.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/data/Texts.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eTeamManagerRank.h"
#include "roster/ranks/Ladders.h"

#include <algorithm>
#include <cmath>

namespace {

struct Power
{
    float TeamManager::* min;
    float TeamManager::* max;
};
// Indexed by the value of eMgrStatsType, so the order must match that enumeration. NONE is -1 and
// becomes a huge number as size_t, so the comparison with the size of this array catches it too.
constexpr Power powers[] = {{&TeamManager::m_SpecialBoostMin, &TeamManager::m_SpecialBoostMax},
                            {&TeamManager::m_SpecialDrainMin, &TeamManager::m_SpecialDrainMax},
                            {&TeamManager::m_InstantHealMin, &TeamManager::m_InstantHealMax},
                            {&TeamManager::m_SneakAttackMin, &TeamManager::m_SneakAttackhMax}};

struct MgrRankConfigInfo
{
    int m_eMgrRankConfigName = 0;
    std::string m_MgrRankConfigResourcesPath;

    void Describe(Fields& f) { MEMBERS(f, m_eMgrRankConfigName, m_MgrRankConfigResourcesPath); }
};
struct MgrRankConfigs
{
    std::vector<MgrRankConfigInfo> m_ListRankConfigInfo;

    void Describe(Fields& f) { MEMBERS(f, m_ListRankConfigInfo); }
};
struct TeamMgrSavingWrapper
{
    std::vector<TeamManager> m_TeamManagerList;

    void Describe(Fields& f) { MEMBERS(f, m_TeamManagerList); }
};

// Maps the number of each ladder to its ranks. If a number is listed twice, the first entry wins
// and the second ladder isn't read.
std::map<int, std::vector<ManagerRank>> ReadLadders()
{
    const std::string folder = "ItemCollections/TeamManager/";
    Ladders::Reader<ManagerRankUp> ladders({folder + "LevelConfigFiles", folder + "RankUpReqConfigFiles"});
    std::map<int, std::vector<ManagerRank>> byName;
    for (const MgrRankConfigInfo& info :
         DataTables::Read<MgrRankConfigs>(folder + "MgrRankConfigCollection.txt").m_ListRankConfigInfo)
        if (const auto [entry, isNew] = byName.try_emplace(info.m_eMgrRankConfigName); isNew)
            entry->second = ladders.Read<ManagerRank>(info.m_MgrRankConfigResourcesPath);
    return byName;
}

}

// --- Texts

std::string TeamManager::GetNameDisplay() const
{
    const std::string first = m_nameFirst.empty() || m_nameLong ? std::string() : Texts::Get(m_nameFirst);
    const std::string last = Texts::Get(m_nameLast);
    // Also covers a first name whose text is empty, which would otherwise leave a stray space.
    if (first.empty()) return last;
    return Texts::IsRightToLeft() ? last + " " + first : first + " " + last;
}

std::string TeamManager::GetManagerInfo() const { return Texts::Get("k_ABILITY_" + EnumText(m_eNames)); }

static std::string TextOfPower(eMgrStatsType power, const std::string& suffix)
{
    // For example, SPECIAL_BOOST with the suffix "_NAME" gives the key k_STATS_SPECIAL_BOOST_NAME.
    return power == eMgrStatsType::NONE ? std::string() : Texts::Get("k_STATS_" + EnumText(power) + suffix);
}
std::string TeamManager::GetManagerStatsName() const { return TextOfPower(MgrStatsType, "_NAME"); }
std::string TeamManager::GetManagerStatsDescription() const { return TextOfPower(MgrStatsType, ""); }

std::string TeamManager::GetManagerRankName() const
{
    // Ranks count from 0 like the enumeration: rank 2 is GOLD.
    return Texts::Get("k_MGR_STATE_" + EnumText(static_cast<eTeamManagerRank>(m_currentRank)));
}

std::string TeamManager::GetManagerClassName(eTeamManagerClass type)
{
    switch (type) {
    case eTeamManagerClass::ADVOCATE:
        return Texts::Get("k_MGR_ADVOCATE");
    case eTeamManagerClass::MASTERMIND:
        return Texts::Get("k_MGR_MASTERMIND");
    case eTeamManagerClass::PRANKSTER:
        return Texts::Get("k_MGR_PRANKSTER");
    case eTeamManagerClass::INCITER:
        return Texts::Get("k_MGR_INCITER");
    default:
        return {};
    }
}

// --- The manager's numbers

const ManagerRank* TeamManager::CurrentRank() const
{
    // Without ranks, MaxRank is -1, so no rank passes this test. The pointer leads into
    // m_managerRankList and is valid only until that list changes.
    return m_currentRank >= 0 && m_currentRank <= MaxRank() ? &m_managerRankList[static_cast<size_t>(m_currentRank)]
                                                            : nullptr;
}

float TeamManager::RankProgress() const
{
    // With five ranks, MaxRank is 4 and rank 3 gives 0.75. A ladder with a single rank gives 0
    // instead of dividing by zero.
    return MaxRank() > 0 ? std::clamp(static_cast<float>(m_currentRank) / static_cast<float>(MaxRank()), 0.0f, 1.0f)
                         : 0.0f;
}

void TeamManager::GiveAbilities(CharacterDetails& character) const
{
    character.AddManagerAbility_Revamp(m_teamManagerAbilities, RankProgress(), m_eNames);
}

void TeamManager::CalculateMgrStatsForCurrentRankLevel()
{
    const ManagerRank* rank = CurrentRank();
    // Without a rank or levels, the previous results stay as they are.
    if (!rank || rank->MaxLevel() < 0) return;
    const auto level = static_cast<size_t>(std::clamp(m_currentLevel, 0, rank->MaxLevel()));
    const float part = (*rank->m_managerLeveList)[level].m_InterpMultiplier;
    // Linear between the two limits: with 15, 3100 and a part of 0.5, the rating is 1557.5. The
    // strength of the power below uses the same part.
    m_ManagerRating = m_MinManagerRating + (m_MaxManagerRating - m_MinManagerRating) * part;
    const auto kind = static_cast<size_t>(MgrStatsType);
    const float min = kind < std::size(powers) ? this->*powers[kind].min : 0.0f;
    m_activeStats = min + (GetManagerMaxStats() - min) * part;
}

float TeamManager::GetManagerMaxStats() const
{
    const auto kind = static_cast<size_t>(MgrStatsType);
    return kind < std::size(powers) ? this->*powers[kind].max : 0.0f;
}

// --- Upgrades

void TeamManager::UpgradeLevel(int totalXP)
{
    const ManagerRank* rank = CurrentRank();
    // At this point nothing has changed yet, so m_LevelUpCost still holds the cost of an earlier
    // training.
    if (!rank || !Levels::TakesXp(*rank->m_managerLeveList, m_currentLevel, m_currentXp)) return;
    // The cost counts all of totalXP and is rounded down: at a rate of 0.5, 25 points cost 12.
    m_LevelUpCost = static_cast<int>(
        std::floor(GameVariables::Instance().MgrUpgradeData.CONTRACT_COST_TIER_4XL * static_cast<float>(totalXP)));
    m_currentXp += totalXP;
    Levels::RaiseLevel(*rank->m_managerLeveList, m_currentLevel, m_currentXp);
    CalculateMgrStatsForCurrentRankLevel();
}

TeamManager TeamManager::ProjectedUpgradeLevel(int totalXP) const
{
    // Works on a copy, so a preview leaves the real manager untouched.
    TeamManager projected = *this;
    projected.UpgradeLevel(totalXP);
    return projected;
}

int TeamManager::GetRequiredXPToLevelFromCurrent(int level) const
{
    const ManagerRank* rank = CurrentRank();
    return rank ? Levels::NeededFrom(*rank->m_managerLeveList, m_currentLevel, m_currentXp, level) : 0;
}

bool TeamManager::IsMaxedOut() const
{
    const ManagerRank* rank = CurrentRank();
    return rank && m_currentRank == MaxRank() && m_currentLevel == rank->MaxLevel();
}

bool TeamManager::IsRankUpAvailable(const Cards& cards) const
{
    const ManagerRank* rank = CurrentRank();
    // The last rank can't rise, and the current one must have no more room for experience. A rank
    // that requires no cards passes the test of the cards.
    return rank && m_currentRank < MaxRank() &&
           !Levels::TakesXp(*rank->m_managerLeveList, m_currentLevel, m_currentXp) &&
           std::ranges::all_of(
               *rank->m_mgrRrankUpReq,
               [&](const ManagerRankUp& needed) { return cards(needed.m_tier) >= needed.m_quantity; });
}

bool TeamManager::CheckAndUpgradeCharacterRank(const Cards& cards,
                                               const std::function<void(const ManagerRankUp&)>& take)
{
    if (!IsRankUpAvailable(cards)) return false;
    // Must come before the rank is raised, since CurrentRank would otherwise return the cards for
    // the next step.
    for (const ManagerRankUp& needed : *CurrentRank()->m_mgrRrankUpReq) take(needed);
    // Level and experience count within a rank, so both start again at 0.
    m_currentLevel = m_currentXp = 0;
    ++m_currentRank;
    CalculateMgrStatsForCurrentRankLevel();
    return true;
}

// --- The save

namespace {

struct PackedManager
{
    int quantity = 0;
    LadderPlace place;

    void Pack(PackedText& f)
    {
        // The order of these calls is the order in the saved text; changing it would misread
        // existing saves.
        f(quantity, 0);
        f(place.rank, 0);
        f(place.level, 0);
        f(place.xp, 0);
    }
};
constexpr std::string_view separator = "45;";

}

std::string TeamManager::Pack(int quantity) const
{
    // Writes the higher of the present and the earned place, so that a shortened ladder doesn't
    // cost the player progress.
    return PackedText::Write(separator, PackedManager{quantity, std::max(Place(), m_earned)});
}

bool TeamManager::LoadData(const std::string& text, int& quantity)
{
    // Starts from the present place, which an empty text therefore keeps; the quantity is then 0.
    PackedManager packed{.place = Place()};
    bool isSound = text.empty() || PackedText::Read(text, separator, packed);
    // The rank comes first because the limit for the level depends on it. The inner max keeps the
    // upper limit at 0 when there are no ranks.
    m_currentRank = std::clamp(packed.place.rank, 0, std::max(MaxRank(), 0));
    m_currentLevel = packed.place.LevelWithin(m_currentRank, CurrentRank() ? CurrentRank()->MaxLevel() : 0);
    m_currentXp = std::max(packed.place.xp, 0);
    // If the save says rank 4 but the ladder ends at rank 2, the manager plays at rank 2 while
    // m_earned keeps rank 4 for the next Pack.
    m_earned = Place() < packed.place ? packed.place : LadderPlace();
    CalculateMgrStatsForCurrentRankLevel();
    quantity = packed.quantity;
    return isSound;
}

// --- All managers

void TeamManagerCollection::Init(const std::string& set)
{
    const std::string name = set.empty() ? StringIdentifier::TEAM_MANAGER_COLLECTION_BASE_NAME : set;
    std::vector<TeamManager> read =
        DataTables::Read<TeamMgrSavingWrapper>("CharacterFiles/TeamManager/" + name + ".txt").m_TeamManagerList;
    // Leaves before the old list is cleared, so a table without managers changes nothing.
    if (read.empty()) return;
    const std::map<int, std::vector<ManagerRank>> ladders = ReadLadders();
    m_TeamManagerList.clear();
    for (TeamManager& manager : read) {
        // Searches the managers added so far, which is why the list had to be cleared before the
        // loop.
        if (GetTeamManager(manager.GetManagerKey())) continue;
        if (const auto ladder = ladders.find(manager.m_eRankConfigName); ladder != ladders.end())
            manager.m_managerRankList = ladder->second;
        // The ladder must be attached by now, because the calculation below reads its levels.
        manager.InitItem();
        manager.CalculateMgrStatsForCurrentRankLevel();
        m_TeamManagerList.push_back(std::move(manager));
    }
}

const TeamManager* TeamManagerCollection::GetTeamManager(const std::string& key) const
{
    const auto found = std::ranges::find(m_TeamManagerList, key, &TeamManager::GetManagerKey);
    // Points into the collection's own list, so a later Init that replaces the list makes it
    // invalid.
    return found == m_TeamManagerList.end() ? nullptr : &*found;
}

std::vector<const TeamManager*>
TeamManagerCollection::GetAllTeamManagerUnowned(const std::function<bool(const TeamManager&)>& isOwned) const
{
    std::vector<const TeamManager*> unowned;
    for (const TeamManager& manager : m_TeamManagerList)
        if (!manager.m_disableManager && !isOwned(manager)) unowned.push_back(&manager);
    return unowned;
}

void ManagerRankUp::Describe(Fields& f) { MEMBERS(f, m_tier, m_quantity); }

/// At rest: a store that shows managers by the picture `m_logo`; the present store shows their figures.
void TeamManager::Describe(Fields& f)
{
    StoreItem::Describe(f);
    MEMBERS(f, m_nameFirst, m_nameLast, m_nameLong, m_eNames, m_disableManager, m_IsMale, m_ManagerClass, m_icon,
            m_GymIcon, m_eRankConfigName, m_teamManagerAbilities, m_PowerStatsActionList, MgrStatsType,
            m_MinManagerRating, m_MaxManagerRating, m_SpecialBoostMin, m_SpecialBoostMax, m_SpecialDrainMin,
            m_SpecialDrainMax, m_InstantHealMin, m_InstantHealMax, m_SneakAttackMin, m_SneakAttackhMax);
    // These come from the ladders, the save or calculations, not from the table of managers.
    SKIPPED(f, m_managerRankList, m_currentRank, m_currentLevel, m_currentXp, m_LevelUpCost, m_ManagerRating,
            m_activeStats, m_earned);
}
