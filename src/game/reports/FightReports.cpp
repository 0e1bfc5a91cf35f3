// Reports on the fights of all modes. When a fight ends, the reports of its mode are sent from here, too, before
// rewards are paid.
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/episodes/NodeFight.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/teams/ManagerPower.h"
#include "game/GameManager.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eEnergyMode.h"
#include "items/tables/Gacha.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/versus/VersusMode.h"
#include "modes/versus/VexholdProgressionData.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/ReportCatalogue.h"

#include <fmt/format.h>

using namespace Reports;

// These checks read the mode anew at each call, so a report follows the mode that is set when it
// is sent, not the one in which the fight began.
static bool IsStory() { return GameManager::Mode() == eGameMode::STORY_MODE; }
static bool IsCampaign() { return GameManager::Mode() == eGameMode::CAMPAIGN_EVENT; }
// Road to Glory shares the event rows: its fights send OnEventsFightStart and OnEventsFightEnd,
// and they get the event's experience and shard texts.
static bool IsEvent()
{
    return GameManager::Mode() == eGameMode::PVE_EVENT || GameManager::Mode() == eGameMode::ROAD_TO_GLORY;
}

// OnFightBegins sets it to zero, CountHelp raises it, and the values "managerAfter" and
// "managerWithSet" read it. It outlives the end of the fight, so rows written after the last round
// still see the full count.
static int managerHelps = 0; // how often the manager has helped in this fight

static void CountHelp()
{
    // A resimulation runs through moments of the fight again. Without this test, one help could be
    // counted several times.
    if (!DeterminismMode::IsResimulating()) ++managerHelps;
}

static void OnFightBegins(int round)
{
    // Later rounds keep the count, so it covers the whole fight: two helps in round 1 and one in
    // round 2 make 3.
    if (round <= 1) managerHelps = 0;
    if (IsStory()) Record("OnPveFightStart");
    if (IsEvent()) Record("OnEventsFightStart");
    if (IsCampaign()) Record("OnCEFightStart_EXT");
    if (IsOneOf(GameManager::Mode(), {eGameMode::ALLIANCE_EVENT, eGameMode::ALLIANCE_WAR}))
        Record("OnAllianceFightStart");
    if (GameManager::Mode() == eGameMode::PVP_EVENT) Record("OnPVP_FightStart");
    if (GameManager::Mode() == eGameMode::PVP_RIVAL) Record("OnRivalFightStart");
    // The cast gives null both when no progression is running and when it is of another kind, so
    // this one test covers both cases.
    if (const auto* cage = dynamic_cast<const VexholdProgressionData*>(ModeProgression::current.get()))
        Record("VHFightStart", {{"cage", *cage}});
}

/// For example "STORY|12|340": the shards that the fight adds, and the player's total.
static std::string ShardsFor(const char* mode, GachaType type, bool hasWon)
{
    // A lost fight earns 0, but the text still shows the total. The progression is dereferenced
    // without a test here, so callers must make sure that it exists, as OnFightEnds does.
    const int earned =
        hasWon ? Gacha::GetFightRewardShards(GameManager::Mode(), ModeProgression::current->GetPlace().target) : 0;
    return fmt::format("{}|{}|{}", mode, earned,
                       PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(type));
}

static bool IsSingle(const NodeFight& fight)
{
    return fight.m_fightType == eFightType::FIGHT_1v1 || fight.m_fightType == eFightType::FIGHT_1v1_TITLE;
}
// Picks the modes whose single fights send OnMatchEnd. ROAD_TO_GLORY isn't among them, although
// IsEvent() accepts it, so such a fight sends its event report alone.
static bool CountsBlows()
{
    using enum eGameMode;
    const eGameMode mode = GameManager::Mode();
    return mode == STORY_MODE || mode == PVE_EVENT || mode == PVP_EVENT || mode == ALLIANCE_EVENT ||
           mode == CAMPAIGN_EVENT;
}

