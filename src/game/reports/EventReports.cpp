// Reports on events and roads to glory, both of which have maps of nodes. Reports on fights leave out two things: the
// event's group, since the report on the chosen node has it, and the damage to opponents whom an alliance fights
// together, since the servers know it.
#include "backend/QV_League.h"
#include "backend/QV_LeagueGroup.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/kinds/GachaType.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "player/SpecialCurrencyManager.h"
#include "player/inventory/PlayerInventory.h"

using namespace Reports;

// The flag is a template parameter because the registered function takes no arguments. It matters
// only in a road to glory; in other modes both versions give the same text.
template <bool isAtEnd> static std::string PlaceInEvent()
{
    return GameManager::Mode() == eGameMode::ROAD_TO_GLORY ? QVA::GetRTGEventParamer(isAtEnd)
                                                           : QVA::GetPvEEventModeStatus(QVA::Form::Full);
}

static std::string EventShards()
{
    return std::to_string(
        PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(GachaType::EVENT_SHARDS));
}

// League 12 named Demo gives "EV12_Demo". An event without a league gives an empty text.
static std::string HeadOf(const EventData& event)
{
    return event.league ? "EV" + event.league->id + "_" + WithoutSemicolons(event.league->name) : "";
}

/// The current event, without its node: "EV12_Demo|HARD".
static std::string PlaceOfDifficulty()
{
    const auto event = EventManager::Current().CurrentEvent();
    // Progress is looked up only if there is an event, so the one check of `way` below covers both
    // a missing event and missing progress.
    const auto way = event ? PvEProgressionData::Of(event) : nullptr;
    return way ? HeadOf(*event) + "|" + EnumText(way->GetPlace().target) : "";
}

// Unlike PlaceInEvent, this leaves out the node in modes other than a road to glory, since it
// reports on a whole event or difficulty.
static std::string PlaceOfEventEnd()
{
    return GameManager::Mode() == eGameMode::ROAD_TO_GLORY ? QVA::GetRTGEventParamer(false) : PlaceOfDifficulty();
}

// --- Its beginning

template <class T> static std::string Listed(const char* name, const std::vector<T>& values)
{
    // The name is written only if there are values, so a condition that isn't set vanishes
    // entirely, heading included.
    std::string text = values.empty() ? "" : name;
    for (const T value : values) text += "|" + EnumText(value);
    return text;
}

/// The event's conditions for wrestlers, for example "CLASS|BRAWLER||RARITY|STAR_3|STAR_4".
static std::string ConditionsOf(const EventData& event)
{
    const EntryEligibilty& entry = event.modeData.entry;
    // The bars between conditions are part of the later headings. A text without classes therefore
    // begins with them, as in "||RARITY|STAR_3".
    std::string text = Listed("CLASS", entry.colorList) + Listed("||RARITY", entry.rarityList) +
                       Listed("||OVERDRIVE", entry.overDriveList) + Listed("||SHOWTYPE", entry.showTypeList);
    return event.m_isTeamSelect ? text + "||" + QVA::GetTeamSelectString() : text;
}

/// Writes whether the player may repeat the event. With `isOnTheWay`, while the player is in the event, two numbers
/// follow a "YES": how often the event was completed, and how many more times are possible.
static void WriteReplays(QVAEvent& event, const EventData& played, bool isOnTheWay)
{
    constexpr size_t at = 6;
    // Leaves the "NO" that the row has put into field 6.
    if (!played.CanReplay && !played.EnableDifficultyScaling) return;
    event.fields[at] = "YES";
    const auto way = EventManager::Current().CurrentEvent()
                         ? PvEProgressionData::Of(EventManager::Current().CurrentEvent())
                         : nullptr;
    // Before the player is in the event, or without progress to count from, the bare "YES" is the
    // whole answer.
    if (!isOnTheWay || !way) return;
    const int difficulty = way->m_currentDifficultyIndex, done = way->GetCompletions(difficulty);
    // With 2 completions out of at most 5, the fields from 6 on read "YES ", "2" and "3".
    const std::vector<std::string> counts = {std::to_string(done), std::to_string(way->ReplayMax(difficulty) - done)};
    event.fields[at] += ' ';
    // Inserting moves all later fields up by two: what stood in 7 and 8 is now in 9 and 10.
    // Anything written by fixed index behind field 6 has to be in place before this.
    event.fields.insert(event.fields.begin() + at + 1, counts.begin(), counts.end());
}

