// The cage tournament: the fighters whom the player backs, the bouts, and the rewards.
#include "backend/QV_League.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/ItemFields.h"
#include "items/kinds/eCurrency.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/ReportCatalogue.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;
using Cage = VexholdProgressionData;

/// The tournament and its difficulty, for example "Cage_3|EASY"; there is only one difficulty.
static std::string LeagueOf(const Cage& cage) { return cage.Event().league->id + "|EASY"; }

/// The player's place in the tournament, for example "Cage_3|EASY|4|SemiFinals": the bout's number and the phase.
static std::string CageKeyOf(const Cage& cage)
{
    return fmt::format("{}|{}|{}", LeagueOf(cage), cage.GetPlace().node, EnumText(cage.CurrentPhase()));
}

static std::string CageFighter(int player)
{
    const QVA::Fighters team = QVA::FightersOf(player);
    return team.empty() ? "NA" : QVA::GetCharacterInfo1(team.front());
}

/// The fighters whom the player backs in the first four bouts, one field for each bout.
static std::string BackedIn(const Cage& cage)
{
    std::vector<std::string> names;
    for (int node = 0; node < 4; ++node) {
        const Cage::Superstar who = cage.GetSuperStarForNode(node, cage.GetChoice(node));
        names.push_back(who ? EnumText(who->m_eNames) : "Not Selected");
    }
    return Text::Join(names, ";");
}

/// A wrestler of a bout with the share of fights won, for example "TITAN|STAR_4|62.5".
static std::string RateOf(const Cage& cage, int node, eVexholdPlayerChoice choice)
{
    const Cage::Superstar who = cage.GetSuperStarForNode(node, choice);
    const NodeWinner winner = cage.GetNodeWinner(node);
    const double rate = choice == eVexholdPlayerChoice::Character1 ? winner.Char1WinRate : winner.Char2WinRate;
    return who ? fmt::format("{}|{}|{}", EnumText(who->m_eNames), EnumText(who->m_characterRarity), Text::Exact(rate))
               : "NA|NA|0";
}

/// Reports for each bout of the cage who leads or has won. Field 6 is left out, since the player's level stands there.
static void SendWinners(const Report& report)
{
    const auto& cage = report.Get<Cage>("cage");
    QVAEvent event = report.event;
    constexpr size_t level = 6;
    size_t place = 1;
    for (int node = 0; node < Cage::nodes; ++node) {
        if (place == level) ++place;
        event.fields[place++] = RateOf(cage, node, cage.GetNodeWinner(node).Winner);
    }
    event.Send();
}

/// Reports the results of both fighters for each bout of the cage. Field 6 is left out, since the player's level stands
/// there.
static void SendResults(const Report& report)
{
    using enum eVexholdPlayerChoice;
    constexpr size_t level = 6;
    const auto& cage = report.Get<Cage>("cage");
    QVAEvent event = report.event;
    size_t place = 1;
    for (int node = 0; node < Cage::nodes; ++node)
        for (const eVexholdPlayerChoice choice : {Character1, Character2}) {
            if (place == level) ++place;
            event.fields[place++] = RateOf(cage, node, choice);
        }
    event.Send();
}

// --- Rewards for the place

/// Reports the cage's rewards. The report's row has filled some of the fields; the lists go, in order, into those that
/// are still empty.
static void SendCagePrizes(const Report& report, const char* name, const QVA::Fields& lists)
{
    if (std::ranges::all_of(lists, &std::string::empty)) return;
    QVAEvent event = report.event;
    event.name += name;
    size_t place = 1;
    for (const std::string& list : lists) {
        while (!report.event.fields[place].empty()) ++place;
        event.fields[place++] = list;
    }
    event.Send();
}

/// Writes the rewards as one text. Unlike in other reports, two bars ("||") stand after the last reward, too.
static std::string ListOf(const QVA::Items& rewards)
{
    const std::string list = QVA::GetItemNameQtyForList(rewards);
    return list.empty() ? "" : list + "||";
}

static QVA::Fields ByMaterial(const QVA::Items& rewards, eItemCategory category, int kinds)
{
    const QVA::Items sums = QVA::Aggregated(rewards, category);
    QVA::Fields lists;
    for (int kind = 0; kind < kinds; ++kind) lists.push_back(ListOf(QVA::OfSubtype2(sums, kind)));
    return lists;
}

static void SendPrizes(const Report& report)
{
    using enum eItemCategory;
    constexpr int classes = 7, rankUpKinds = 8;
    const auto& rewards = report.Get<QVA::Items>("rewards");
    SendCagePrizes(report, "Level_Up_Rewards", ByMaterial(rewards, CHAR_LEVELUP_MATERIAL, classes));
    SendCagePrizes(report, "Rank_Up_Rewards", ByMaterial(rewards, CHAR_RANKUP_MATERIAL, rankUpKinds));
    QVA::Fields others;
    for (const eItemCategory category :
         {CHARACTERS, HEAL_REVIVE_KIT, BOOSTS, ENERGY_REFILLS, GACHA, GACHA_SHARDS, OVERDRIVE_MATERIAL})
        others.push_back(ListOf(QVA::Select(rewards, {category})));
    const QVA::Items money = QVA::Select(rewards, {CURRENCY});
    others.insert(others.end(),
                  {ListOf(QVA::Select(rewards, {SKILL_MATERIAL_SMASH, SKILL_MATERIAL_STEAL})),
                   money.empty() ? "" : "Source", ListOf(money), ListOf(QVA::Select(rewards, {PROFILE_ICONS}))});
    Report withMoney = report;
    if (!money.empty()) QVA::PutMoney(withMoney.event, money.front());
    SendCagePrizes(withMoney, "Other_Rewards", others);
}

void CageReports()
{
    AddWriter<Cage>("cage", LeagueOf);
    AddWriter<Cage>("key", CageKeyOf);
    AddWriter<Cage>("phase", [](const Cage& cage) { return EnumText(cage.CurrentPhase()); });
    AddWriter<Cage>("backed", BackedIn);
    AddValue("cageFighter", [] { return CageFighter(1); });
    AddValue("cageOpponent", [] { return CageFighter(2); });
    AddRows({
        {"VHPlayerSelection", "VH_Player_Selection", 26, "0 cage:cage|node|cage:phase, 1 cage:backed, 6 @level"},
        {"VHFightStart", "VH_Fight_Start", 26, "0 cage:key, 1 @cageFighter, 2 @cageOpponent, 6 @level"},
        {"VHFightEnd", "VH_Fight_End", 26,
         "0 cage:key, 1 @cageFighter, 2 @cageOpponent, 3 score, 4 isWon?Win:Loss, 5 seconds, 6 @level, 7 total, "
         "18 isWon:winBy"},
        {"VHSubmitScore", "VH_SUBMIT_SCORE", 26, "0 cage:key, 1 score, 2 before, 3 isRetry?Retry:"},
        {"VHWinRate", "VH_Win_Rate", 26, "0 cage:key, 6 @level", Shape{"cage", SendWinners}},
        {"VHRetryToken", "VH_Retry_Token", 26, "0 cage:cage|node|cage:phase, 1 used, 2 most, 6 @level"},
        {"VHLeaderBoard", "VH_LeaderBoard", 26, "0 cage:cage, 1 score, 2 rank, 6 @level"},
        {"VHResultsComplete", "VH_Complete", 26, "0 cage:cage, 6 @level", Shape{"cage", SendResults}},
        {"VHRewardsClaim", "VH_", 26, "0 league, 6 @level, 12 score|rank", Shape{"rewards", SendPrizes}},
    });
}
