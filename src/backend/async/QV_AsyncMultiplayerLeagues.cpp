// Leagues that a server runs. They stand among the others that the game knows.
#include "backend/LeagueSource.h"
#include "backend/QV_LeagueGroup.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"

#include <algorithm>

using Vantorix::Events::Leagues;

/// Those that are meant for him.
static std::vector<QV_Leagues::League> Take(const std::vector<VXLeague>& told)
{
    // Keeps the order of `told`. A league for which the source returns nothing at the present
    // TimeInSeconds() is left out, so the result may be shorter than `told`, or empty.
    std::vector<QV_Leagues::League> taken;
    for (const VXLeague& league : told)
        if (auto known = LeagueSource::Current().Take(league, QV_AsyncMultiplayer::TimeInSeconds()))
            taken.push_back(std::move(known));
    return taken;
}

void QV_AsyncMultiplayer::RegisterLeagueHandlers()
{
    // Builds the same handler for running and future leagues. `event` is a reference parameter, so
    // the inner capture by reference is bound to the event itself and stays valid after `listen`
    // has returned, as long as the event lives.
    const auto listen = [this](auto& retrieved, auto& event) {
        m_backend.Add(retrieved, this, [&event](const std::vector<VXLeague>& leagues, Text tag) {
            OnSuccess(tag);
            const std::vector<League> taken = Take(leagues);
            // Raised even if no league was taken, so that whoever asked gets an answer.
            // TakeLeagues, which nobody asked for, stays silent in that case.
            event(LeagueSource::Current().leagues, taken, tag);
        });
    };
    listen(Leagues::OnRunningLeaguesRetrieved, OnGetRunningLeaguesSuccessEvent);
    ListenForFailure(Leagues::OnRunningLeaguesRequestFailed, OnGetRunningLeaguesFailureEvent);
    listen(Leagues::OnFutureLeaguesRetrieved, OnGetFutureLeaguesSuccessEvent);
    ListenForFailure(Leagues::OnFutureLeaguesRequestFailed, OnGetFutureLeaguesFailureEvent);
    m_backend.Add(Leagues::OnLeagueDetailsRetrieved, this, [](const VXLeague& league, Text tag) {
        OnSuccess(tag);
        // Wraps the single league in a list to reuse Take, so the body runs once, or not at all if
        // the league isn't taken.
        for (const League& taken : Take({league})) OnGetLeagueInfoSuccessEvent(taken, tag);
    });
    ListenForFailure(Leagues::OnLeagueDetailsRetrievalFailed, OnGetLeagueInfoFailureEvent);
    m_backend.Add(Leagues::OnLeagueJoined, this, [](const VXLeague& told, const VXLeagueSegmentInfo* group, Text tag) {
        // Looks up the league that the game already holds instead of using `told`, because the
        // group has to be stored on that one for the rest of the game to see it.
        const League league = LeagueSource::Current().leagues.GetLeague(told.id);
        OnSuccess(tag);
        // The backend may report success without a group, or for a league that the game doesn't
        // know. Listeners then get the failure event, although OnSuccess has already run.
        if (!group || !league) return OnGetLeagueGroupFailureEvent(-2222, "E_SERVER_ERROR", tag);
        league->groupInfo = QV_LeagueGroup::Create(*group);
        OnGetLeagueGroupSuccessEvent(*league->groupInfo, league, tag);
    });
    ListenForFailure(Leagues::OnLeagueJoinFailed, OnGetLeagueGroupFailureEvent);
}

void QV_AsyncMultiplayer::GetRunningLeagues(Text tag)
{
    if (!QV_ServerLayer::IsLeagueEnabled || !HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXLeague::FetchRunningLeagues(*currentPlayerUser, tag);
}

void QV_AsyncMultiplayer::GetFutureLeagues(int startIndex, int limit, Text tag)
{
    if (!QV_ServerLayer::IsLeagueEnabled || !HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        VXLeague::FetchFutureLeagues(*currentPlayerUser, startIndex, limit, tag);
}

void QV_AsyncMultiplayer::GetLeagueInfo(Text league_id, Text tag)
{
    if (!HasPlayer() || league_id.empty()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag)) VXLeague::FetchLeagueDetails(league_id, tag);
}

void QV_AsyncMultiplayer::GetLeagueGroup(const QV_League& league, Text tag)
{
    // One clan-based configuration is enough: with two configurations of which one is clan-based,
    // the clan joins, and a player without a clan is turned away by the next line.
    const bool isOfClans = std::ranges::any_of(league.groupConfigs, &QV_GroupConfig::IsClanBased);
    if (!HasPlayer() || !league.IsGroupingBased() || (isOfClans && !PlayersClan())) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate) return;
    // The id alone identifies the league to join. The answer arrives at the OnLeagueJoined handler
    // above, which finds the full league by this id.
    const VXLeague joined{.id = league.id};
    isOfClans ? joined.JoinLeague(*PlayersClan()->ToBackend(), *currentPlayerUser, tag)
              : joined.JoinLeague(*currentPlayerUser, tag);
}

void QV_AsyncMultiplayer::TakeLeagues(const std::vector<VXNotificationMessage>& messages, Text tag)
{
    const auto tell = [&](VXMsgType type, auto& event) {
        std::vector<VXLeague> told;
        // The pointer form of any_cast gives null for other data instead of throwing, so mixed
        // messages can be passed in. The type is compared too, since started, completed and
        // upcoming leagues carry the same kind of data.
        for (const VXNotificationMessage& message : messages)
            if (const auto* league = std::any_cast<VXLeague>(&message.data); league && message.type == type)
                told.push_back(*league);
        if (const std::vector<League> taken = Take(told); !taken.empty())
            event(LeagueSource::Current().leagues, taken, tag);
    };
    // The events come in this order whatever the order of the messages: an upcoming league
    // followed by a started one is told as started first, then upcoming.
    tell(VXMsgType::MSG_TYPE_LEAGUE_STARTED, OnLeaguesStartedEvent);
    tell(VXMsgType::MSG_TYPE_LEAGUE_COMPLETED, OnLeaguesCompletedEvent);
    tell(VXMsgType::MSG_TYPE_LEAGUE_UPCOMING, OnLeaguesUpcomingEvent);
}