/// Returns the currency's number in reports. A temporary currency has the number that its published description gives
/// it.
static int PublishedId(eCurrency currency)
{
    const SPECIAL_CURRENCY* published = SpecialCurrencyManager::PublishedSettings(currency);
    return published ? published->currencyId : static_cast<int>(currency);
}

// Adds the price to an event, with "Sink" at the given field. A price of zero or less leaves the
// event as it was. The report must contain `price` and `currency`, since both are read without a
// check.
static void PutPrice(QVAEvent& event, size_t sink, const Report& report)
{
    const int64_t price = report.Find("price")->Number();
    if (price <= 0) return;
    const auto currency = static_cast<eCurrency>(report.Find("currency")->Number());
    // Grows the event if needed but never shortens it. The event for the location has ten fields,
    // so a sink at 10 makes them eleven.
    event.fields.resize(std::max(event.fields.size(), sink + 1));
    event.fields[sink] = "Sink";
    QVA::PutMoney(event, static_cast<int>(currency), price);
    // Set after PutMoney, so that the published number is the one the event ends up with.
    event.currencyName = std::to_string(PublishedId(currency));
}

/// Reports a step on the way into an event: the player was refused, has paid to enter, or has chosen a team.
static void SendBegin(const Report& report)
{
    constexpr size_t sink = 5, sinkOfPlace = 10;
    const auto& played = report.Get<EventData>("event");
    const bool isOnTheWay = report.Text("step") == "Team";
    QVAEvent event = report.event;
    // The price goes to a fixed field, so it comes before WriteReplays and InsertTeam, which may
    // insert fields.
    PutPrice(event, sink, report);
    // Once a team is chosen, the full place replaces the head that the row wrote.
    if (isOnTheWay) event.fields[0] = QVA::GetPvEEventModeStatus(QVA::Form::Full);
    // Field 4 holds the row's answer to `isAllowed`. A refused player keeps the "NO" in field 6
    // even if the event can be repeated.
    if (event.fields[4] == "YES") WriteReplays(event, played, isOnTheWay);
    RewardShapes::InsertTeam(event);
    event.Send();
    // Events that aren't tied to a location end here; the others get a second analytics event
    // about the place.
    if (!played.modeData.GetEligibilityLocation()) return;
    QVAEvent place{.name = "Events_Begin_Loc", .fields = std::vector<std::string>(10)};
    // Read from the report and not from the copy above, so this is the event's head even at the
    // step "Team".
    place.fields[0] = report.event.fields[0];
    place.fields[1] = report.Text("event:location");
    place.fields[8] = played.m_isTeamSelect ? QVA::GetTeamSelectString() : "";
    PutPrice(place, sinkOfPlace, report);
    place.Send();
}

/// The area in the real world to which the league's description ties the event: longitude, latitude and radius.
static std::string LocationOf(const EventData& event)
{
    const ModeData& where = event.modeData;
    return Text::Exact(where.longitude) + ";" + Text::Exact(where.latitude) + ";" + Text::Exact(where.radius);
}