// Sends the same fields under the name that fits the mode. A mode has one value, so at most one of
// the three branches sends anything.
static void ReportEndOfDifficulty(Told told)
{
    const auto story = StoryModeProgressionData::Current();
    // Without story progression this is false, and a story fight then goes out as OnPveFightEnd.
    const bool isTour = story && story->IsTour();
    if (IsStory()) isTour ? Record("OnSPVE_FightEnd_EXT", told) : Record("OnPveFightEnd", told);
    if (IsEvent()) Record("OnEventsFightEnd", told);
    if (IsCampaign()) Record("OnCE_FightEnd_EXT", told);
}

/// The number of items that a won fight brings. In the main story, the fight's own reward always counts as one item.
static int CountOf(const QVA::FightPay& pay)
{
    const auto story = StoryModeProgressionData::Current();
    // With 3 things and 2 belt things, the main story gives 1 + 2 = 3 and leaves out the things. A
    // tour gives 3 + 2 = 5, and an event 3 + 2 + 1 = 6. Missing story progression counts as the
    // main story.
    if (IsStory() && !(story && story->IsTour())) return 1 + pay.beltThings;
    return pay.things + pay.beltThings + (IsEvent() ? 1 : 0);
}

/// The experience that a fight of an event brings. With a belt, the fight's own experience counts twice, and the belt's
/// is added.
static int XpInEvent(const QVA::FightPay& pay) { return pay.xp * (pay.hasBelt ? 2 : 1) + pay.beltXp; }

/// Reports the end of a fight. Fights of versus, the cage and alliances are reported elsewhere, once they have been
/// counted.
static void OnFightEnds(double seconds, bool hasWon)
{
    const NodeFight* fight = NodeFight::Current();
    // A lost rival fight is reported before the null test below, since its report needs neither
    // the fight nor the progression. A won one passes on, but the mode tests further down send
    // nothing for it.
    if (GameManager::Mode() == eGameMode::PVP_RIVAL && !hasWon)
        return Record("OnRivalFightEnd", {{"isWon", false}, {"rewards", QVA::Items()}, {"count", 0}});
    // Both are needed from here on: PayOf reads the fight, and ShardsFor reads the place from the
    // progression.
    if (!fight || !ModeProgression::current) return;
    const QVA::FightPay pay = QVA::PayOf(*fight, GameManager::Mode());
    const auto minutes = static_cast<float>(seconds / 60.0);
    // A loss brings 0 in each mode. For a win with 100 xp and a belt that brings 30, an event
    // gives 100 * 2 + 30 = 230, and other modes give 100 + 30 = 130.
    const int xp = !hasWon ? 0 : IsEvent() ? XpInEvent(pay) : pay.xp + pay.beltXp;
    // This comes before the mode test below, because single fights of PVP_EVENT and ALLIANCE_EVENT
    // send OnMatchEnd too, though they get no further report here.
    if (IsSingle(*fight) && CountsBlows())
        Record("OnMatchEnd", {{"result", QVA::ResultOfFight(hasWon)}, {"xp", xp}, {"minutes", minutes}});
    if (!IsStory() && !IsEvent() && !IsCampaign()) return;
    // A loss sets rewards, xp, gold, cash and the earned shards to 0, while the belts are sent as
    // PayOf gives them. Campaign fights take the STORY shard text, as story fights do.
    ReportEndOfDifficulty({{"rewards", hasWon ? CountOf(pay) : 0},
                           {"result", QVA::ResultOfFight(hasWon)},
                           {"minutes", minutes},
                           {"xp", xp},
                           {"belts", pay.belts},
                           {"shards", IsEvent() ? ShardsFor("EVENTS", GachaType::EVENT_SHARDS, hasWon)
                                                : ShardsFor("STORY", GachaType::STORY_SHARDS, hasWon)},
                           {"gold", hasWon ? pay.gold : 0},
                           {"cash", hasWon ? pay.cash : 0}});
}

/// Counts the player's matches since the start of the game. A match is counted after its own reports were sent.
static void CountMatch(const Report& report)
{
    const eGameMode mode = GameManager::Mode();
    // The result of Find is used without a test, so whoever records UpdateMatchCountStats must
    // pass "isWon".
    if (mode == eGameMode::ALLIANCE_EVENT) Record("OnAllianceFightEnd", {{"isWon", report.Find("isWon")->IsTrue()}});
    if (mode == eGameMode::PVP_RIVAL) ++QVA::versusFights.rivals;
    if (mode != eGameMode::PVP_EVENT) return;
    // The conditional yields the counter itself, not a copy, so the increment changes "tag" when a
    // ModeEvent is set and "single" otherwise.
    ++(VersusMode::Current().ModeEvent ? QVA::versusFights.tag : QVA::versusFights.single);
}

