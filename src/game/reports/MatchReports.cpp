// Statistics of a match of one against one: the moves that both fighters have tried, landed and taken.
#include "engine/data/Text.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/AutoPlay.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/ReportCatalogue.h"

#include <array>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <numeric>

using namespace Reports;
using Counts = std::vector<int>;

// Describes a finished match in one event, from counters that the fighters gather during the
// fight. CountsOf fetches a fighter's counters, five writers turn them into groups with bars, and
// CountsOfMatch places the player's group before the opponent's. Health takes another path:
// NoteHealth stores it when the first round begins, and HealthInMatch later sets it beside the
// current health. MatchReports must therefore run before the first round. Counted reads the maps
// without adding keys and gives 0 for a move that was never made.
template <class Key> static int Counted(const std::map<Key, int>& counts, Key key)
{
    const auto found = counts.find(key);
    return found == counts.end() ? 0 : found->second;
}
/// Returns the counts with their sum before them.
static Counts WithSum(Counts counts)
{
    // The sum is computed before the insertion: 5, 3, 2 become 10, 5, 3, 2. The list is a copy, so
    // the caller's own stays as it was.
    counts.insert(counts.begin(), std::accumulate(counts.begin(), counts.end(), 0));
    return counts;
}
static std::string Barred(const Counts& counts) { return fmt::format("{}", fmt::join(counts, "|")); }

// --- Moves of one fighter

static std::string StrikesOf(const GameplayQVA& it)
{
    using enum eBasicMoveType;
    Counts strikes = WithSum({Counted(it.BasicMovesQVA, T2T_ATTACK_TAP), Counted(it.BasicMovesQVA, T2T_ATTACK_SWIPE),
                              Counted(it.BasicMovesQVA, CHARGE)});
    // Critical and normal hits go in after the sum is made, so they don't add to it. With 5 taps,
    // 3 swipes, 2 charges, 4 critical and 6 normal hits, the text is 10|4|6|5|3|2.
    strikes.insert(strikes.begin() + 1, {it.critDmgCount, it.normalDmgCount});
    return Barred(strikes);
}

static std::string DefenceOf(const GameplayQVA& it)
{
    using enum eMoveType;
    const auto count = [&](eMoveType move) { return Counted(it.BlockMovesQVA, move); };
    // There is no sum here. The fourth number is from the damage map, unlike the count of blocks
    // before it, and both kinds of forward dash are counted as one.
    return Barred({it.dodgeCount, it.parryCount, count(BLOCK), Counted(it.DmgMovesQVA, BLOCK),
                   count(DASH_FOWARD) + count(DASH_FORWARD_FAR), count(DASH_BACKWARD), it.tauntCount});
}

static std::string SpecialsOf(const GameplayQVA& it)
{
    using enum eCardTier;
    const auto count = [&](eCardTier tier) { return Counted(it.SPCardsQVA, tier); };
    Counts specials = WithSum({count(SP_SHARED), count(SP_SIGNATURE), count(SP_SUPER)});
    // Submissions and pins are appended after the sum and are not part of it.
    specials.insert(specials.end(), {it.submissionCount, it.pinCount});
    return Barred(specials);
}

static std::string ReversalsOf(const GameplayQVA& it)
{
    using enum eCardTier;
    const auto count = [&](eCardTier tier) { return Counted(it.reversalQVA, tier); };
    // Unlike in SpecialsOf, charge cards are listed here and are part of the sum.
    return Barred(WithSum({count(SP_SHARED), count(SP_SIGNATURE), count(SP_SUPER), count(SP_CHARGE)}));
}

static std::string DamageOf(const GameplayQVA& it)
{
    using enum eCardTier;
    const auto byMove = [&](eMoveType move) { return Counted(it.DmgMovesQVA, move); };
    const auto byCard = [&](eCardTier tier) { return Counted(it.DmgCardsQVA, tier); };
    // The total is the fighter's own figure and not a sum of the parts, so the parts needn't add
    // up to it. Charge damage is collected from both maps.
    return Barred({it.totalDamageInFight, byMove(eMoveType::TAP), byMove(eMoveType::SWIPE),
                   byMove(eMoveType::CHARGE) + byCard(SP_CHARGE), byCard(SP_SHARED), byCard(SP_SIGNATURE),
                   byCard(SP_SUPER)});
}

// --- Moves of both fighters

/// The counts of a fighter's moves. Only fights of events have them; otherwise, all are 0.
static GameplayQVA CountsOf(int player)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    return fighter && GameManager::Mode() == eGameMode::PVE_EVENT ? *fighter->m_GameplayQVA : GameplayQVA();
}

/// Twelve fields about the moves of both fighters: for each count, first the player's and then the opponent's.
static std::string CountsOfMatch()
{
    const GameplayQVA player = CountsOf(1), opponent = CountsOf(2);
    std::string fields;
    // The order of this list is the order of the fields. Five writers for two fighters and two
    // energy bars make 12 fields, which fill 10 to 21 of the 22 in the row "OnMatchEnd". Another
    // writer would need a larger row.
    for (const auto write : {StrikesOf, DefenceOf, SpecialsOf, ReversalsOf, DamageOf})
        fields += write(player) + ";" + write(opponent) + ";";
    const std::array<int, 3>&mine = player.EnergyBar, &theirs = opponent.EnergyBar;
    // The opponent's bar is written backwards: 1, 2, 3 becomes 3|2|1. The last field has no
    // semicolon after it, which would begin a thirteenth.
    return fields + Barred({mine.begin(), mine.end()}) + ";" + Barred({theirs.rbegin(), theirs.rend()});
}

static std::array<float, 2> healthAtStart{}; // health of both fighters at the beginning of a match of one against one

// Later rounds are ignored, or they would replace the health from the start of the match. Fighters
// 1 and 2 use the entries 0 and 1.
static void NoteHealth(int round)
{
    for (const int player : {1, 2})
        if (const ControlsScript* fighter = KRN::GetControlsScript(player); fighter && round <= 1)
            healthAtStart[static_cast<size_t>(player) - 1] = fighter->m_healthManager->m_CurrentHealth;
}

/// A fighter's health at the beginning and at the end of the match.
template <int player> static std::string HealthInMatch()
{
    // The player is a template argument because AddValue is given functions without parameters.
    // Without a fighter, the text is empty.
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    return fighter
               ? Text::Exact(healthAtStart[player - 1]) + "|" + Text::Exact(fighter->m_healthManager->m_CurrentHealth)
               : std::string();
}

void MatchReports()
{
    // The connection is created once and never deleted, so its destructor doesn't run when the
    // program ends.
    static Connection& beginnings = *new Connection;
    beginnings = KRN::OnRoundBegins.Connect(NoteHealth);
    AddValue("matchCounts", CountsOfMatch);
    AddValue("healthOfPlayer", HealthInMatch<1>);
    AddValue("healthOfOpponent", HealthInMatch<2>);
    AddValue("usesBot", [] { return std::string(AutoPlay::DidUsePlayerBot() ? "YES" : "NO"); });
    AddValue("hasManager", [] {
        const Team* team = PlayerData::Current().m_teamSystem->GetTeam(GameManager::Mode());
        return std::string(team && team->GetTeamManager() ? "YES" : "NO");
    });
    AddRows({
        {"OnMatchEnd", "Match_End", 22,
         "0 @mode|@modePlace, 1 @fighterOfEvent, 2 @opponentOfEvent|@behaviours, 3 @healthOfPlayer, "
         "4 @healthOfOpponent, 5 result, 6 xp:earned, 7 minutes, 8 @usesBot, 9 @hasManager, 10 @matchCounts"},
    });
}
