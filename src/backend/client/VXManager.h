// The backend's client: where it is, as which app the game speaks, and who is logged in. There is none while the game
// has no server. Its operations ask what concerns the whole app; what concerns one player stands in VXUser.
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
        int connectTimeout = 13; // seconds
    };

    std::string app_id, secret_key;
    VXRuntimePlatform runtimePlatform = VXRuntimePlatform::GOOGLE_ANDROID;
    int notification_poll_interval = 30; // seconds
    int notification_msg_limit = 100;
    struct ClanActivityPollConfig
    {
        int pollInterval = 30; // seconds
        int pollSize = 100;
    } clanActivityPollConfig;
    ENVIRONMENT env = ENVIRONMENT::SANDBOX;
    TCPSettings connectionSettings;

    static VXManager* instance() { return _instance.Get(); }
    static inline auto& User = *new std::shared_ptr<VXUser>; // who is logged in; null before the first login
    static inline bool use_http = false;                     // only what nobody answers is tried again
    static inline int64_t TimeInSeconds = 0;                 // the server's, since 1970; 0 until it is known
    static constexpr const char* DEFAULT_DATE_FORMAT = "yyyy-MM-dd HH:mm:ss zzz";

    const std::string& BaseURL() const { return BASE_URL[static_cast<size_t>(env)]; }
    /// An empty one changes nothing. Others must be https, but for servers on this machine.
    static void SetBaseUrl(ENVIRONMENT environment, const std::string& url);
    static const char* platformToString(VXRuntimePlatform platform);

    static void RegisterDeviceForPushNotifications(const VXUser& user, const std::string& device_token,
                                                   const ReplyTag& tag);
    static void UnregisterDeviceFromPushNotifications(const VXUser& user, const ReplyTag& tag);
    struct Post
    {
        std::string msg;
        OrderedMap<std::string, std::string> custom_data = {};
        int push = -1; // how it reaches his phone; -1: it only waits for him
        bool push_only = false;
        std::string badge = {}, sound = {}; // what his phone shows and plays
    };
    static void PostNotification(const VXUser& receiver, const Post& post, const ReplyTag& tag);
    /// By their modes and ids. The answer sorts them: some may play already.
    static void InviteUsers(const VXUser& inviter, const std::vector<OrderedMap<std::string, std::string>>& invitees,
                            const ReplyTag& tag);
    /// The player has come by that invitation.
    static void TrackInvite(const std::shared_ptr<VXUser>& user, const std::string& tracking_code, const ReplyTag& tag);
    /// Where the chat is, as whom he comes there, and into which channels, beside those that he asks for.
    static void JoinChat(const VXUser& user, const std::vector<std::string>& channels, const ReplyTag& tag);
    /// Asks for the logged-in player's messages, again and again unless it is to be once. A new start takes the place
    /// of the old one.
    static void StartNotificationLoop(bool onetime, const ReplyTag& tag);
    static void StopNotificationLoop();

    // --- The player's saved state

    using States = OrderedMap<std::string, std::string>;
    using Keys = std::optional<std::vector<std::string>>;
    static void ListAppStateKeys(const std::shared_ptr<VXUser>& user, const std::string& version, const ReplyTag& tag);
    /// Without keys, all of them.
    static void FetchAppState(const std::shared_ptr<VXUser>& user, const std::string& version, const Keys& keys,
                              const ReplyTag& tag);
    struct SeenEntry
    {
        std::string key, stamp; // when it was written, and its value
    };
    /// Where an entry is named, all of it is refused if somebody has changed that one since.
    static void UpdateAppState(const std::shared_ptr<VXUser>& user, const States& states, const std::string& version,
                               const ReplyTag& tag, const SeenEntry& seen = {});
    /// The fields by which a request brings them.
    static States FormOf(const States& states, const std::string& version);

    // --- What may have been done though no answer came

    /// Called as soon as the servers answer anything, such as what time it is. For each path once.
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
