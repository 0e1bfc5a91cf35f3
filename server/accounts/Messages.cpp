// Notifications for players from others and from the servers, which wait until the player's game asks for them.
#include "backend/client/VXNotificationMessage.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <optional>

namespace Servers {

// A player's notifications are a list, the oldest first. A long notification is a document of its own, and the list
// only has its size and sender, so that a new notification doesn't cause all others to be written again.
static constexpr const char *apart = "apart", *longMessage = "long message";

static size_t SizeOf(const Json& listed)
{
    return listed.Has(apart) ? static_cast<size_t>(listed["size"].Int64()) : listed.Write().size();
}

static Json WholeOf(Documents& documents, const Json& listed)
{
    if (!listed.Has(apart)) return listed;
    const Json* message = documents.Find(longMessage, listed[apart].Text());
    return message ? *message : Json(); // null if the stored notification is damaged
}

static void Drop(Documents& documents, const Json& listed)
{
    if (listed.Has(apart)) documents.Remove(longMessage, listed[apart].Text());
}

static Json Listed(Documents& documents, const Json& player, Json message, size_t size)
{
    // most bytes of a notification in the list itself; longer ones become documents of their own
    constexpr size_t longest = 300;
    if (size <= longest) return message;
    const std::string id = IdOf(player) + " " + NewId();
    Json listed = Json::Members{{apart, id}, {"size", size}};
    // The kind and the sender of a notification always stay in the list, even if the rest is stored elsewhere:
    // notifications are counted by them.
    for (const char* name : {"msg", "by", "from"})
        if (message.Has(name)) listed.Set(name, message[name]);
    documents.Make(longMessage, id) = std::move(message);
    return listed;
}

static bool IsGift(const Json& message) { return message["msg"].Text() == "gift_received"; }
static bool IsPost(const Json& message) { return message.Has("from"); }

/// Returns the ids of the players who have sent the notifications of one kind.
static std::vector<std::string> SendersOf(const Json::Items& messages, bool (*isSuch)(const Json&))
{
    std::vector<std::string> senders;
    for (const Json& message : messages)
        if (isSuch(message)) senders.push_back(message["by"].Text());
    return senders;
}

/// Whether something from `sender` finds room among what waits already: `ofOne` of each player, and `ofAll` together.
/// Neither a single player nor those at one address, who may all be one person, can take up the room of all others.
static bool HasRoomFor(Documents& documents, const std::string& sender, const std::vector<std::string>& waiting,
                       ptrdiff_t ofOne, ptrdiff_t ofAll)
{
    if (std::ranges::count(waiting, sender) >= ofOne || std::ssize(waiting) >= ofAll) return false;
    if (std::ssize(waiting) < ofAll / 2) return true;
    const double home = Players::ShareOf(documents, sender).home;
    return std::ranges::count_if(waiting, [&](const std::string& other) {
               return Players::ShareOf(documents, other).home == home;
           }) < ofAll / 2;
}

/// Returns the place of the one notification to drop: the oldest one of the sender whose notifications are the most or,
/// with `byLength`, take up the most room. Absent if all are gifts.
static std::optional<size_t> LeastMissed(Documents& documents, const Json::Items& waiting, bool byLength)
{
    std::vector<Share> shares;
    for (const Json& message : waiting)
        shares.push_back(Players::ShareOf(documents, message["by"].Text(),
                                          IsGift(message) ? 0
                                          : byLength      ? SizeOf(message)
                                                          : 1));
    return FirstOfMost(shares);
}

/// Drops one of the player's notifications, which the game may have received already.
static void DropAt(Documents& documents, const Json& player, Json::Items& messages, size_t at)
{
    Drop(documents, messages[at]);
    messages.erase(messages.begin() + static_cast<ptrdiff_t>(at));
    // `told` minus `heard` is the number of notifications that the game has received, but hasn't confirmed yet. Once it
    // confirms them, so many are removed from the beginning of the list: one less if the dropped one was among them.
    const int64_t heard = player["heard"].Int64();
    if (heard + static_cast<int64_t>(at) < player["told"].Int64())
        documents.Change("player", IdOf(player))->Set("heard", heard + 1);
}

void Players::DropMessages(Documents& documents, const Json& player, const std::function<bool(const Json&)>& isOut)
{
    Json::Items messages = ReadPartOf(documents, player, "messages").AllItems();
    for (size_t i = messages.size(); i-- > 0;)
        if (const Json message = WholeOf(documents, messages[i]); !IsGift(message) && isOut(message))
            DropAt(documents, player, messages, i);
    PartOf(documents, player, "messages") = std::move(messages);
}

bool Players::Notify(Documents& documents, const Json& player, Json message, const Json& by)
{
    if (IsMadeUp(player)) return true;
    if (!by.IsNull()) message.Set("by", IdOf(by));
    const size_t length = message.Write().size();
    if (length > Limits::message) return false;
    Json& waiting = PartOf(documents, player, "messages");
    Json::Items messages = waiting.AllItems();
    if (IsGift(message) &&
        !HasRoomFor(documents, IdOf(by), SendersOf(messages, IsGift), Limits::giftsOfOne, Limits::gifts))
        return false;
    size_t size = 0;
    for (const Json& each : messages) size += SizeOf(each);
    while (messages.size() >= Limits::messages || size > Limits::allMessages) {
        const std::optional<size_t> least = LeastMissed(documents, messages, size > Limits::allMessages);
        if (!least) return false;
        size -= std::min(size, SizeOf(messages[*least]));
        DropAt(documents, player, messages, *least);
    }
    messages.push_back(Listed(documents, player, std::move(message), length));
    waiting = std::move(messages);
    return true;
}

Json Players::MessagesOf(Documents& documents, const Json& player)
{
    Json messages = Json::List();
    for (const Json& listed : ReadPartOf(documents, player, "messages").AllItems())
        messages.Add(WholeOf(documents, listed));
    return messages;
}

/// Returns the player's notifications. They are removed once the game tells how many it has received in total, since an
/// answer may get lost. Older games don't tell that, and get each only once.
static Json TakeMessages(Call& call)
{
    Groups::AskMadeUpLeaders(call.documents, call.player);
    Json::Items waiting = ReadPartOf(call.documents, call.player, "messages").AllItems();
    const auto drop = [&](int64_t count) {
        if (count < 1) return;
        for (int64_t i = 0; i < count; ++i) Drop(call.documents, waiting[static_cast<size_t>(i)]);
        waiting.erase(waiting.begin(), waiting.begin() + count);
        PartOf(call.documents, call.player, "messages") = waiting;
        ToChange(call.documents, call.player).Set("heard", call.player["heard"].Int64() + count);
    };
    const auto all = [&] { return static_cast<int64_t>(waiting.size()); };
    // a higher number than the servers know is from before they were restored from a backup, and doesn't count
    const int64_t confirmed = call.Number("heard");
    if (confirmed <= call.player["told"].Int64())
        drop(std::clamp<int64_t>(confirmed - call.player["heard"].Int64(), 0, all()));
    const int64_t count = std::clamp<int64_t>(call.Number("limit", 100), 0, all());
    Json::Items told;
    for (int64_t i = 0; i < count; ++i) told.push_back(WholeOf(call.documents, waiting[static_cast<size_t>(i)]));
    for (Json& message : told)
        if (message.IsObject()) message.Remove("by"); // removes the sender's id, which only the servers need
    const int64_t heard = call.player["heard"].Int64() + count;
    if (!call.Has("heard")) drop(count);
    if (count > 0) ToChange(call.documents, call.player).Set("told", heard);
    return Reply({{"notifications", Reply({{"count", count}, {"heard", heard}, {"msgs", std::move(told)}})}});
}

/// Sends a notification from one player to another, under the sender's name. Texts that only the servers may use are
/// refused.
static Json PostMessage(Call& call)
{
    const Json* sender = Players::Named(call, "sender:");
    if (!sender || !Players::IsTheirs(*sender, call.device)) return Groups::Denied("That is somebody else.");
    if (VXNotificationMessage::IsOfServers(call["msg"])) return Groups::Denied("Only the servers say that.");
    const Json custom = call.Named("custom:");
    if (call["msg"].size() + custom.Write().size() > Limits::post) return Groups::Denied("That is too long.");
    const Json::Items& waiting = ReadPartOf(call.documents, call.player, "messages").AllItems();
    const Json from = Players::NameOf(*sender);
    if (!HasRoomFor(call.documents, IdOf(*sender), SendersOf(waiting, IsPost), Limits::postsOfOne, Limits::posts))
        return Groups::Denied("The player has to read the other messages first.");
    Players::Notify(call.documents, call.player,
                    Json::Members{{"msg", call["msg"]}, {"from", from}, {"custom", custom}}, *sender);
    return Json::Object();
}

void ServeMessages(Operations& on)
{
    on.ForPlayer({"GET notifications/*/*", Number("limit", 0, 1000), Number("heard", 0, Call::mostNumber)},
                 TakeMessages);
    if (!on.IsForDevelopment()) return;
    // At rest: messages from one player to another beside the chat, and phones, which show messages while the game is
    // closed.
    on.AboutPlayer({"POST notifications/*/*/post", Player("sender:"), Line("msg", Limits::post), Line("push"),
                    Line("push_only"), Line("badge"), Line("sound"), Lines("custom:*", Limits::post).Times(50)},
                   Who::IsChecked, PostMessage);
    for (const char* route : {"POST notifications/push/*/*/register", "POST notifications/push/*/*/unregister"})
        on.ForPlayer({route, Line("os"), Line("device_id", 1000)}, [](Call&) { return Json::Object(); });
}

}
