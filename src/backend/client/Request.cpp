#include "backend/client/Request.h"

#include "backend/client/Reply.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Time.h"
#include "services/logging/WireLog.h"
#include "services/platform/ServerKeys.h"
#include "services/utilities/NetworkUtil.h"

#include <map>

using namespace Vantorix;
using Client = ::VXManager;

/// What a request needs until it has ended. When this is destroyed, the game no longer waits for the request.
struct BaseRequest::Journey
{
    BaseRequest request;
    Answer answer;
    BusyCount::Entry busy;
    double begun = Time::RealSinceStart();
    bool isSecondTime = false; // true if the request was repeated because its first answer couldn't be read
    bool mayBeDone = false;    // true if the server may have carried out the request although no answer came

    WebRequest ComposeRequest() const;
    /// Reads the reply and raises the request's event. Returns false if the reply can't be read and the request must be
    /// sent once more.
    bool ReceiveReply(const Result<Json>& reply, bool mayAskAgain);
    void Refuse(const Json& reply);
    void GiveUp(const WebResponse& last);
};

BaseRequest::BaseRequest(const OperationInfo& operation, const std::vector<std::string>& path, ReplyTag tag)
    : m_operation(&operation), TAG(std::move(tag))
{
    // Values are encoded, so that a slash in a name, for example, doesn't change the rest of the path.
    std::vector<Text::Argument> parts;
    for (const std::string& part : path) parts.emplace_back(Encoding::ToUrl(part));
    m_path = Text::FormatWhatFits(operation.path, parts);
    if (const Client* client = Client::instance()) AddField("secret_key", client->secret_key);
}

void BaseRequest::AddField(std::string_view name, std::string value)
{
    m_fields.push_back({.name = std::string(name), .value = std::move(value)});
}

void BaseRequest::AddUser(const VXUser& user, const std::string& prefix)
{
    AddField(prefix + "mode", user.mode);
    AddField(prefix + "id", user.id);
}

bool BaseRequest::IsCompared(std::string_view value)
{
    return value.starts_with("~=") || (!value.empty() && Text::Contains("<>=", value.substr(0, 1)));
}

std::string BaseRequest::TextOf(double value) { return Text::Exact(value); }
std::string BaseRequest::Written(const Json& value) { return Reply::InAscii(value.Write()); }

/// Sends the request. If the device knows that there is no network, this is reported at once. Servers on the same
/// device need no network.
void BaseRequest::Send(Answer answer)
{
    Client* client = Client::instance();
    if (!client) return Log::Warning(std::string("no server is set that could be asked for ") + m_path);
    if (retry_count < 1) retry_count = std::max(client->connectionSettings.retryCount, 1);
    if (connect_timeout < 1) connect_timeout = client->connectionSettings.connectTimeout;
    auto journey = std::make_shared<Journey>(Journey{std::move(*this), std::move(answer), {}});
    if (!NetworkUtil::CanReach(client->BaseURL()))
        Events::VXManager::OnNetworkError(
            {-10, "No network connection available.", "E_NO_NETWORK", {}, journey->request.m_path},
            journey->request.TAG);
    client->StartRoutine(PerformRequest(std::move(journey)));
}

WebRequest BaseRequest::Journey::ComposeRequest() const
{
    const Client& client = *Client::instance();
    std::string url = Text::Format("{0}/{1}/{2}", client.BaseURL(), client.app_id, request.m_path);
    const bool isGet = request.m_operation->type == HTTP_GET;
    if (isGet) {
        char before = '?';
        for (const WebField& field : request.m_fields) {
            url += std::exchange(before, '&') + Encoding::ToUrl(field.name) + '=' + Encoding::ToUrl(field.value);
        }
    }
    WebRequest web = isGet ? WebRequest::Get(std::move(url)) : WebRequest::PostForm(std::move(url), request.m_fields);
    web.headers.Add("Accept", "application/json");
    ServerKeys::AddTo(web.headers);
    web.timeoutSeconds = static_cast<float>(request.connect_timeout);
    // redirects aren't followed, since the secrets of the app and the device must not reach other servers
    web.followsRedirects = false;
    return web;
}

void BaseRequest::NumberUpdate(const OrderedMap<std::string, std::string>& scores, const std::string& league_id)
{
    static auto& tellings = *new std::map<std::string, int>;
    std::string what = m_path + ' ' + league_id;
    for (const auto& [name, value] : scores) what += ' ' + name;
    m_tellings = &tellings[what];
    m_telling = ++tellings[what];
}

bool BaseRequest::MayTryAgain(const WebResponse& response) const
{
    if (IsOutdated()) return false;
    if (MayBookTwice()) return response.failure == WebFailure::NoConnection;
    // If the server has answered with an error, scores aren't sent again at once: it may be overloaded, and the game
    // sends them later anyway.
    if (m_tellings && !response.IsLost()) return false;
    return !Client::use_http || (response.IsLost() && response.failure != WebFailure::Broken);
}