// --- Fields for the rows

static std::string Opponents(std::string (*say)(const OpponentData&))
{
    const FightBase* fight = GameManager::CurrentFight();
    std::vector<std::string> texts;
    // Caps the list at the fighters to be named: from four opponents, a PVP_EVENT takes the first
    // three, and other modes take two.
    const size_t most = GameManager::Mode() == eGameMode::PVP_EVENT ? 3 : 2;
    // The fight is tested before its list is read, so without a fight the loop doesn't run and no
    // text is collected.
    for (size_t i = 0; fight && i < std::min(fight->m_oppList.size(), most); ++i)
        texts.push_back(say(fight->m_oppList[i]));
    return Text::Join(texts, "|");
}

static std::string Boosts()
{
    std::vector<std::string> names;
    // A slot without a running boost is skipped and leaves no gap between the bars.
    for (const BoostSlot& slot : PlayerData::Current().m_inventory->m_ItemsInventory.m_boosts)
        if (slot.running) names.push_back(EnumText(static_cast<eBoostID>(slot.running->m_id.subtype1)));
    return Text::Join(names, "|");
}

/// The enhancement that the player has chosen from a node's offers: "DAMAGE|20|PLAYER".
static std::string ChosenEnhancement()
{
    const auto& node = GameManager::m_instance->m_episodeNode;
    // The text is empty in three cases: there is no node, the node offers nothing, or the player
    // hasn't chosen yet. The last test also protects the dereference below.
    if (!node || node->m_EnhancementChoices.empty() || !node->m_UserChosenEnhancement) return {};
    const EnhancementData& chosen = *node->m_UserChosenEnhancement;
    return fmt::format("{}|{}|{}", EnumText(chosen.enhancementType), Text::Exact(chosen.value),
                       EnumText(chosen.playerType));
}

static std::string EnergyOfMost()
{
    const ModeSpecificEnergy& energy =
        PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(eEnergyMode::DEFAULT);
    // The current level comes first, then the maximum: "4|10".
    return fmt::format("{}|{}", energy.m_EnergyLevel, energy.m_MaxEnergyLevel);
}

/// The team's fighters in a drill, each with the remaining health.
static std::string TeamInDrill(int player)
{
    std::vector<std::string> texts;
    // Single bars part the five values of a fighter (name, rarity, rating, rank, health), and
    // double bars part the fighters, so a reader can split the text in two steps.
    for (const CharacterDetails* who : QVA::FightersOf(player))
        texts.push_back(fmt::format("{}|{}|{}|{}|{}", EnumText(who->m_eNames), EnumText(who->m_characterRarity),
                                    Text::Exact(who->m_CharRating), who->m_currentRank,
                                    Text::Exact(who->m_CurrentHealth)));
    return Text::Join(texts, "||");
}

static std::string SynergyAnswer(const char* yes, const char* no)
{
    // Asks about side 1, the player's team. The caller chooses the words, because some rows want
    // "Yes" and others "YES".
    return QVA::GetSynergyStatus(QVA::FightersOf(1)) ? yes : no;
}

// Side and index are template arguments, so an instance such as FighterOfEvent<1, 0> can be handed
// to AddValue as a plain function. The index counts from 0 within the side.
template <int player, size_t index> static std::string FighterOfEvent()
{
    return QVA::GetCharacterInfoForEvent(QVA::FightersOf(player), index);
}

