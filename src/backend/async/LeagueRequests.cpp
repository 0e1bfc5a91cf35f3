/*
 * Fetches leagues from two sources, the backend and a separate web service, and merges them into
 * the one list that LeagueSource holds. Answers of the backend come through the handlers of
 * Listen, pushed messages through ReceiveMessages, and answers of the service through the
 * coroutine Ask, which calls a function prepared by the sender. Leagues from either source pass
 * ReceiveLeagues before an event is raised, so listeners get the same kind of data from both.
 * Joining a league's group works on a league in this list, so it must have been received before.
 */
#include "backend/async/LeagueRequests.h"

#include "backend/LeagueSource.h"
#include "backend/QV_LeagueGroup.h"
#include "backend/QV_Player.h"
#include "backend/QV_ProfileScores.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/Operations.h"
#include "backend/client/Reply.h"
#include "backend/client/VXException.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/groups/VXClan.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/WebAddress.h"
#include "engine/net/WebRequest.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Vantorix::Events::Leagues;

/// Adds the leagues that the server has sent, and returns those that are meant for the player.
static std::vector<QV_Leagues::League> ReceiveLeagues(const std::vector<VXLeague>& told)
{
    // A league for which AddServedLeague returns nothing is left out of the result, so the result
    // can be shorter than the reply, or empty.
    std::vector<QV_Leagues::League> taken;
    for (const VXLeague& league : told)
        if (auto known = LeagueSource::Current().AddServedLeague(league, Backend::TimeInSeconds()))
            taken.push_back(std::move(known));
    return taken;
}

void LeagueRequests::Listen(Connections& listening)
{
    // Registers one handler for both kinds of lists. The handler keeps a reference to the event,
    // so only events that outlive the connection may be passed, as the static ones here do.
    const auto listen = [&](auto& retrieved, auto& event) {
        listening.Add(retrieved, &m_backend, [&event](const std::vector<VXLeague>& leagues, Tag tag) {
            Backend::OnSuccess(tag);
            const std::vector<League> taken = ReceiveLeagues(leagues);
            // Listeners get the whole list of known leagues and, apart from it, those that this
            // answer brought. The event comes even if the second list is empty.
            event(LeagueSource::Current().leagues, taken, tag);
        });
    };
    listen(Leagues::OnRunningLeaguesRetrieved, OnGetRunningLeaguesSuccessEvent);
    m_backend.ListenForFailure(Leagues::OnRunningLeaguesRequestFailed, OnGetRunningLeaguesFailureEvent);
    listen(Leagues::OnFutureLeaguesRetrieved, OnGetFutureLeaguesSuccessEvent);
    m_backend.ListenForFailure(Leagues::OnFutureLeaguesRequestFailed, OnGetFutureLeaguesFailureEvent);
    listening.Add(Leagues::OnLeagueDetailsRetrieved, &m_backend, [](const VXLeague& league, Tag tag) {
        Backend::OnSuccess(tag);
        // One league goes in, so this loop runs at most once; it doesn't run if the league isn't
        // meant for the player.
        for (const League& taken : ReceiveLeagues({league})) OnGetLeagueInfoSuccessEvent(taken, tag);
    });
    m_backend.ListenForFailure(Leagues::OnLeagueDetailsRetrievalFailed, OnGetLeagueInfoFailureEvent);
    listening.Add(Leagues::OnLeagueJoined, &m_backend,
                  [](const VXLeague& told, const VXLeagueSegmentInfo* group, Tag tag) {
                      const League league = LeagueSource::Current().leagues.GetLeague(told.id);
                      Backend::OnSuccess(tag);
                      // The group can only be stored in a league that the game knows. If the
                      // answer has no group or names an unknown league, the request counts as
                      // failed for the game, although the backend has answered it.
                      if (!group || !league) return OnGetLeagueGroupFailureEvent(-2222, "E_SERVER_ERROR", tag);
                      league->groupInfo = QV_LeagueGroup::Create(*group);
                      OnGetLeagueGroupSuccessEvent(*league->groupInfo, league, tag);
                  });
    m_backend.ListenForFailure(Leagues::OnLeagueJoinFailed, OnGetLeagueGroupFailureEvent);
}

