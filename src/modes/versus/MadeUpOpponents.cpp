#include "modes/versus/MadeUpOpponents.h"

#include "backend/LeagueSource.h"
#include "backend/UserNames.h"
#include "core/balancing/GameVariables.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/versus/TagEvent.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/OpponentChoice.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <cmath>

namespace {

using Characters = CharMasterCollection::Characters;

const CharMasterCollection& Roster() { return Warehouse::Current().m_CharMasterCollection; }

/// Returns the possible characters; of characters with several variants, only the one that suits the rating.
Characters Candidates(float rating, bool isMale, const CharMasterCollection::Names& without,
                      const MadeUpOpponents::Rule& admits)
{
    Characters candidates;
    for (const auto& [key, character] : Roster().CharacterDictionary()) {
        const bool isFree = std::ranges::find(without, character->m_IsActualChar) == without.end();
        if (character->m_disableCharacter || character->m_IsMale != isMale || !isFree) continue;
        if (admits && !admits(*character)) continue;
        const auto same = std::ranges::find(candidates, character->m_IsActualChar, &CharacterDetails::m_IsActualChar);
        if (same == candidates.end()) {
            candidates.push_back(character.get());
            continue;
        }
        const float own = character->m_MaxCharRating, other = (*same)->m_MaxCharRating;
        const bool isBetter = other < rating ? own > other : own >= rating && own < other;
        if (isBetter) *same = character.get();
    }
    return candidates;
}

}

std::shared_ptr<CharacterDetails> MadeUpOpponents::MakeCharacter(float rating, bool isMale,
                                                                 const CharMasterCollection::Names& without,
                                                                 const Rule& admits)
{
    Characters candidates = Candidates(rating, isMale, without, admits);
    // if no character meets the event's rules, the rules are ignored
    if (candidates.empty() && admits) candidates = Candidates(rating, isMale, without, {});
    Characters fitting;
    std::ranges::copy_if(candidates, std::back_inserter(fitting), [rating](const CharacterDetails* character) {
        return character->m_MinCharRating <= rating && character->m_MaxCharRating >= rating;
    });
    if (!fitting.empty()) candidates = std::move(fitting);
    if (candidates.empty()) return nullptr;
    const auto place = std::uniform_int_distribution<size_t>(0, candidates.size() - 1)(m_dice);
    return MakeWithRating(*candidates[place], rating);
}

// --- The opponent's record

int MadeUpOpponents::Some(float of, float from, float to)
{
    return std::max(static_cast<int>(std::floor(Range(from, to) * of + 0.5f)), 1);
}

/// Returns the user's respect on the season's leaderboard; absent if they aren't listed there.
static std::optional<double> RespectOnBoard(const QV_User* user)
{
    const std::shared_ptr<EventData> season = user ? VersusMode::Season() : nullptr;
    if (!season) return std::nullopt;
    const std::string name = UserNames::NameOfBot(user->userName);
    for (const QV_GameScore& rival :
         LeagueSource::Current().RivalsOfBoard(season->league->id, season->ranked_lb_id, GameManager::TimeInSeconds()))
        if (rival.name == name) return rival.score;
    return std::nullopt;
}

/// Makes up the opponent's wins, losses and respect, the points of a versus season. The respect is that of the current
/// season, since the player's own in this season is shown beside it. `leastRespect` is used if the player has less.
void MadeUpOpponents::MakeRecord(Opponent& opponent, int wins, float leastRespect)
{
    const auto won = static_cast<float>(wins);
    const int above = std::uniform_int_distribution(0, 1)(m_dice);
    opponent.Level = std::min(PlayerData::Level() + above, PlayerData::Current().m_XpLevels.GetXpLevelMax());
    const int likePlayers = Some(std::max(leastRespect, static_cast<float>(VersusMode::SeasonRespect())), 1.0f, 1.4f);
    opponent.Respect = static_cast<int64_t>(RespectOnBoard(opponent.oppUser.get()).value_or(likePlayers));
    opponent.MatchesWon = wins;
    opponent.WinStreakBest = Some(won, 0.4f, 0.6f);
    opponent.WinStreak = Some(won, 0.2f, 0.4f);
    opponent.MatchesLost = Some(won, 0.6f, 0.7f);
}

Opponent MadeUpOpponents::MakeSingle(std::shared_ptr<const QV_User> user, const CharacterDetails& player)
{
    const PVP_1v1_CONFIG& config = GameVariables::Instance().m_PvP_1v1_Config;
    const float rating = player.m_CharRating, apart = config.BotsRatingvariation * rating;
    const PvPStatsData::Record& record = PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Single;
    const auto base = static_cast<float>(config.BaseRespectPoints);
    const float respect = std::max(base, static_cast<float>(record.RespectPoints));
    Opponent opponent{.oppUser = std::move(user)};
    MakeRecord(opponent, Some(respect / base, 1.0f, 1.4f), base);
    auto character = MakeCharacter(Range(rating - apart, rating + apart), player.m_IsMale);
    // if no level brings the character's rating near enough to the drawn one, another character is made
    if (character && std::abs(character->m_CharRating - rating) > apart)
        character = MakeCharacter(rating, player.m_IsMale);
    if (character) opponent.Team = {OpponentData::Of(std::move(character), 0)};
    return opponent;
}

