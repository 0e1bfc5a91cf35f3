#include "social/events/CoopClans.h"

#include "backend/LeagueSource.h"
#include "backend/QV_LeagueGroup.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "online/Question.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/CoopEventProgressionData.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Clans = std::vector<std::shared_ptr<QV_Clan>>;

/// Returns the event in which the player takes part, once their group is known; null if there is none.
static EventManager::EventPtr CurrentEvent()
{
    const EventManager::Events events =
        EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started, true);
    const auto found = std::ranges::find_if(events, [](const EventManager::EventPtr& event) {
        const auto& group = event->league->groupInfo;
        return event->pveModeObjective == ePvEEventMode::COOP && group && !group->id.empty();
    });
    return found == events.end() ? nullptr : *found;
}

static std::string GroupOf(const EventData& event)
{
    const auto& group = event.league->groupInfo;
    return group ? std::string(ClanTitle::ofStrangers) + group->id : std::string();
}

/// Returns the event for which the alliance was made; null if it isn't known. The alliance's name tells it, since a
/// founder may have written anything else into the description.
static EventManager::EventPtr EventOf(const QV_Clan& clan)
{
    for (const QV_LeagueStatus status : {QV_LeagueStatus::Started, QV_LeagueStatus::Completed})
        for (const EventManager::EventPtr& event : EventManager::Current().GetEvents(eGameMode::PVE_EVENT, status))
            if (Text::ToLower(GroupOf(*event)) == Text::ToLower(clan.name)) return event;
    return EventManager::Current().GetEventWRTLeagueID(clan.description);
}

/// Whether the event is over. Its league may have been extended, so the league's end counts if it is known.
static bool HasEnded(const QV_Clan& clan, int64_t now)
{
    const EventManager::EventPtr event = EventOf(clan);
    return (event ? event->league->endTimeStamp : Text::ToInt64(clan.extras).value_or(0)) < now;
}

/// Whether the player must stay in the alliance that was made for a cooperative event, although the event is over: only
/// members can read which of the event's targets they have reached together. After a start of the game, it takes a
/// moment until the event is known.
static bool WaitsForShares(const QV_Clan& clan, int64_t now)
{
    constexpr int64_t longest = 86'400;
    const EventManager::EventPtr event = EventOf(clan);
    if (!event)
        return LeagueSource::Current().IsLeaguePlayed(clan.description) &&
               now < Text::ToInt64(clan.extras).value_or(0) + longest;
    const auto way = event->bIsSelected ? CoopEventProgressionData::Of(event) : nullptr;
    return way && !way->IsSettled();
}

/// Whether the player shouldn't be put into the event's alliance now. Either the player has just left some alliance,
/// and may want to join another one; or the player has left this event's alliance, and can't return there for some
/// time.
static bool ShouldStayOut(const EventData& event, int64_t now)
{
    constexpr int64_t hour = 3600;
    const QV_ClansLeft& left = Backend::Instance()->player->clansLeftData;
    return now - left.LatestTimestamp() < hour ||
           now - left.ClanLeftTimestamp(GroupOf(event)) <
               AllianceManager::Instance()->ClanRules().join_restriction_old_clan_sec;
}

void CoopClans::Update()
{
    constexpr double pause = 10.0;
    const int64_t now = GameManager::TimeInSeconds();
    if (Time::RealSinceStart() < m_nextTry || !Backend::IsInitialized() || !Backend::IsNetworkAvailable()) return;
    const EventManager::EventPtr event = CurrentEvent();
    const auto clan = AllianceManager::MyClan();
    const bool isOver = clan && clan->isOfStrangers && HasEnded(*clan, now) && !WaitsForShares(*clan, now);
    if (!isOver && (clan || !event || ShouldStayOut(*event, now))) return;
    m_nextTry = Time::RealSinceStart() + pause;
    isOver ? Backend::Instance()->clans.LeaveClan("ForceLeaveClan") : Join(*event);
}

/// Joins the alliance that the event's group of players shares, or creates it. If two players create it at once, the
/// servers accept only one, and the other player joins it at the next attempt.
void CoopClans::Join(const EventData& event)
{
    const std::string group = event.league->groupInfo->id, name = GroupOf(event), league = event.league->id;
    const int64_t end = event.league->endTimeStamp;
    const auto join = [name, group, league, end](const Clans* found) {
        if (!found || AllianceManager::MyClan()) return;
        const auto its = std::ranges::find_if(
            *found, [&](const auto& clan) { return Text::ToLower(clan->name) == Text::ToLower(name); });
        if (its != found->end()) return Backend::Instance()->clans.SendClanJoinRequest(*its, ClanRole::member, {}, {});
        Json made = Json::Members{{"name", name}, {"description", league}, {"membership", "open"}, {"tag", group}};
        made.Set("extras", std::to_string(end));
        made.Set("max_member_count", 30);
        made.Set("min_member_count", 1);
        made.Set("country", Backend::Instance()->player->country);
        Backend::Instance()->clans.CreateClan(std::move(made), {});
    };
    Question::Ask(
        Backend::OnSearchClansSuccessEvent,
        [&](Backend& backend, Question::Tag tag) { backend.clans.SearchClans({{"name", name}}, 1, 0, tag); },
        Bind(this, join), true);
}