void LeagueRequests::GetRunningLeagues(Tag tag)
{
    if (!QV_ServerLayer::IsLeagueEnabled || !m_backend.HasPlayer()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        VXLeague::FetchRunningLeagues(*m_backend.currentPlayerUser, tag);
}

void LeagueRequests::GetFutureLeagues(int startIndex, int limit, Tag tag)
{
    if (!QV_ServerLayer::IsLeagueEnabled || !m_backend.HasPlayer()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag))
        VXLeague::FetchFutureLeagues(*m_backend.currentPlayerUser, startIndex, limit, tag);
}

void LeagueRequests::GetLeagueInfo(Text league_id, Tag tag)
{
    if (!m_backend.HasPlayer() || league_id.empty()) return;
    if (const BusyCount::Gate gate = Backend::InitialCheck(tag)) VXLeague::FetchLeagueDetails(league_id, tag);
}

void LeagueRequests::GetLeagueGroup(const QV_League& league, Tag tag)
{
    // One group configuration for clans is enough to treat the whole league as one of clans. Then
    // the player must be in a clan, because the clan joins and not the player alone.
    const bool isOfClans = std::ranges::any_of(league.groupConfigs, &QV_GroupConfig::IsClanBased);
    if (!m_backend.HasPlayer() || !league.IsGroupingBased() || (isOfClans && !Backend::PlayersClan())) return;
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate) return;
    // Only the id is filled in. The full league is looked up by this id again when the answer
    // comes.
    const VXLeague joined{.id = league.id};
    isOfClans ? joined.JoinLeague(*Backend::PlayersClan()->ToBackend(), *m_backend.currentPlayerUser, tag)
              : joined.JoinLeague(*m_backend.currentPlayerUser, tag);
}

// Goes through the messages once for each of the three types, so that each event gets only leagues
// of its own type. A type without leagues for the player raises no event.
void LeagueRequests::ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag)
{
    const auto tell = [&](VXMsgType type, auto& event) {
        std::vector<VXLeague> told;
        for (const VXNotificationMessage& message : messages)
            if (const auto* league = std::any_cast<VXLeague>(&message.data); league && message.type == type)
                told.push_back(*league);
        if (const std::vector<League> taken = ReceiveLeagues(told); !taken.empty())
            event(LeagueSource::Current().leagues, taken, tag);
    };
    tell(VXMsgType::MSG_TYPE_LEAGUE_STARTED, OnLeaguesStartedEvent);
    tell(VXMsgType::MSG_TYPE_LEAGUE_COMPLETED, OnLeaguesCompletedEvent);
    tell(VXMsgType::MSG_TYPE_LEAGUE_UPCOMING, OnLeaguesUpcomingEvent);
}

// --- The league service

/// Returns the web address of one of the league service's pages. A remote variable tells where the service is.
static std::string ServiceAddress(const std::string& page)
{
    // The remote variable wins, and the address from the settings is used only if it is empty.
    // Nothing is put between base and page, so the base must bring its own separator. A base that
    // KeepsSecrets refuses gives an empty address, which HasLeagueService reports as no service.
    std::string base = PluginsManager::GetVariableValue("VX_LEAGUE_BASE_URL");
    if (base.empty()) base = ServiceSettings::Get().gamesApiUrl;
    return WebAddress::KeepsSecrets(base) ? base + page : "";
}

bool LeagueRequests::HasLeagueService() { return !ServiceAddress({}).empty(); }

/// Returns what the service needs to choose leagues: the player's scores, the leagues that the game knows already, and
/// its version.
static Json DescribePlayer(const QV_Player& player)
{
    const QV_Leagues& known = LeagueSource::Current().leagues;
    Json about = Json::Members{{"gameId", QV_ServerLayer::QV_GameID},
                               {"uniqueId", QV_ServerLayer::QV_DeviceID},
                               {"version", QV_ServerLayer::QV_Version},
                               {"appId", ServiceSettings::Get().backendAppId},
                               {"criteria", ToJson(*player.profileScores)}};
    // Each league stands in the object under its id, with the id as value, too: a known league A
    // gives {"A": "A"}. Without known leagues, the member is left out instead of being sent empty.
    Json existing = Json::Object();
    for (const std::string& league : known.existingLeagues) existing.Set(league, league);
    if (existing.Count() > 0) about.Set("existingLeagues", std::move(existing));
    if (const auto codes = known.GetLeagueHashCode(); !codes.empty()) about.Set("leagueHashCode", ToJson(codes));
    return about;
}

