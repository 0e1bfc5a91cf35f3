/*
 * Keeps three files on the device: messages waiting to be shown, ids of those already shown, and
 * the player's own messages that the server hasn't accepted yet. Receiving and showing share the
 * first two: a reply adds waiting messages, and showing one records its id, against which later
 * replies are checked. Sending uses only the third. Nothing stays in memory between calls, so each
 * step reads its file, changes the content and writes it back.
 */
#include "services/liveops/QVTickerSystem.h"

#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineManager.h"
#include "services/remotedata/GameBalancingPlugin.h"
#include "services/utilities/NetworkUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/Util.h"

#include <algorithm>
#include <map>

namespace QVTickerSystem {
namespace {

constexpr int timeoutInSec = 20;

/// A message from another player.
struct TickerData
{
    std::string md5; // the message's id
    std::string data;
    std::string timeStamp; // when the message was sent, in seconds since 1970

    // In milliseconds, to compare with the clock. Text that isn't a number counts as 0, the year
    // 1970, so with the default limit Save drops such a message as too old.
    int64_t TimeStamp() const { return Text::ToInt64(timeStamp).value_or(0) * 1000; }
    void Describe(Fields& f)
    {
        MEMBERS(f, md5, data);
        f("timeStamp", timeStamp).Key("timestamp");
    }
};

// The content of TickerData::data: JSON text inside the message's own JSON, so it is parsed
// separately.
struct TickerUserData
{
    std::string timeStamp; // when this player's game wrote the message, in milliseconds since 1970
    std::string data;

    void Describe(Fields& f) { MEMBERS(f, timeStamp, data); }
};

using Messages = std::map<std::string, TickerData>; // messages by their ids
using Unsent = std::map<std::string, TickerUserData>;
using Ids = std::map<std::string, std::string>;

std::string PathOf(const char* name)
{
    return QVEngineManager::GetQVPluginsDataFolderPath() + "/TickerSystem/ticker_messages" + name + ".txt";
}
constexpr const char *waiting = "", *notSent = "_not_sent", *shownAlready = "_shown_already";

// If nothing can be read, the result is an empty map, so the first use needs no special case.
template <class T> T Read(const char* name) { return Util::ReadObjectFromStorage<T>(PathOf(name)).value_or(T()); }

Messages ReadAllTickerMessage()
{
    Messages messages = Read<Messages>(waiting);
    const Ids shown = Read<Ids>(shownAlready);
    // A shown message may still be in the file if the game ended between the two writes in
    // GetTickerMessage.
    std::erase_if(messages, [&](const auto& each) { return shown.contains(each.first); });
    return messages;
}

/// Stores the messages, without those that are too old.
void Save(Messages messages)
{
    constexpr int64_t hour = 3'600'000;
    const int64_t validHours = GameBalancingPlugin::GetVariableValue("TICKER_MESSAGE_VALID_TIME_IN_HOURS", 24);
    // With the default of 24 hours, this is 86,400,000 milliseconds before now.
    const int64_t oldest = DateTime::UtcNow().UnixMilliseconds() - validHours * hour;
    std::erase_if(messages, [&](const auto& each) { return each.second.TimeStamp() < oldest; });
    Util::WriteObjectToStorage(messages, PathOf(waiting));
}

void Receive(const std::string& reply)
{
    constexpr size_t mostBytes = 1 << 20;
    const auto sent =
        Util::ReadObject<std::vector<TickerData>>(Util::DecompressToString(reply, mostBytes).value_or(""));
    // A reply that can't be unpacked or parsed leaves the stored messages as they are.
    if (!sent) return;
    const Ids shown = Read<Ids>(shownAlready);
    Messages messages = ReadAllTickerMessage();
    // The server may send a message again: one that was shown is skipped, and one that still waits
    // is replaced under the same id.
    for (const TickerData& each : *sent)
        if (!each.data.empty() && !shown.contains(each.md5)) messages[each.md5] = each;
    Save(std::move(messages));
}

bool IsAccepted(const NetworkUtil::Answer& reply)
{
    const Json answer = Json::Parse(Util::DecompressToString(reply.value_or("")).value_or("")).ValueOr(Json());
    return Text::EqualsIgnoringCase(answer["status"].Text(), "ok");
}

}
}

