// How a wrestler's rating is calculated, which rank and level come closest to a given rating, and how wrestlers are
// upgraded.
#include "core/balancing/GameVariables.h"
#include "roster/stats/ICharacterOwner.h"
#include "roster/stats/StatRow.h"
#include "roster/stats/WholeRating.h"

// --- Ratings

CharUpgradeInfo CharacterDetails::GetRankAndLevelClosestToRating(float target)
{
    // Walks up the ladder to the first rating that reaches the target, then compares it with the
    // place just before. This relies on ratings that rise along the ladder. For a target of 100,
    // ratings of 97 and 104 give the lower place, 90 and 104 the higher one; a tie goes to the
    // higher.
    CharUpgradeInfo before;
    // Infinite, so that the very first place wins if it already reaches the target.
    float shortfall = HUGE_VALF;
    for (int rank = 0; rank <= MaxRank(); ++rank)
        for (int level = 0; level <= m_characterRankList[static_cast<size_t>(rank)].MaxLevel(); ++level) {
            // The search overwrites m_CharRating, which ends at the last rating tried even if the
            // place before it is returned.
            m_CharRating = GetUpgradedRating(rank, level);
            const float over = m_CharRating - target;
            if (over >= 0.0f) return shortfall < over ? before : CharUpgradeInfo{rank, level};
            shortfall = -over;
            before = {rank, level};
        }
    // No place reaches the target, so the highest one counts.
    return before;
}

int CharacterDetails::MostOverdrive() const
{
    const CHAR_DATA& variables = GameVariables::Instance().CharData;
    return m_characterRarity == eRarity::STAR_1 ? 0
                                                : variables.MAX_OVERDRIVE_COUNT + variables.MAX_OVERDRIVE_ITEM_COUNT;
}

int CharacterDetails::GetOverdriveClosestToRating(float rating, float targetRating)
{
    // Finds the lowest level whose raised rating reaches the target, or the highest level if none
    // does. With 5 percent per level, a rating of 1000 and a target of 1120, the levels give 1050,
    // 1100 and 1150, so the result is 3.
    const CHAR_DATA& variables = GameVariables::Instance().CharData;
    const int most = variables.MAX_OVERDRIVE_COUNT + variables.MAX_OVERDRIVE_ITEM_COUNT;
    if (targetRating <= 0.0f || most <= 0) return 0;
    const auto ratingAt = [&](int level) {
        return rating * (1.0f + variables.OVERDRIVE_LEVEL_PERCENT / 100.0f * static_cast<float>(level));
    };
    int level = 1;
    while (level < most && ratingAt(level) < targetRating) ++level;
    return level;
}

/// Returns the weight of a wrestler's rating in the rating of the team, which depends on the wrestler's stars; 0 for
/// rarities without stars.
static float WeightOf(eRarity rarity, bool isOpponent)
{
    const TEAM_CONSTANTS& v = GameVariables::Instance().TeamConstants;
    switch (rarity) {
    case eRarity::STAR_1:
        return isOpponent ? v.m_Wt_TeamRating_Star1_opp : v.m_Wt_TeamRating_Star1;
    case eRarity::STAR_2:
        return isOpponent ? v.m_Wt_TeamRating_Star2_opp : v.m_Wt_TeamRating_Star2;
    case eRarity::STAR_3:
        return isOpponent ? v.m_Wt_TeamRating_Star3_opp : v.m_Wt_TeamRating_Star3;
    case eRarity::STAR_4:
        return isOpponent ? v.m_Wt_TeamRating_Star4_opp : v.m_Wt_TeamRating_Star4;
    case eRarity::HERO:
        return isOpponent ? v.m_Wt_TeamRating_Hero_opp : v.m_Wt_TeamRating_Hero;
    case eRarity::STAR_5:
        return isOpponent ? v.m_Wt_TeamRating_Star5_opp : v.m_Wt_TeamRating_Star5;
    case eRarity::STAR_6:
        return isOpponent ? v.m_Wt_TeamRating_Star6_opp : v.m_Wt_TeamRating_Star6;
    case eRarity::STAR_7:
        return isOpponent ? v.m_Wt_TeamRating_Star7_opp : v.m_Wt_TeamRating_Star7;
    case eRarity::RISING_STAR:
        return isOpponent ? v.m_Wt_TeamRating_Rising_opp : v.m_Wt_TeamRating_Rising;
    default:
        return 0.0f;
    }
}

