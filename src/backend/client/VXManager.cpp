#include "backend/client/VXManager.h"

#include "backend/client/ChatConnectionInfo.h"
#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXException.h"
#include "backend/client/VXSession.h"
#include "backend/client/VXTimer.h"
#include "backend/client/VXUser.h"
#include "engine/base/Fields.h"
#include "engine/net/WebAddress.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

using Vantorix::Events::Invites;
using Vantorix::Events::Notifications;

void VXManager::Describe(Fields& f)
{
    SKIPPED(f, app_id, secret_key, runtimePlatform, notification_poll_interval, notification_msg_limit, env);
    SKIPPED(f, connectionSettings.retryCount, connectionSettings.connectTimeout, m_poll, m_unclear);
    SKIPPED(f, clanActivityPollConfig);
}

void VXManager::OnCreated()
{
    if (_instance) return Destroy();
    _instance = this;
    Scenes::KeepAcrossLoads(Object());
}

void VXManager::OnStarted()
{
    if (app_id.empty()) Log::Error("VXManager: app id not set");
    if (secret_key.empty()) Log::Error("VXManager: secret key not set");
}

void VXManager::WhenAnswered(const std::string& path, std::function<void()> findOut)
{
    m_unclear[path] = std::move(findOut);
    Vantorix::Timer::GetCurrentTime({});
}

void VXManager::OnAnswered()
{
    for (const auto& [path, findOut] : std::exchange(m_unclear, {})) findOut();
}

void VXManager::SetBaseUrl(ENVIRONMENT environment, const std::string& url)
{
    if (url.empty()) return;
    if (!WebAddress::KeepsSecrets(url))
        return Log::Error("a server's address must begin with https, but for one on this machine: " + url);
    BASE_URL[static_cast<size_t>(environment)] = url;
}

const char* VXManager::platformToString(VXRuntimePlatform platform)
{
    switch (platform) {
    case VXRuntimePlatform::GOOGLE_ANDROID:
        return "android";
    case VXRuntimePlatform::AMAZON_ANDROID:
        return "amazon";
    case VXRuntimePlatform::IOS:
        return "ios";
    case VXRuntimePlatform::WIN_PHONE_8_0:
        return "winphone80";
    case VXRuntimePlatform::WIN_PHONE_8_1:
    case VXRuntimePlatform::WIN_STORE_APPS_8_1:
        return "winphone81";
    }
    return "unknown";
}

void VXManager::RegisterDeviceForPushNotifications(const VXUser& user, const std::string& device_token,
                                                   const ReplyTag& tag)
{
    Request(Notifications::registerDevice, user.Path(), tag)
        .Add("os", platformToString(instance()->runtimePlatform))
        .Add("device_id", device_token)
        .Execute();
}

void VXManager::UnregisterDeviceFromPushNotifications(const VXUser& user, const ReplyTag& tag)
{
    Request(Notifications::unregisterDevice, user.Path(), tag)
        .Add("os", platformToString(instance()->runtimePlatform))
        .Execute();
}

void VXManager::PostNotification(const VXUser& receiver, const Post& post, const ReplyTag& tag)
{
    Request request(Notifications::post, receiver.Path(), tag);
    if (User) request.Add(*User, "sender:"); // the user who sends the message
    request.AddIfAny("badge", post.badge).AddIfAny("sound", post.sound);
    request.Add("msg", post.msg)
        .Add("push", post.push)
        .AddIfSet("push_only", post.push_only && post.push != -1)
        .Add(post.custom_data, "custom:")
        .Execute();
}

/// Whether the caller has given all values that the request needs. If not, the request isn't sent, and fails with a
/// description for the developer.
static bool IsComplete(const Vantorix::OperationInfo& operation, const ReplyTag& tag,
                       std::initializer_list<std::pair<bool, const char*>> missing)
{
    const auto problem = std::ranges::find(missing, true, &std::pair<bool, const char*>::first);
    if (problem == missing.end()) return true;
    operation.failed({-10, problem->second, "E_INVALID_ARGUMENT", {}, operation.path}, tag);
    return false;
}

