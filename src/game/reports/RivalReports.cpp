// Rivals: the players whose defenders are attacked, and the income from the player's own defenders.
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/kinds/GachaType.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "roster/teams/TeamSystem.h"

#include <fmt/format.h>

using namespace Reports;

// Describes fights against rivals and the player's own defending team for analytics. The helpers
// read the current player's statistics, teams and running episode and join the figures with bars,
// or with semicolons where a text covers several fields. RivalReports() registers them as named
// values, and the rows combine these with what the game reports, so most rows begin with the same
// session text. The values are read when a report is made, so statistics must be up to date by
// then.
static const PvPStatsData::Record& RivalStats()
{
    return PlayerProgressionData::Current().m_PvPProgressionData.m_PvPStatsData.Rivals;
}
static Team& DefendingTeam() { return PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam; }

static std::string RivalSession()
{
    // The session is reported as one less than the stored count: a count of 5 and 3 rival fights
    // give "4|3".
    return fmt::format("{}|{}", PlayerData::Current().m_sessionCount - 1, QVA::versusFights.rivals);
}

/// The player's respect, the rating of the defenders, the wins in a row, and the percentage of matches won.
static std::string RivalStanding()
{
    constexpr float percent = 100.0f;
    const PvPStatsData::Record& stats = RivalStats();
    const int fights = stats.WinCount + stats.LoseCount;
    // The check avoids a division by zero before the first fight, and the casts avoid integer
    // division: 3 wins and 1 loss give 75.
    const float rate = fights > 0 ? static_cast<float>(stats.WinCount) / static_cast<float>(fights) * percent : 0.0f;
    return fmt::format("{}|{}|{}|{}", stats.RespectPoints,
                       Text::Exact(CharacterDetails::GetTeamRating(DefendingTeam().GetCharacterListForTeam())),
                       stats.Winstreak, Text::Exact(rate));
}

// Returns the number of owned characters, the longest row of wins, and all wins and losses against
// rivals.
static std::string RivalStats4()
{
    const PvPStatsData::Record& stats = RivalStats();
    return fmt::format("{}|{}|{}|{}", PlayerData::Current().m_ownedCharacters.size(), stats.HighestWinstreak,
                       stats.WinCount, stats.LoseCount);
}

/// Returns `count` fields, one for each place of the team: the wrestler, `free`, or "Locked".
static std::string PlacesOf(Team& team, int count, const char* free)
{
    std::vector<std::string> texts;
    for (int i = 0; i < count; ++i) {
        // The team is asked only about places it has. If `count` is larger than team.Count(), the
        // remaining places are reported as "Locked", so the number of fields stays the same.
        const CharacterDetails* who = i < team.Count() ? team.GetCharacterForSlot(i) : nullptr;
        const bool isOpen = i < team.Count() && team.IsSlotUnlocked(i);
        // A character comes first, whether or not the place is unlocked; `free` is used only for a
        // place that is open and empty.
        texts.push_back(who ? QVA::GetCharacterInfo(*who) : isOpen ? free : "Locked");
    }
    return Text::Join(texts, ";");
}

/// The fighter who is in the ring. The partners aren't included, since each member has a separate fight.
template <int player> static std::string RivalFighter()
{
    const QVA::Fighters team = QVA::FightersOf(player);
    // Only the first fighter is passed on. Without a fighter the text is empty, and front() isn't
    // called on an empty list.
    return team.empty() ? "" : QVA::GetCharactersInfo({team.front()}, false);
}

/// The rating of the player's team, and the recommended one.
static std::string RivalRatings()
{
    const auto& episode = GameManager::m_instance->m_currentEpisode;
    // Without an episode, or if it has no difficulty at 0, the recommended rating is reported as
    // 0.
    const EpisodeDifficulty* map = episode ? episode->GetDifficulty(0) : nullptr;
    // The cast drops the fraction, so a team rating of 71.9 against a target of 80 gives "71|80".
    return fmt::format("{}|{}", static_cast<int>(PlayerData::Current().m_teamSystem->m_pvpRivalTeam.TeamRating()),
                       map ? map->m_targetRating : 0);
}