void EventReports()
{
    AddValue("placeInEvent", PlaceInEvent<false>);
    AddValue("placeAtEnd", PlaceInEvent<true>);
    // Adds the event's team to a text that a row already has, as in "belts:withTeam". Without a
    // team the text stays unchanged, with no bar at its end.
    AddWriterOf("withTeam", [](const Value& text) {
        const std::string team = RewardShapes::TeamOfEvent();
        return team.empty() ? text.Text() : text.Text() + "|" + team;
    });
    AddValue("eventShards", EventShards);
    AddValue("eventDifficulty", PlaceOfDifficulty);
    AddValue("eventEnd", PlaceOfEventEnd);
    AddValue("teamOfEvent", RewardShapes::TeamOfEvent);
    AddValue("eventGroup", [] {
        const auto event = EventManager::Current().CurrentEvent();
        // The event, its league and the league's group can each be missing, so they are checked in
        // this order before the id is read.
        return event && event->league && event->league->groupInfo ? event->league->groupInfo->id : "";
    });
    AddWriter<EventData>("head", HeadOf);
    AddWriter<EventData>("conditions", ConditionsOf);
    // SendBegin asks for this writer by name, through "event:location"; no row below uses it.
    // Renaming it means changing both places.
    AddWriter<EventData>("location", LocationOf);
    AddWriter<EventData>("league", [](const EventData& event) {
        return event.league ? WithoutSemicolons(event.league->name) : std::string();
    });
    // SendBegin relies on its row for the "YES" or "NO" in field 4 and for the "NO" in field 6
    // that WriteReplays may replace. Two rows share the name "Event_Complete_100": field 2 says
    // "Yes" for a completed event and "No" for one whose time ran out. The two rows with
    // Switch::None go out even while BlockAllQVA is set.
    AddRows({
        {"OnEventsBegin", "Events_Begin", 9,
         "0 event:head, 1 @xpStatus, 2 event:league, 3 event:conditions, 4 isAllowed?YES:NO, 6 'NO', 7 ' ', 8 @manager",
         Shape{"step, currency, price", SendBegin}},
        {"OnEvents_Node_Selection", "Events_Node_Selection", 11,
         "0 @eventPlace, 1 node:reward, 3 node:rewardKind, 4 @eventShards, 6 node:rewardXp, "
         "7 @eventGroup, 8 @teamOfEvent, 9 cost|@energyOfMost",
         RewardShapes::ofNode},
        {"OnEvents_Node_Selection_Ability", "Events_Node_Selection_Abilities", 11,
         "0 @eventPlace, 1 node:opponents, 2 node:abilities, 10 node:rewardXp", Switch::None},
        {"OnEvents_Node_Selection_Enhancements", "Events_Node_Selection_Enhancements", 26,
         "0 @eventPlace, 1 node:opponents, 2 node:enhancement, 9 node:enhanced, 10 node:rewardXp", Switch::None},
        {"OnEvents_Node_Requirement", "Events_Node_Req", 11, "0 @eventPlace, 1 isEligible?Yes:No, 2 node:rules"},
        {"OnEventsFightStart", "Events_Fight_Start", 16,
         "0 @placeInEvent, 1 @fighterOfEvent, 2 @opponentOfEvent, 4 @behaviours, 5 @difficulties, 6 @xpStatus, "
         "7 @hasSynergy|@usesBot, 8 @boostsAndTeam, 9 @energyOfMost, 10 @chosenEnhancement, 11 @partnersOfEvent, "
         "13 @opposingPartnersOfEvent, 15 @manager"},
        {"OnEventsFightEnd", "Events_Fight_End", 19,
         "0 @placeAtEnd, 1 @fighterOfEvent, 2 @opponentOfEvent, 3 rewards, 4 result, 5 minutes, 6 xp:earned, "
         "7 @hasSynergy|@usesBot, 8 belts:withTeam, 9 shards, 11 @partnersOfEvent, 13 @opposingPartnersOfEvent, "
         "15 @managerWithSet, 17 @matchTime, 18 result:winBy",
         RewardShapes::ofEventFight},
        {"OnEventsFightReward", "Events_Fight_", 1, "0 @eventPlace", RewardShapes::inThree},
        {"OnEventsFightEndBranch", "Events_Fight_End_Branch", 11, "0 @eventPlace, 1 path:path, 8 @teamOfEvent"},
        {"OnEventBranchPathComplete", "Event_Path_Complete", 11, "0 @eventPlace, 1 path:path, 8 @teamOfEvent"},
        {"OnEventsEpisodeReward", "Events_Difficulty_", 1, "0 @eventDifficulty", RewardShapes::inThree},
        {"OnEventEpisodeComplete", "Event_Difficulty_Complete", 11, "0 @eventEnd, 6 rewards:xpOfAll",
         RewardShapes::ofEventEnd},
        {"OnEventCompleteReward", "Events_Complete_100_", 1, "0 @eventDifficulty", RewardShapes::inThree},
        {"OnEventComplete", "Event_Complete_100", 11, "0 @eventEnd, 2 'Yes', 6 rewards:xpStatus, 8 @teamOfEvent",
         RewardShapes::ofEventEnd},
        {"OnEventTimedOut", "Event_Complete_100", 11, "0 @eventEnd, 2 'No', 6 @xpStatus, 8 @teamOfEvent"},
        {"OnEvent_Exit_Episode", "Events_Exit_Episode", 11,
         "0 @eventPlace, 1 leaves?Yes:Cancel, 6 @level, 8 @teamOfEvent"},
    });
}
