#include "modes/versus/StoredOpponents.h"

#include "backend/QV_ProfileScores.h"
#include "core/balancing/GameVariables.h"
#include "engine/base/Random.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "player/profile/SummaryData.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <random>

namespace {

using Summaries = std::vector<CharacterDataSummary>;

const CharMasterCollection& Wrestlers() { return Warehouse::Current().m_CharMasterCollection; }

void SetRecord(Opponent& opponent, const SummaryData& summary)
{
    const PvPStatsData::Record record = VersusMode::Current().RecordOf(summary.Versus, summary.Events);
    if (opponent.oppUser->profileScores) opponent.Level = std::max(opponent.oppUser->profileScores->level, 1);
    opponent.Respect = VersusMode::SeasonRespect(summary.Events);
    opponent.WinStreakBest = record.HighestWinstreak;
    opponent.WinStreak = record.Winstreak;
    opponent.MatchesWon = record.WinCount;
    opponent.MatchesLost = record.LoseCount;
}

/// Calculates the wrestlers' ratings anew, since the summary comes from another player's device and may claim too much.
Summaries WithRecomputedRatings(Summaries sent)
{
    for (CharacterDataSummary& one : sent) {
        one.ComputeWithinLimits();
        one.m_classBonusMultiplier = 0.0f; // only defenders have one
    }
    return sent;
}

/// Returns the player's defenders. Those in a place for their class get the bonus that this game's table gives there.
Summaries Defenders(const SummaryData& summary)
{
    const std::vector<CharacterSlot>& slots =
        PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam.m_characterSlots;
    Summaries defenders = WithRecomputedRatings(summary.PlayerDefenseTeamList);
    defenders.resize(std::min(defenders.size(), slots.size()));
    for (size_t i = 0; i < defenders.size(); ++i) {
        const CharacterDetails* who = Wrestlers().GetCharacter(defenders[i].m_eName, defenders[i].m_eRarityType);
        const auto slot =
            who ? std::ranges::find(slots, who->m_characterColors, &CharacterSlot::m_SlotColor) : slots.end();
        if (slot != slots.end() && summary.PlayerDefenseTeamList[i].m_classBonusMultiplier > 0.0f)
            defenders[i].m_classBonusMultiplier = slot->m_SlotBonus;
    }
    return defenders;
}

bool IsUsable(const CharacterDataSummary& one, const CharacterDetails& player)
{
    return Wrestlers().GetCharacterValid(one.m_eName, one.m_eRarityType) &&
           Wrestlers().GetCharacterMale(one.m_eName) == player.m_IsMale;
}

bool IsAdmitted(const CharacterDataSummary& one, const std::vector<eRarity>& rarities)
{
    return rarities.empty() || std::ranges::count(rarities, one.m_eRarityType) > 0;
}

/// Returns `count` different wrestlers whose ratings add up to a value between `lowest` and `highest`; empty if there
/// are none. Only wrestlers from the index `begin` on are considered.
Summaries Pick(const Summaries& from, size_t begin, size_t count, float lowest, float highest)
{
    if (count == 0) return {};
    for (size_t i = begin; i < from.size(); ++i) {
        const float rating = from[i].m_rating;
        if (count == 1 && rating >= lowest && rating <= highest) return {from[i]};
        Summaries others = Pick(from, i + 1, count - 1, lowest - rating, highest - rating);
        if (others.empty() || std::ranges::count(others, from[i].m_eName, &CharacterDataSummary::m_eName) > 0) continue;
        others.push_back(from[i]);
        return others;
    }
    return {};
}

/// Returns the men, since only men can be defenders.
Summaries MenOf(const Summaries& from)
{
    Summaries men;
    std::ranges::copy_if(from, std::back_inserter(men), [](const CharacterDataSummary& one) {
        return Wrestlers().GetCharacterValid(one.m_eName, one.m_eRarityType) &&
               Wrestlers().GetCharacterMale(one.m_eName);
    });
    return men;
}

}

void StoredOpponents::SetSingle(Opponent& opponent, const SummaryData& summary, const CharacterDetails& player)
{
    SetRecord(opponent, summary);
    const float rating = player.m_CharRating;
    const float apart = GameVariables::Instance().m_PvP_1v1_Config.PlayerMatchMakingVariations * rating;
    const auto fits = [&](const CharacterDataSummary& one) {
        return IsUsable(one, player) && std::abs(one.m_rating - rating) <= apart;
    };
    const Summaries best = WithRecomputedRatings(summary.PlayerTopCharacters);
    const auto found = std::ranges::find_if(best, fits);
    if (found != best.end()) opponent.Team = {OpponentData::Of(*found, {}, 0)};
}

void StoredOpponents::SetTeam(Opponent& opponent, const SummaryData& summary, const CharacterDetails::Squad& team,
                              const TagEvent& rules, int winStreak)
{
    SetRecord(opponent, summary);
    Summaries candidates;
    std::ranges::copy_if(WithRecomputedRatings(summary.PlayerTopCharacters), std::back_inserter(candidates),
                         [&](const CharacterDataSummary& one) {
                             return IsUsable(one, *team.front()) && IsAdmitted(one, rules.Mode.entry.rarityList);
                         });
    std::ranges::shuffle(candidates, std::mt19937_64(Random::NewSeed()));
    constexpr size_t enough = 40; // largest number of candidates, since Pick tries all their combinations
    if (candidates.size() > enough) candidates.resize(enough);
    float rating = 0.0f;
    for (const CharacterDetails* member : team) rating += member->m_CharRating;
    const PVP_TAG_MULTIPLIERS row = rules.GetMutiplierforTag(winStreak, false);
    const TagEvent::AI ai = rules.GetAIData(winStreak, false);
    for (const float extra : {0.0f, 50.0f}) {
        const Summaries found = Pick(candidates, 0, team.size(), rating * (1.0f + row.MinRange) - extra,
                                     rating * (1.0f + row.MaxRange) + extra);
        if (found.empty()) continue;
        opponent.Team.clear();
        for (const CharacterDataSummary& one : found)
            opponent.Team.push_back(OpponentData::Of(one, ai.behaviour, ai.difficulty));
        std::ranges::stable_sort(opponent.Team, std::greater(),
                                 [](const OpponentData& member) { return member.m_characterDetails->m_CharRating; });
        return;
    }
}

/// Gives the opponent a full team of defenders, since the reward is for a full team. If the real player has stored
/// fewer, the best of that player's other wrestlers are added, and then made-up ones.
void StoredOpponents::SetDefense(Opponent& opponent, const SummaryData& summary)
{
    SetRecord(opponent, summary);
    std::vector<OpponentData> team;
    for (const CharacterDataSummary& one : MenOf(Defenders(summary))) team.push_back(OpponentData::Of(one, {}, 0));
    const auto isWanted = [&](eCharacterNames who) {
        return team.size() < opponent.Team.size() && std::ranges::count(team, who, &OpponentData::m_eName) == 0;
    };
    Summaries others = MenOf(WithRecomputedRatings(summary.PlayerTopCharacters));
    std::ranges::stable_sort(others, std::greater(), &CharacterDataSummary::m_rating);
    for (const CharacterDataSummary& one : others)
        if (isWanted(one.m_eName)) team.push_back(OpponentData::Of(one, {}, 0));
    for (const OpponentData& one : opponent.Team)
        if (isWanted(one.m_eName)) team.push_back(one);
    opponent.Team = std::move(team);
}