void VXManager::InviteUsers(const VXUser& inviter, const std::vector<OrderedMap<std::string, std::string>>& invitees,
                            const ReplyTag& tag)
{
    if (!IsComplete(Invites::send, tag,
                    {{inviter.mode.empty(), "inviter mode cannot be empty"},
                     {inviter.id.empty(), "inviter id cannot be empty"},
                     {invitees.empty(), "invitees list cannot be empty"}}))
        return;
    Json to = Json::List();
    for (const auto& invitee : invitees) to.Add(ToJson(invitee));
    Request(Invites::send, inviter.Path(), tag).Add("to", to).Execute([](const Json& reply) {
        return std::tuple(reply["new_invites"], reply["already_invited"], reply["existing_users"]);
    });
}

void VXManager::TrackInvite(const std::shared_ptr<VXUser>& user, const std::string& tracking_code, const ReplyTag& tag)
{
    if (!IsComplete(Invites::track, tag,
                    {{user->mode.empty(), "user mode cannot be empty"},
                     {user->id.empty(), "user id cannot be empty"},
                     {tracking_code.empty(), "invite tracking code cannot be empty"}}))
        return;
    Request(Invites::track, {tracking_code}, tag).Add(*user).Execute([user, tracking_code](const Json&) {
        return std::tuple(user, tracking_code);
    });
}

static ChatConnectionInfo ReadChat(const Json& connect)
{
    const Json& auth = connect["auth"];
    ChatConnectionInfo info{.server_addr = connect["server"].Text(), .nick = auth["nick"].Text()};
    if (!auth.IsNull()) {
        info.username = Reply::Need(auth, "username").Text();
        info.password = Reply::Need(auth, "password").Text();
    }
    for (const Json& channel : connect["channels"].AllItems()) info.channels.push_back(channel.Text());
    return info;
}

void VXManager::JoinChat(const VXUser& user, const std::vector<std::string>& channels, const ReplyTag& tag)
{
    Request request(Vantorix::Events::Chat::join, user.Path(), tag);
    for (const std::string& channel : channels) request.AddIfAny("sess_id", channel);
    request.Execute([](const Json& reply) { return ReadChat(reply["connect"]); });
}

static void AskForNotifications(const ReplyTag& tag);

/// Tells the server some seconds later that the notifications have arrived. By then, their effects are saved. If the
/// game ends earlier, the server sends them again.
static Routine ConfirmNotifications()
{
    constexpr float untilSaved = 5.0f;
    co_await Seconds(untilSaved);
    AskForNotifications({});
}

/// Fetches new notifications. The server repeats them until it knows how many this game has received.
static void AskForNotifications(const ReplyTag& tag)
{
    if (!VXManager::User) return;
    // the user, and how many notifications this game has received for them
    static std::pair<std::string, int64_t>& heard = *new std::pair<std::string, int64_t>;
    if (heard.first != VXManager::User->vx_id) heard = {VXManager::User->vx_id, 0};
    Request(Notifications::poll, VXManager::User->Path(), tag)
        .Add("limit", VXManager::instance()->notification_msg_limit)
        .Add("heard", heard.second)
        .Execute([user = VXManager::User, before = heard](const Json& reply) {
            const Json& notifications = Reply::Need(reply, "notifications");
            // false if another request has brought the same notifications in the meantime
            const bool isNews = heard == before;
            if (!isNews || Reply::Need(notifications, "count").Int() < 1) return std::vector<VXNotificationMessage>();
            heard.second = notifications["heard"].Int64();
            auto messages = Reply::ListOf(Reply::NeedList(notifications, "msgs"), [&](const Json& message) {
                return VXNotificationMessage::Read(message, user);
            });
            std::ranges::for_each(messages, VXSession::ApplyNotification);
            VXManager::instance()->StartRoutine(ConfirmNotifications());
            return messages;
        });
}

void VXManager::StartNotificationLoop(bool onetime, const ReplyTag& tag)
{
    if (!instance()) return;
    if (onetime) return AskForNotifications(tag);
    StopNotificationLoop();
    instance()->m_poll = instance()->StartRoutine(instance()->PollNotifications(tag));
}

void VXManager::StopNotificationLoop()
{
    if (VXManager* client = instance()) client->m_poll.Stop();
}

Routine VXManager::PollNotifications(ReplyTag tag)
{
    for (;;) {
        AskForNotifications(tag);
        co_await Seconds(static_cast<float>(notification_poll_interval));
    }
}