void RivalReports()
{
    // The template argument is the player's number in the fight: 1 for the player's side and 2 for
    // the opponent's.
    AddValue("rivalFighter", RivalFighter<1>);
    AddValue("rivalOpponent", RivalFighter<2>);
    AddValue("rivalRatings", RivalRatings);
    AddValue("rivalSession", RivalSession);
    AddValue("rivalStanding", RivalStanding);
    AddValue("rivalStats", RivalStats4);
    // Eight places make eight fields. The defence row puts them at 1 to 8 and goes on at 9, so
    // changing the 8 would also mean renumbering that row.
    AddValue("defenders", [] { return PlacesOf(DefendingTeam(), 8, "Unlocked"); });
    AddValue("defenderCount", [] { return std::to_string(DefendingTeam().GetNonEmptySlotCount()); });
    AddValue("defenceIncome",
             [] { return std::to_string(PvPRivalProgressionData::Current()->Income().TotalIncome()); });
    // Five places fill fields 1 to 5 of the row for a fight's beginning, which goes on at 6. The
    // free places are spelled differently from the defenders' and are reported exactly so.
    AddValue("rivalTeam", [] { return PlacesOf(PlayerData::Current().m_teamSystem->m_pvpRivalTeam, 5, "UnLocked"); });
    AddValue("findOrRevenge",
             [] { return std::string(PvPRivalProgressionData::Current()->IsRevenge() ? "Revenge" : "Find"); });
    // Only a win gives a text: the kind of shard, a fixed 0, and the number owned now. With 40
    // shards it ends in "|0|40"; a loss leaves the field empty.
    AddWriterOf("versusShards", [](const Value& isWon) {
        const int owned =
            PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(GachaType::VERSUS_SHARDS);
        return isWon.IsTrue() ? fmt::format("{}|0|{}", EnumText(GachaType::VERSUS_SHARDS), owned) : "";
    });
    // Finding an opponent costs money, so that row is marked 'Sink' and names the currency and
    // amount to report. The rows for a fight's end and a defeated rival report gold and cash
    // through their shape, while the separate rewards rows use inThree.
    AddRows({
        // At rest: a further field of OnRivalDefense, for how often the player's defenders have won. Only the
        // attackers' games know that.
        {"OnRivalDefense", "Rival_Defense", 11, "0 'Rival', 1 @defenders, 9 @level|@defenceIncome, 10 @rivalStanding"},
        {"OnRivalTeamIncomeCollect", "Rival_Team_Income_collect", 11,
         "0 'Rival', 1 @defenderCount, 2 collected, 6 @xpStatus, 8 @rivalStanding"},
        {"OnRivalFindOpponent", "Rival_Find_Opponent", 11,
         "0 @rivalSession, 1 isAgain?Find_New:Find_Match, 2 @rivalStats, 6 @xpStatus, 8 @rivalStanding, 10 'Sink'",
         Money{"#currency", "amount"}},
        {"OnRivalFightBegin", "Rival_Fight_Begin", 11,
         "0 @rivalSession, 1 @rivalTeam, 6 @xpStatus, 8 @rivalStanding, 9 @rivalRatings, 10 @findOrRevenge"},
        {"OnRivalFightStart", "Rival_Fight_Start", 11,
         "0 @rivalSession, 1 @fighters, 2 @opponents, 3 @findOrRevenge, 4 @behaviours, 5 @difficulties, 6 @xpStatus, "
         "7 @boosts"},
        {"OnRivalFightRewards", "Rival_Fight_", 1, "0 @rivalSession", RewardShapes::inThree},
        {"OnRivalFightEnd", "Rival_Fight_End", 11,
         "0 @rivalSession, 1 @rivalFighter, 2 @rivalOpponent, 3 count, 4 isWon?Win:Loss, 5 @findOrRevenge, "
         "6 rewards:xpStatus, 8 @rivalStanding, 9 isWon:versusShards",
         RewardShapes::forGoldAndCash},
        {"OnRivalDefeatedRewards", "Rival_Defeated_", 1, "0 @rivalSession", RewardShapes::inThree},
        {"OnRivalDefeated", "Rival_Defeated", 11, "0 @rivalSession, 1 count, 6 rewards:xpStatus",
         RewardShapes::forGoldAndCash},
    });
}