namespace {

/// An answer of the league service. If it is invalid, the request is repeated once.
struct ServiceAnswer
{
    std::function<void(const Json& reply)> take;
    Backend::Failure& failed;
    std::string page;
    ReplyTag tag;
    BusyCount::Entry busy = {};
};

/// Returns why the service has refused the request; absent if the reply isn't an error.
std::optional<VXException> ReasonIn(const Json& reply)
{
    const Json& error = reply["error"];
    if (reply["status"].Text() != "error") return std::nullopt;
    return VXException{error["code"].Int(), error["code_str"].Text(), error["message"].Text(), {}, {}};
}

// Returns whether the reply was taken; if not, Ask looks for a reason or tries again. The function
// in take can therefore run twice for one request, so it must throw before it leaves the busy
// count or raises an event, not after.
bool ReceiveAnswer(const Json& reply, ServiceAnswer& answer)
{
    if (reply["status"].Text() != "ok") return false;
    try {
        answer.take(reply);
    } catch (const Reply::Unreadable& problem) {
        Log::Error(std::string("the league service's answer can't be read: ") + problem.what());
        return false;
    }
    return true;
}

// Sends the request and waits without blocking. Both parameters are taken by value, because the
// coroutine goes on after its caller has returned; its copy of the pointer keeps the answer alive
// until then.
Routine Ask(WebRequest request, std::shared_ptr<ServiceAnswer> answer)
{
    std::optional<VXException> reason;
    std::string told;
    // A refusal with a reason ends the loop at once, as asking again would be pointless; only an
    // unusable reply is repeated. Example: two unreadable replies take tries from 2 to 1 to 0, and
    // the reason stays absent; an error in the first reply ends the loop after one transfer.
    for (int tries = 2; tries > 0 && !reason; --tries) {
        const std::shared_ptr<WebTransfer> transfer = request.Send();
        co_await transfer->Finished();
        told = transfer->Response().body;
        // Text that isn't JSON becomes an empty value. This has neither the status for success nor
        // the one for an error, so it counts as unusable and leads to the second try.
        const Json reply = Json::Parse(told).ValueOr(Json());
        if (ReceiveAnswer(reply, *answer)) co_return;
        reason = ReasonIn(reply);
    }
    answer->busy.Leave();
    // Only unusable replies are reported to the analytics, with the start of the last one. A
    // refusal by the service already has its reason and goes straight to the failure event.
    if (!reason) {
        constexpr size_t mostReported = 50;
        Reports::Record("OnLeagueServiceError", {{"page", answer->page},
                                                 {"answer", ::Text::Substring(told, 0, mostReported)},
                                                 {"tag", answer->tag.Words()}});
        reason = VXException{-20, "Server error", "E_SERVER_ERROR", {}, {}};
    }
    Backend::OnFaliure(*reason, answer->tag);
    answer->failed(reason->err_code, reason->err_str, answer->tag);
}

/// Adds the leagues that the service has chosen for the player.
std::vector<QV_Leagues::League> ReceiveEligibleLeagues(const std::vector<VXLeague>& told)
{
    // Only leagues from the service get this mark here; those that come through Listen or
    // ReceiveMessages pass ReceiveLeagues alone.
    std::vector<QV_Leagues::League> taken = ReceiveLeagues(told);
    for (const QV_Leagues::League& league : taken) league->bIsEligible = true;
    return taken;
}

// Posts the player's description to a page that returns a list of leagues. The method returns at
// once; one of the two events follows when Ask has finished. Both are kept by reference, so they
// must outlive the request.
void AskForList(const std::string& page, const Json& about, const ReplyTag& tag,
                const AnswerEvent<const QV_Leagues&, const std::vector<QV_Leagues::League>&>& told,
                Backend::Failure& failed)
{
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate) return;
    const auto answer = std::make_shared<ServiceAnswer>(ServiceAnswer{.failed = failed, .page = page, .tag = tag});
    // The function is stored inside the answer, so it holds a plain pointer to a part of it. A
    // shared pointer would make the answer own itself, and it would never be freed.
    answer->take = [&told, tag, busy = &answer->busy](const Json& reply) {
        // Reading comes first: if it throws, the busy count, the known leagues and the listeners
        // are still untouched, and the request can be repeated.
        const std::vector<QV_Leagues::League> taken = ReceiveEligibleLeagues(VXLeague::ReadAll(reply));
        // older servers don't tell which leagues take place
        if (reply["valid"].IsList())
            LeagueSource::Current().CancelMissingLeagues(reply["valid"], Backend::TimeInSeconds());
        busy->Leave();
        Backend::OnSuccess(tag);
        told(LeagueSource::Current().leagues, taken, tag);
    };
    WebRequest request = WebRequest::Post(ServiceAddress(page), about.Write(), "application/json");
    // The address was checked by ServiceAddress; a redirect could carry the player's data to one
    // that wasn't.
    request.followsRedirects = false;
    Backend::Instance()->StartRoutine(Ask(std::move(request), answer));
}

}

