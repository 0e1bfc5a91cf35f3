/*
 * Fetches a player's messages from the server and keeps the last good answer, in memory and
 * encrypted on the device. RefreshServerInboxData first ties that answer to the player, then sends
 * the version it has. Receive decrypts the reply, cleans and sorts the messages, and replaces the
 * answer with them. GetServerRewards and ExpiredServerRewards only read it. All of them share this
 * one object without a lock, which is why they are bound to one thread.
 */
#include "services/liveops/Inbox.h"

#include "engine/data/EachLanguage.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebAddress.h"
#include "engine/net/WebRequest.h"
#include "engine/ui/text/Markup.h"
#include "services/liveops/QVTimer.h"
#include "services/logging/Debug.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineManager.h"
#include "services/platform/ServerKeys.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>

namespace {

using Inbox::Reward;

struct ServerRequestData
{
    std::string deviceId, player, gameId, version, language, rewardVersion;
    void Describe(Fields& f)
    {
        f("deviceId", deviceId).Key("unique_id");
        f("player", player);
        f("gameId", gameId).Key("game_id");
        f("version", version);
        f("language", language).Key("lan");
        f("rewardVersion", rewardVersion);
    }
};

struct ServerResponseData
{
    std::string status, sortByKey, rewardVersion;
    std::string player; // the player for whom the messages were requested
    int64_t serverTime = 0;
    std::vector<Reward> rewardsList;

    bool IsSuccess() const { return Text::EqualsIgnoringCase(status, "ok"); }
    void Describe(Fields& f)
    {
        f("status", status);
        f("sortByKey", sortByKey).Key("sortBy");
        // The player is stored with the messages, so that after a restart they are still returned
        // to nobody else.
        MEMBERS(f, rewardVersion, player, serverTime);
        f("rewardsList", rewardsList).Key("rewardResponseList").EachForItself();
    }
};

std::string FilePathServerResponse()
{
    return QVEngineManager::GetQVPluginsDataFolderPath() + "/InboxSystem/ServerInboxResponse.qv";
}

// Reads both the server's reply and the kept file, so Receive has to encrypt what it stores in a
// way that this can undo.
Result<ServerResponseData> Decrypt(const std::string& text)
{
    std::optional<std::string> json = CryptoUtil::DecryptData(text);
    if (!json || json->empty()) return Failure{"it can't be decrypted"};
    Debug::SaveServerResponse("Inbox_ServerResponse", *json);
    return ParseRecord<ServerResponseData>(*json);
}

ServerResponseData& LastGoodResponse()
{
    // Read from the device at the first call; a missing or unreadable file gives an empty answer.
    // The object is never destroyed, so references to it stay valid.
    static auto& last =
        *new ServerResponseData(KeptFiles::Read(FilePathServerResponse(), Decrypt).value_or(ServerResponseData()));
    return last;
}

/// Removes everything but plain text and pictures with secure addresses from a message, since it comes from outside.
void MakeSafe(Reward& reward)
{
    for (std::string* text : {&reward.rewardName, &reward.description, &reward.npc_name})
        *text = Markup::Strip(Text::Replace(*text, "[br]", "\n"));
    for (std::string* url : {&reward.rwdUrl, &reward.npc_icon_url}) *url = ServiceSettings::PictureUrl(*url);
    // A local message with an expiry below 0 never expires, and Translate would put words over the
    // cleaned title and description. Neither is left to the server.
    reward.isLocal = false;
    reward.words.clear();
}

void Sort(std::vector<Reward>& rewards, const std::string& key)
{
    // The order is ascending, so priority 1 comes before 2. Equal values keep the server's order,
    // and with an unknown key the whole list does.
    if (Text::EqualsIgnoringCase(key, "create_ts")) std::ranges::stable_sort(rewards, {}, &Reward::createdTimeStamp);
    if (Text::EqualsIgnoringCase(key, "expire_ts")) std::ranges::stable_sort(rewards, {}, &Reward::expiredTimeStamp);
    if (Text::EqualsIgnoringCase(key, "priority")) std::ranges::stable_sort(rewards, {}, &Reward::priority);
}

void Receive(const std::string& text, const std::string& player)
{
    Result<ServerResponseData> response = Decrypt(text);
    if (!response) return Debug::LogException("The server's inbox can't be read: " + response.Error());
    // Done before the checks below, so that an unchanged answer also passes on its time.
    QVTimer::Take(response->serverTime);
    ServerResponseData& last = LastGoodResponse();
    // An empty list with a new version is a change: it clears the stored messages.
    bool isSameAsBefore = response->rewardsList.empty() && response->rewardVersion == last.rewardVersion;
    // nothing to do after a failure, for the same answer as before, or for a player who has logged out since
    if (!response->IsSuccess() || isSameAsBefore || player != last.player) return;
    // limit for the number of messages, since the player's screen shows all of them
    constexpr size_t most = 300;
    // Of 350 messages, the first 50 are erased. This has to precede Sort, which would put others
    // at the front.
    std::vector<Reward>& all = response->rewardsList;
    // keeps the last messages of the answer: they are the newest, and include those for this player only
    if (all.size() > most) all.erase(all.begin(), all.end() - most);
    response->player = player;
    std::ranges::for_each(response->rewardsList, MakeSafe);
    Sort(response->rewardsList, response->sortByKey);
    // If the encryption below fails, memory has the new answer and the file still the older one.
    last = std::move(*response);
    if (auto kept = CryptoUtil::EncryptData(ToJson(last).Write()))
        KeptFiles::Write(FilePathServerResponse(), std::move(*kept));
}

}

