// The backend's client: it has the server's address, the game's identity, and the logged-in user. It doesn't exist if
// the game has no server. Its requests concern the whole app; requests about one user are in VXUser.
#pragma once

#include "backend/client/ReplyTag.h"
#include "backend/client/VXNotificationMessage.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;

class VXManager : public Component
{
public:
    NAMED_MEMBER_ENUM(ENVIRONMENT, SANDBOX, PRODUCTION)
    NAMED_MEMBER_ENUM(VXRuntimePlatform, GOOGLE_ANDROID, AMAZON_ANDROID, IOS, WIN_PHONE_8_0, WIN_PHONE_8_1,
                      WIN_STORE_APPS_8_1)
    struct TCPSettings
    {
        int retryCount = 3;
        int connectTimeout = 13; // seconds after which an attempt to connect fails
    };

    std::string app_id, secret_key;
    VXRuntimePlatform runtimePlatform = VXRuntimePlatform::GOOGLE_ANDROID;
    int notification_poll_interval = 30; // seconds between two requests for notifications
    int notification_msg_limit = 100;
    struct ClanActivityPollConfig
    {
        int pollInterval = 30; // seconds between two requests for the clan's activities
        int pollSize = 100;
    } clanActivityPollConfig;
    ENVIRONMENT env = ENVIRONMENT::SANDBOX;
    TCPSettings connectionSettings;

    static VXManager* instance() { return _instance.Get(); }
    static inline auto& User = *new std::shared_ptr<VXUser>; // the logged-in user; null before the first login
    // true: a request is only sent again if no answer came; false: after any failure
    static inline bool use_http = false;
    // the server's time in seconds since 1970; 0 until the server has told it
    static inline int64_t TimeInSeconds = 0;
    static constexpr const char* DEFAULT_DATE_FORMAT = "yyyy-MM-dd HH:mm:ss zzz";

    const std::string& BaseURL() const { return BASE_URL[static_cast<size_t>(env)]; }
    /// Sets the server's address; an empty one changes nothing. It must begin with https, except for servers on this
    /// device.
    static void SetBaseUrl(ENVIRONMENT environment, const std::string& url);
    static const char* platformToString(VXRuntimePlatform platform);

    static void RegisterDeviceForPushNotifications(const VXUser& user, const std::string& device_token,
                                                   const ReplyTag& tag);
    static void UnregisterDeviceFromPushNotifications(const VXUser& user, const ReplyTag& tag);
    struct Post
    {
        std::string msg;
        OrderedMap<std::string, std::string> custom_data = {};
        int push = -1; // a number that tells how the message reaches the user's phone; -1: it isn't sent there
        bool push_only = false;
        std::string badge = {}, sound = {}; // `badge`: the number on the game's icon. `sound`: what the phone plays.
    };
    static void PostNotification(const VXUser& receiver, const Post& post, const ReplyTag& tag);
    // At rest: invitations to people who don't have the game yet.
    /// Invites users. Each is given by a "mode", which is the service that knows the user, and by an id there. The
    /// answer tells which of them have the game already.
    static void InviteUsers(const VXUser& inviter, const std::vector<OrderedMap<std::string, std::string>>& invitees,
                            const ReplyTag& tag);
    /// Reports that the player has come because of the invitation with this code.
    static void TrackInvite(const std::shared_ptr<VXUser>& user, const std::string& tracking_code, const ReplyTag& tag);
    /// Fetches what the user needs to join the chat: its address, the user's name there, and the channels, which are
    /// the user's own and those of the given ones that the user may join.
    static void JoinChat(const VXUser& user, const std::vector<std::string>& channels, const ReplyTag& tag);
    /// Fetches the logged-in user's notifications: once if `onetime` is set, otherwise again and again from now on. A
    /// new call without `onetime` replaces the earlier one; a call with it doesn't.
    static void StartNotificationLoop(bool onetime, const ReplyTag& tag);
    static void StopNotificationLoop();

    // --- The player's saved state

    using States = OrderedMap<std::string, std::string>;
    using Keys = std::optional<std::vector<std::string>>;
    static void ListAppStateKeys(const std::shared_ptr<VXUser>& user, const std::string& version, const ReplyTag& tag);
    /// Fetches the user's stored texts with these keys; without keys, all.
    static void FetchAppState(const std::shared_ptr<VXUser>& user, const std::string& version, const Keys& keys,
                              const ReplyTag& tag);
    struct SeenEntry
    {
        // A stored text as the game has last read it. `key`: the text's key. `stamp`: the time at which it was written,
        // and behind it the text itself, in one string.
        std::string key, stamp;
    };
    /// Stores a user's texts. If `seen` is given, the server first checks the text with that key: if somebody has
    /// changed it since the game read it, nothing is stored.
    static void UpdateAppState(const std::shared_ptr<VXUser>& user, const States& states, const std::string& version,
                               const ReplyTag& tag, const SeenEntry& seen = {});
    /// Returns the fields of a request that stores these texts.
    static States FieldsOf(const States& states, const std::string& version);

    // --- Requests without an answer, which may have been carried out

    /// Calls `findOut` as soon as the servers answer any request again. Only the last function for each path is called.
    void WhenAnswered(const std::string& path, std::function<void()> findOut);
    void OnAnswered();

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnStarted() override;

private:
    Routine PollNotifications(ReplyTag tag);

    static inline auto& _instance = *new Ref<VXManager>;
    static inline auto& BASE_URL = *new std::array<std::string, 2>;
    RoutineHandle m_poll;
    std::map<std::string, std::function<void()>> m_unclear;
};