void LeagueRequests::GetRunningLeagues_QV(Tag tag)
{
    // Raises the same events as GetRunningLeagues, so listeners needn't know which source was
    // asked.
    if (QV_ServerLayer::IsLeagueEnabled && m_backend.HasPlayer())
        AskForList("fetchRunningLeague", DescribePlayer(*m_backend.player), tag, OnGetRunningLeaguesSuccessEvent,
                   OnGetRunningLeaguesFailureEvent);
}

void LeagueRequests::GetUpcomingLeagues_QV(int count, Tag tag)
{
    // A count of 0 asks for nothing, so no request is made and no event follows.
    if (!QV_ServerLayer::IsLeagueEnabled || !m_backend.HasPlayer() || count == 0) return;
    Json about = DescribePlayer(*m_backend.player);
    about.Set("count", count);
    AskForList("fetchUpcomingLeague", about, tag, OnGetFutureLeaguesSuccessEvent, OnGetFutureLeaguesFailureEvent);
}

void LeagueRequests::GetCompletedLeagues_QV(int count, int64_t expired_duration_sec, Tag tag)
{
    if (!QV_ServerLayer::IsLeagueEnabled || !m_backend.HasPlayer() || count == 0) return;
    Json about = DescribePlayer(*m_backend.player);
    about.Set("count", count);
    // Passed on unchanged; the service applies it, and the game doesn't filter the reply by it.
    about.Set("expiredDurationSec", expired_duration_sec);
    AskForList("fetchExpiredLeague", about, tag, OnGetCompletedLeaguesSuccessEvent, OnGetCompletedLeaguesFailureEvent);
}

void LeagueRequests::GetLeagueInfo_QV(Text league_id, Tag tag)
{
    const BusyCount::Gate gate = Backend::InitialCheck(tag);
    if (!gate) return;
    // The id is checked before it becomes part of an address. Unlike the list requests, which
    // return silently, a wrong id raises the failure event, so the caller gets an answer.
    if (!QV_Leagues::IsId(league_id))
        return OnGetLeagueInfoFailureEvent(-60001, "League with id " + league_id + " not found", tag);
    // The page is named without category and id, so that reports about different leagues carry the
    // same name. An empty tag is replaced by one named after the league, which lets listeners tell
    // the answers apart.
    const auto answer = std::make_shared<ServiceAnswer>(ServiceAnswer{.failed = OnGetLeagueInfoFailureEvent,
                                                                      .page = "getLeagueInfo",
                                                                      .tag = tag.empty() ? tag.Named(league_id) : tag});
    // A plain pointer, for the same reason as in AskForList: the answer owns this function.
    answer->take = [answer = answer.get()](const Json& reply) {
        const std::optional<VXLeague> told = VXLeague::Read(reply["league"]);
        const std::vector<League> taken = told ? ReceiveEligibleLeagues({*told}) : std::vector<League>();
        // Throwing makes Ask treat the reply as unusable. So a league that isn't for the player is
        // asked for twice, and then the failure event comes with code -20.
        if (taken.empty()) throw Reply::Unreadable("the league isn't for this player");
        answer->busy.Leave();
        Backend::OnSuccess(answer->tag);
        OnGetLeagueInfoSuccessEvent(taken.front(), answer->tag);
    };
    // The start of the id chooses the category, and capitals matter: QV7 leads to
    // getLeagueInfo/inhouse/QV7, but qv7 to getLeagueInfo/vx/qv7. The id is encoded, so that
    // special characters in it can't change the path.
    const char* category = league_id.starts_with("QV") ? "inhouse" : "vx";
    const std::string page = ::Text::Format("getLeagueInfo/{0}/{1}", category, Encoding::ToUrl(league_id));
    const std::string address = WebAddress::WithQuery(
        ServiceAddress(page), {{"gameId", QV_ServerLayer::QV_GameID}, {"appId", ServiceSettings::Get().backendAppId}});
    WebRequest request = WebRequest::Get(address);
    request.followsRedirects = false;
    m_backend.StartRoutine(Ask(std::move(request), answer));
}