/// Lists the message's members. At rest: npc_name and npc_icon_url, the sender's name and picture, until others than
/// the game's makers send messages.
void Inbox::Reward::Describe(Fields& f)
{
    f("rewardId", rewardId).Key("rwd_id");
    f("rewardName", rewardName).Key("rwd_name");
    f("description", description);
    f("rewardData", rewardData).Key("rwd_data");
    f("rwdUrl", rwdUrl).Key("rwd_img_url");
    f("npc_name", npc_name).Key("npc");
    f("npc_icon_url", npc_icon_url);
    f("createdTimeStamp", createdTimeStamp).Key("create_ts");
    f("expiredTimeStamp", expiredTimeStamp).Key("expire_ts");
    MEMBERS(f, priority, isLocal, uniqueIdForDev, words);
}
void Inbox::Words::Describe(Fields& f) { MEMBERS(f, title, text); }

void Inbox::Reward::SetTexts(const std::function<Words()>& write)
{
    Texts::InEachLanguage([&] { words[Texts::Language()] = write(); });
    Translate();
}

void Inbox::Reward::Translate()
{
    const auto own = words.find(Texts::Language());
    // Without an entry for this language, title and description stay as they are. That holds for
    // the server's messages, whose words MakeSafe clears.
    if (own == words.end()) return;
    rewardName = own->second.title;
    description = own->second.text;
}

bool Inbox::Reward::IsExpired() const
{
    // With -1, a local message never expires, but one from the server has expired at once. In the
    // very millisecond of its expiry, a message still counts as valid.
    return !(isLocal && expiredTimeStamp < 0) && expiredTimeStamp < QVTimer::CurrentMilliSeconds();
}

void Inbox::RefreshServerInboxData(std::function<void()> callback, const std::string& language,
                                   const std::string& player)
{
    // This also clears the version, so the request sends "0.0" instead of the version of another
    // player's messages. Receive compares the player set here with the one of the request, and so
    // discards a late reply for the previous player.
    if (LastGoodResponse().player != player) LastGoodResponse() = {.player = player};
    const std::string& version = LastGoodResponse().rewardVersion;
    const ServerRequestData request{.deviceId = DeviceInfoManager::GetDeviceUniqueIdentifier(),
                                    .player = player,
                                    .gameId = ProjectManager::GetInstance().GameId(),
                                    .version = DeviceInfoManager::GetBuildVersion(),
                                    .language = language,
                                    .rewardVersion = version.empty() ? "0.0" : version};
    const std::string& address = ProjectManager::GetInstance().inboxSystemUrl;
    if (!WebAddress::KeepsSecrets(address)) return MainThread::Post(std::move(callback));
    WebRequest question = WebRequest::Post(address, ToJson(request).Write(), "application/json");
    question.timeoutSeconds = 20.0f;
    // A redirect could take the device's id and the player's key to another address.
    question.followsRedirects = false;
    ServerKeys::AddTo(question.headers); // adds the key that proves to the server who the player is
    question.Send({}, [player, callback = std::move(callback)](const WebResponse& response) {
        if (response.IsSuccess() && !response.body.empty()) Receive(response.body, player);
        if (callback) callback();
    });
}

const std::vector<Inbox::Reward>& Inbox::GetServerRewards(const std::string& player)
{
    static const std::vector<Reward> none;
    // The reference leads into the shared answer, so a new answer or a change of player
    // invalidates its elements. Copy what has to last longer.
    return LastGoodResponse().player == player ? LastGoodResponse().rewardsList : none;
}

std::vector<int64_t> Inbox::ExpiredServerRewards()
{
    std::vector<int64_t> ids;
    for (const Reward& reward : LastGoodResponse().rewardsList)
        if (reward.IsExpired()) ids.push_back(reward.rewardId);
    return ids;
}