void QVTickerSystem::GetTickerMessage(const std::function<void(const std::string&)>& callback)
{
    Messages messages = ReadAllTickerMessage();
    const auto oldest =
        std::ranges::min_element(messages, {}, [](const auto& each) { return each.second.TimeStamp(); });
    std::string text;
    if (oldest != messages.end()) {
        // If the inner JSON can't be read, the text is empty, but the message is still marked as
        // shown and doesn't block the ones after it.
        text = Util::ReadObject<TickerUserData>(oldest->second.data).value_or(TickerUserData()).data;
        Ids shown = Read<Ids>(shownAlready);
        shown[oldest->first] = oldest->first;
        // Written before the message leaves the waiting file: if the game ends in between, the
        // message isn't shown a second time.
        Util::WriteObjectToStorage(shown, PathOf(shownAlready));
        messages.erase(oldest);
        Save(std::move(messages));
    }
    callback(text);
    // Comes after the removal, so the shown message no longer counts: of three waiting messages
    // two are left, which is fewer than `enough`, and more are requested.
    RefreshTickerMessagesFromServer();
}

void QVTickerSystem::RefreshTickerMessagesFromServer()
{
    constexpr size_t enough = 3;
    const std::string& url = ProjectManager::GetInstance().tickerSystemUrl;
    // A configured value of 0 or less turns these requests off.
    const bool mayAsk = GameBalancingPlugin::GetVariableValue("TICKER_UNSUCCESSFUL_SERVER_REQUEST_COUNT", 3) > 0;
    if (url.empty() || !mayAsk || ReadAllTickerMessage().size() >= enough) return;
    const std::string query =
        Text::Format("?gameId={0}&deviceId={1}&latest={2}", ProjectManager::GetInstance().GameId(),
                     DeviceInfoManager::GetDeviceUniqueIdentifier(),
                     GameBalancingPlugin::GetVariableValue("QV_TICKER_MSG_MAX_ROW_COUNT", 20));
    NetworkUtil::WebRequest(
        url + "getMsg", query, timeoutInSec,
        [](const NetworkUtil::Answer& reply, const ResponseHeader&) {
            if (reply && !reply->empty()) Receive(*reply);
        },
        HTTPMethod::GET, "QVTickerSystem::Refresh->>");
}

void QVTickerSystem::PostUserDataToServer(const std::string& userData)
{
    const std::string& url = ProjectManager::GetInstance().tickerSystemUrl;
    if (url.empty()) return;
    const TickerUserData added{std::to_string(DateTime::UtcNow().UnixMilliseconds()), userData};
    Unsent all = Read<Unsent>(notSent);
    // The time is part of the hashed text, so the same words posted at different milliseconds get
    // different ids. The ids stay on the device; only the contents are sent.
    all[Util::GenerateMD5FromString(ToJson(added).Write())] = added;
    constexpr size_t most = 10;
    // Each call adds at most one message, so removing one keeps the limit. The times are compared
    // as text, which gives the right order because they all have the same number of digits.
    if (all.size() > most)
        all.erase(std::ranges::min_element(all, {}, [](const auto& each) { return each.second.timeStamp; }));
    // Stored before the request starts, so the message survives a failed request or the end of the
    // game, and goes out with the next post.
    Util::WriteObjectToStorage(all, PathOf(notSent));
    Json texts = Json::List();
    for (const auto& [id, each] : all) texts.Add(ToJson(each).Write());
    const Json form = Json::Members{{"gameId", ProjectManager::GetInstance().GameId()},
                                    {"deviceId", DeviceInfoManager::GetDeviceUniqueIdentifier()},
                                    {"data", std::move(texts)}};
    NetworkUtil::WebRequest_Post(
        url + "sendMsg", Util::CompressToString(form.Write()).value_or(""), timeoutInSec,
        [all](const NetworkUtil::Answer& reply, const ResponseHeader&) {
            // A failed request or an unreadable reply counts as not accepted, and everything stays
            // stored.
            if (!IsAccepted(reply)) return;
            // reads the unsent messages again, since the game may have added some during the request
            Unsent left = Read<Unsent>(notSent);
            // `all` is the copy that was sent. If it held A and B, and C was added meanwhile, only
            // C is left.
            std::erase_if(left, [&](const auto& each) { return all.contains(each.first); });
            Util::WriteObjectToStorage(left, PathOf(notSent));
        },
        "QVTickerSystem::PostUserDataToServer->>", NetworkUtil::CONTENT_PLAIN_TEXT);
}