float CharacterDetails::GetTeamRating(const Squad& team)
{
    // Each share passes through WholeRating before it is added, so fractions of several members
    // can't add up. Synergies count here; empty places in the team are null and are skipped.
    float rating = 0.0f;
    for (const CharacterDetails* member : team)
        if (member)
            rating += static_cast<float>(
                WholeRating(WeightOf(member->m_characterRarity, false) * member->m_CharRatingSynergy));
    return rating;
}

float CharacterDetails::GetTeamRatingOpponent(const Squad& team)
{
    // Unlike GetTeamRating, this uses the plain rating without synergies and doesn't round the
    // shares.
    float rating = 0.0f;
    for (const CharacterDetails* member : team)
        if (member) rating += WeightOf(member->m_characterRarity, true) * member->m_CharRating;
    return rating;
}

// --- The preview

void CharacterDetails::CalculateProjectedCharStats(int rank, int level)
{
    // Starts from the ranges at the given place instead of the current stats, so repeated previews
    // don't build on each other.
    const auto at = [&](const StatRow& stat) { return WithOverdrive(stat, rank, level); };
    m_projectedHealth = at(Stats::health);
    m_projectedDamage = at(Stats::damage);
    m_projectedRating = at(Stats::rating);
    m_projectedBlockPrevent = at(Stats::blockPrevent);
    m_projectedCritRate = at(Stats::critPercent);
    m_projectedCritDamage = at(Stats::critDamage);
    // Boosts come before talents, as in CalculateCharStatsForCurrentRankLevel, so that the preview
    // matches the numbers after the upgrade.
    ICharacterOwner::Current().ApplyBoostsOnStat(*this, m_projectedHealth, m_projectedDamage);
    ApplyTalents(m_projectedHealth, m_projectedDamage, m_projectedCritDamage, m_projectedCritRate,
                 m_projectedBlockPrevent);
}

void CharacterDetails::ProjectedUpgradeLevel(int totalXP)
{
    // Every preview starts again from the real progress. Otherwise a second call would raise the
    // level that the first one had projected.
    m_projectedRank = m_currentRank;
    m_projectedLevel = m_currentLevel;
    m_projectedXp = m_currentXp;
    if (CurrentRank().IsProjectedLevelUpAvailable(*this))
        CurrentRank().ProjectedUpgradeLevel(*this, totalXP);
    else
        CalculateProjectedCharStats(m_projectedRank, m_projectedLevel);
}

// --- Upgrades

const CharacterRank& CharacterDetails::CurrentRank() const
{
    // at() throws if the rank lies outside the list, also when the list is empty.
    return m_characterRankList.at(static_cast<size_t>(m_currentRank));
}

bool CharacterDetails::UpgradeLevel(int totalXP)
{
    // Once the rank takes no more experience, nothing is changed and no level-up callback runs.
    return CurrentRank().IsLevelUpAvailable(*this) && CurrentRank().UpgradeLevel(*this, totalXP);
}

int CharacterDetails::GetRequiredXPToLevelFromCurrent(int level) const
{
    // Counts only levels of the current rank, since each rank has its own table.
    return Levels::NeededFrom(CurrentRank().GetLevelList(), m_currentLevel, m_currentXp, level);
}

bool CharacterDetails::IsMaxedOut() const
{
    return m_currentRank == MaxRank() && m_currentLevel == m_characterRankList.back().MaxLevel();
}

bool CharacterDetails::IsRankUpAvailable(bool withMaterials) const
{
    // The wrestler must have reached the last level and filled it with any experience that it
    // takes.
    return m_currentRank < MaxRank() && !CurrentRank().IsLevelUpAvailable(*this) &&
           (!withMaterials || IsRankUpConditionSatisfied());
}

bool CharacterDetails::IsRankUpConditionSatisfied() const
{
    return ICharacterOwner::Current().HasRankupMaterial(*this);
}

bool CharacterDetails::CheckAndUpgradeCharacterRank()
{
    if (!IsRankUpAvailable(true)) return false;
    m_currentLevel = m_projectedLevel = m_currentXp = m_projectedXp = 0;
    // The rank is raised only after this call, so that the owner takes the materials for the same
    // rank that HasRankupMaterial checked.
    ICharacterOwner::Current().ConsumeRankupMaterial(*this);
    m_projectedRank = ++m_currentRank;
    CalculateCharStatsForCurrentRankLevel(true);
    // Comes last, so that receivers see the new rank with its stats.
    OnRankUp(*this);
    return true;
}