void FightReports()
{
    // The vector is created once and never deleted, so the connections stay alive until the
    // program ends. The test for emptiness keeps a second call from connecting the handlers twice,
    // which would double each report and each counted help.
    static auto& follows = *new std::vector<Connection>;
    if (follows.empty()) {
        follows.push_back(KRN::OnRoundBegins.Connect(OnFightBegins));
        follows.push_back(LevelManager::OnMatchEnded.Connect(OnFightEnds));
        follows.push_back(ManagerPower::OnApplied.Connect(CountHelp));
    }
    AddValue("fighters", [] { return QVA::GetCharacterInfo(QVA::FightersOf(1)); });
    AddValue("opponents", [] { return QVA::GetCharacterInfo(QVA::FightersOf(2)); });
    AddValue("fighterOfEvent", FighterOfEvent<1, 0>);
    AddValue("opponentOfEvent", FighterOfEvent<2, 0>);
    // Indexes 1 and 2 are the partners, since index 0 is sent by "fighterOfEvent". The semicolon
    // stands even if a partner's text is empty.
    AddValue("partnersOfEvent", [] { return FighterOfEvent<1, 1>() + ";" + FighterOfEvent<1, 2>(); });
    AddValue("opposingPartnersOfEvent", [] { return FighterOfEvent<2, 1>() + ";" + FighterOfEvent<2, 2>(); });
    AddValue("behaviours", [] { return Opponents([](const OpponentData& it) { return EnumText(it.m_aiBehaviour); }); });
    AddValue("difficulties",
             [] { return Opponents([](const OpponentData& it) { return std::to_string(it.m_aiDifficulty); }); });
    AddValue("synergy", [] { return SynergyAnswer("Yes", "No"); });
    AddValue("synergyInStory", [] {
        const auto story = StoryModeProgressionData::Current();
        const char* bot = AutoPlay::DidUsePlayerBot() ? "|Yes" : "|No";
        // A tour adds whether the player bot was used, as in "Yes|No" for synergy without the bot.
        // The main story sends just "Yes" or "No".
        return SynergyAnswer("Yes", "No") + (story && story->IsTour() ? bot : "");
    });
    AddValue("hasSynergy", [] { return SynergyAnswer("YES", "NO"); });
    AddValue("boosts", Boosts);
    AddValue("boostsAndTeam", [] {
        const std::string team = RewardShapes::TeamOfEvent();
        // The double bar is added only when there is a team, so a missing team leaves no trailing
        // separator.
        return team.empty() ? Boosts() : Boosts() + "||" + team;
    });
    AddValue("chosenEnhancement", ChosenEnhancement);
    AddValue("matchTime", [] {
        const FightBase* fight = GameManager::CurrentFight();
        // Without a fight the field stays empty, which keeps it apart from a match time of 0.
        return fight ? std::to_string(fight->m_matchTime) : std::string();
    });
    AddValue("energyOfMost", EnergyOfMost);
    AddValue("manager", [] { return QVA::GetManagerInfo(); });
    // The lambda reads the counter when the value is asked for, not when it is registered here.
    // The plain "manager" above passes no count.
    AddValue("managerAfter", [] { return QVA::GetManagerInfo(managerHelps); });
    AddValue("managerWithSet", [] { return QVA::GetManagerInfoWithSet(managerHelps); });
    AddValue("drillTeam", [] { return TeamInDrill(1); });
    AddValue("drillOpponents", [] { return TeamInDrill(2); });
    AddWriterOf("winBy", [](const Value& result) { // how the fight was won; empty if it was lost
        // Accepts both forms in which a result may be told: the text "Win" or a true value.
        return result.Text() == "Win" || result.IsTrue() ? QVA::GetWinBy() : "";
    });
    // UpdateMatchCountStats has no event name and no fields. Its work is done by CountMatch, which
    // the row names as its handler.
    AddRows({
        {"UpdateMatchCountStats", "", 0, "", Shape{"isWon", CountMatch}, Switch::None},
        {"OnGameplay_Errors", "Gameplay_Errors", 11, "0 end, 1 isFirst?Player:AI, 2 loop, 3 who:name+'/'+who:rarity"},
        {"OnPracticeFightEnd", "Pratice_Fight_End", 26,
         "0 drill, 1 @drillTeam, 2 @drillOpponents, 4 result, 5 minutes, 6 @xpStatus, 7 @hasSynergy"},
        {"OnLocalMatchEnd", "LM_Fight_End", 11, "0 link, 1 player, 2 opponent, 4 result, 5 seconds, 6 @level"},
    });
}