Routine BaseRequest::PerformRequest(std::shared_ptr<Journey> journey)
{
    const BaseRequest& request = journey->request;
    std::shared_ptr<WebTransfer> transfer;
    bool isAnswered = false;
    // how many seconds the request waits in total if the server keeps asking for pauses
    constexpr float longestRest = 60.0f;
    float rested = 0.0f;
    for (int tries = request.retry_count + (Client::use_http ? 1 : 0); tries > 0 && !isAnswered; --tries) {
        transfer = journey->ComposeRequest().Send();
        co_await transfer->Finished();
        const WebResponse& response = transfer->Response();
        // the server hasn't done anything yet: it asks the game to repeat the request after a pause
        if (const float rest = response.SecondsToRest(); rest > 0.0f) {
            rested += rest;
            if (rested > longestRest || request.IsOutdated()) break;
            co_await RealSeconds(rest);
            ++tries;
            continue;
        }
        isAnswered = response.IsSuccess() || (Client::use_http && response.failure == WebFailure::Refused);
        journey->mayBeDone |= response.failure != WebFailure::NoConnection;
        if (!isAnswered && !request.MayTryAgain(response)) break;
    }
    const WebResponse& response = transfer->Response();
    WireLog::Write(request.TAG, request.m_path, request.m_fields, response, Time::RealSinceStart() - journey->begun);
    if (!isAnswered) {
        journey->GiveUp(response);
        co_return;
    }
    Client::instance()->OnAnswered();
    // Unpacks the reply in the background, since a save or a thousand rows would take longer than a frame.
    ThreadPool::Run(
        Ref<Component>(Client::instance()), [transfer] { return Json::Parse(transfer->Response().body); },
        [journey, isWhole = response.IsSuccess()](const Result<Json>& reply) {
            const bool isFirst = !std::exchange(journey->isSecondTime, true),
                       mayComeAgain = !journey->request.MayBookTwice() && !journey->request.IsOutdated();
            if (!journey->ReceiveReply(reply, isFirst && isWhole && mayComeAgain))
                Client::instance()->StartRoutine(PerformRequest(journey));
        });
}

bool BaseRequest::Journey::ReceiveReply(const Result<Json>& reply, bool mayAskAgain)
{
    try {
        if (!reply || !reply->IsObject()) throw Reply::Unreadable("it is no JSON object");
        if (Text::EqualsIgnoringCase(Reply::Need(*reply, "status").Text(), "ok"))
            answer(*reply, busy);
        else
            Refuse(*reply);
    } catch (const Reply::Unreadable& problem) {
        Log::Error(Text::Format("the reply to {0} can't be read: {1}", request.m_path, problem.what()));
        if (mayAskAgain) return false;
        busy.Leave();
        constexpr const char *name = "E_SERVER_ERROR", *words = "Invalid JSON in output";
        Events::VXManager::OnServerError({-20, words, name, {}, request.m_path}, request.TAG);
        request.m_operation->failed({-20, name, words, {}, request.m_path}, request.TAG);
    }
    return true;
}

void BaseRequest::Journey::Refuse(const Json& reply)
{
    const Json& told = Reply::Need(reply, "error");
    const VXException error{told["code"].Int(), told["code_str"].Text(), told["message"].Text(), told["extra_data"],
                            request.m_path};
    busy.Leave();
    if (Text::EqualsIgnoringCase(reply["status"].Text(), "maintenance"))
        Events::VXManager::OnServerMaintenanceError(error, request.TAG);
    else if (error.err_str == "E_PROFILE_LOCKED")
        Events::VXManager::OnProfileLockedError(error, request.TAG);
    request.m_operation->failed(error, request.TAG);
}

void BaseRequest::Journey::GiveUp(const WebResponse& last)
{
    if (mayBeDone && request.m_findInstead) return request.m_findInstead();
    if (mayBeDone && request.m_findOut) Client::instance()->WhenAnswered(request.m_path, request.m_findOut);
    Json extra = Json::Object();
    extra.Set("STATUS", last.status > 0 ? last.message : "TIME OUT");
    extra.Set("DATE", last.status > 0 ? last.headers.Get("Date") : std::to_string(Client::TimeInSeconds));
    busy.Leave();
    Events::VXManager::OnServerError(
        {-20, "Server error: " + last.message, "E_SERVER_ERROR", std::move(extra), request.m_path}, request.TAG);
}

std::string VXException::ToString() const
{
    return Text::Format("VXException(code: {0}, err_str: {1}, err_msg: {2})", err_code, err_str, err_msg);
}