/// Makes another wrestler of the same gender, stars, rank and level. The wrestler's numbers are changed so that the
/// rating is `times` that of the member.
std::shared_ptr<CharacterDetails> MadeUpOpponents::MakeEqual(const CharacterDetails& member, float times,
                                                             const CharMasterCollection::Names& without)
{
    Characters equals;
    for (const auto& [key, character] : Roster().CharacterDictionary())
        if (!character->m_disableCharacter && character->m_IsMale == member.m_IsMale &&
            character->m_characterRarity == member.m_characterRarity &&
            std::ranges::find(without, character->m_IsActualChar) == without.end())
            equals.push_back(character.get());
    if (equals.empty()) return MakeCharacter(member.m_CharRating * times, member.m_IsMale, without);
    const auto place = std::uniform_int_distribution<size_t>(0, equals.size() - 1)(m_dice);
    auto equal = std::make_shared<CharacterDetails>(*equals[place]);
    equal->InitCharacterDetailsForRankAndLevel(member.m_currentRank, member.m_currentLevel, member.m_OverDriveLevel);
    equal->ApplyStatMultiplier(member.m_CharRating * times / equal->m_CharRating);
    equal->SetCurrentHealth(equal->m_Health);
    return equal;
}

Opponent MadeUpOpponents::MakeTeam(std::shared_ptr<const QV_User> user, const CharacterDetails::Squad& team,
                                   const TagEvent& rules, const EventSpecificData& record)
{
    const bool isDeathSquad = record.m_IsDeathSquad == 1;
    const PVP_TAG_MULTIPLIERS row = rules.GetMutiplierforTag(record.m_Winsteak, isDeathSquad);
    const TagEvent::AI ai = rules.GetAIData(record.m_Winsteak, isDeathSquad);
    const auto base = static_cast<float>(rules.Config.BaseRespectPoints);
    Opponent opponent{.oppUser = std::move(user)};
    MakeRecord(opponent, Some(static_cast<float>(record.m_WinCount), 1.0f, 1.4f), base);
    CharMasterCollection::Names taken;
    for (const CharacterDetails* member : team) {
        const float rating = member->m_CharRating * (1.0f + Range(row.MinRange, row.MaxRange));
        const auto admits = [&](const CharacterDetails& candidate) {
            return rules.IsOpponent(candidate, isDeathSquad);
        };
        auto character = rules.IsSponsored ? MakeEqual(*member, 1.0f + row.MaxRange, taken)
                                           : MakeCharacter(rating, member->m_IsMale, taken, admits);
        if (!character) continue;
        taken.push_back(character->m_IsActualChar);
        opponent.Team.push_back(OpponentData::Of(std::move(character), ai.difficulty));
        opponent.Team.back().m_aiBehaviour = ai.behaviour;
    }
    std::ranges::stable_sort(opponent.Team, std::greater(),
                             [](const OpponentData& member) { return member.m_characterDetails->m_CharRating; });
    return opponent;
}

Opponent MadeUpOpponents::MakeDefense(std::shared_ptr<const QV_User> user)
{
    const PVP_RIVALS_CONFIG& config = GameVariables::Instance().m_PvP_Rivals_Config;
    const PlayerData& player = PlayerData::Current();
    const PvPStatsData::Record& record =
        PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.ResultsIn(eVersusMode::RIVALS);
    const auto base = static_cast<float>(config.BaseRespectPoints);
    // players earn about this part of their respect (the season's points) in matches against rivals
    constexpr double ofRivals = 0.25;
    const std::optional<double> onBoard = RespectOnBoard(user.get());
    const float respect =
        std::max(base, static_cast<float>(onBoard ? *onBoard * ofRivals : static_cast<double>(record.RespectPoints)));
    Opponent opponent{.oppUser = std::move(user)};
    MakeRecord(opponent, Some(respect / base, 1.0f, 1.4f), base);
    const int places = player.m_teamSystem->m_pvpRivalDefenseTeam.GetUnlockedSlotCountForLevel(player.PlayerLevel());
    const float rating =
        player.GetAverageTopCharacterRating(player.m_teamSystem->m_pvpRivalTeam.GetUnlockedSlotCount());
    CharMasterCollection::Names taken;
    for (int i = 0; i < places; ++i) {
        const float apart = config.BotsRatingvariation * rating;
        auto defender = MakeCharacter(Range(rating - apart, rating + apart), true, taken);
        if (!defender) break;
        taken.push_back(defender->m_IsActualChar);
        opponent.Team.push_back(OpponentData::Of(std::move(defender), 0));
    }
    return opponent;
}
