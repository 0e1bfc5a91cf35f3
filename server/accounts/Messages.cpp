// What others, and the servers, tell a player: it waits until his game asks.
#include "backend/client/VXNotificationMessage.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <map>
#include <optional>

namespace Servers {

/// The oldest of whoever has told him the most, or at the greatest length; nothing where all of them are gifts.
static std::optional<size_t> LeastMissed(const Json::Items& waiting, bool byLength)
{
    const auto isGift = [](const Json& message) { return message["msg"].Text() == "gift_received"; };
    std::map<std::string, size_t> told;
    for (const Json& message : waiting)
        if (!isGift(message)) told[message["by"].Text()] += byLength ? message.Write().size() : 1;
    if (told.empty()) return std::nullopt;
    const std::string& who = std::ranges::max_element(told, {}, [](const auto& each) { return each.second; })->first;
    const auto found = std::ranges::find_if(
        waiting, [&](const Json& message) { return !isGift(message) && message["by"].Text() == who; });
    return found - waiting.begin();
}

bool Players::Notify(Documents& documents, const Json& player, Json message, const Json& by)
{
    if (IsMadeUp(player)) return true;
    if (message.Write().size() > Limits::message) return false;
    if (!by.IsNull()) message.Set("by", IdOf(by));
    Json& waiting = PartOf(documents, player, "messages");
    Json::Items messages = waiting.AllItems();
    size_t size = waiting.Write().size();
    while (messages.size() >= Limits::messages || size > Limits::allMessages) {
        const std::optional<size_t> least = LeastMissed(messages, size > Limits::allMessages);
        if (!least) return false;
        size -= std::min(size, messages[*least].Write().size());
        messages.erase(messages.begin() + static_cast<ptrdiff_t>(*least));
        // Where his game has been told it, that many fewer go once it says so.
        const int64_t heard = player["heard"].Int64();
        if (heard + static_cast<int64_t>(*least) < player["told"].Int64())
            documents.Change("player", IdOf(player))->Set("heard", heard + 1);
    }
    messages.push_back(std::move(message));
    waiting = std::move(messages);
    return true;
}

/// Messages go once the game says how many it has heard since the account began: an answer may get lost. Games from
/// before don't say so, and have them once.
static Json TakeMessages(Call& call)
{
    Groups::AskMadeUpLeaders(call.documents, call.player);
    Json::Items waiting = ReadPartOf(call.documents, call.player, "messages").AllItems();
    const auto drop = [&](int64_t count) {
        if (count < 1) return;
        waiting.erase(waiting.begin(), waiting.begin() + count);
        PartOf(call.documents, call.player, "messages") = waiting;
        ToChange(call.documents, call.player).Set("heard", call.player["heard"].Int64() + count);
    };
    const auto all = [&] { return static_cast<int64_t>(waiting.size()); };
    const int64_t confirmed = call.Number("heard"); // more than he was told comes from before the servers were restored
    if (confirmed <= call.player["told"].Int64())
        drop(std::clamp<int64_t>(confirmed - call.player["heard"].Int64(), 0, all()));
    const int64_t count = std::clamp<int64_t>(call.Number("limit", 100), 0, all());
    Json::Items told(waiting.begin(), waiting.begin() + count);
    for (Json& message : told) message.Remove("by"); // only the servers count them by it
    const int64_t heard = call.player["heard"].Int64() + count;
    if (!call.Has("heard")) drop(count);
    if (count > 0) ToChange(call.documents, call.player).Set("told", heard);
    return Reply({{"notifications", Reply({{"count", count}, {"heard", heard}, {"msgs", std::move(told)}})}});
}

/// From one player to another, in his own name. What the servers tell, only they do.
static Json PostMessage(Call& call)
{
    const Json* sender = Players::Named(call, "sender:");
    if (!sender || !Players::IsTheirs(*sender, call.device)) return Groups::Denied("That is somebody else.");
    if (VXNotificationMessage::IsOfServers(call["msg"])) return Groups::Denied("Only the servers say that.");
    const Json custom = call.Named("custom:");
    if (call["msg"].size() + custom.Write().size() > Limits::post) return Groups::Denied("That is too long.");
    const Json::Items& waiting = ReadPartOf(call.documents, call.player, "messages").AllItems();
    const Json from = Players::NameOf(*sender);
    const auto ofAll = std::ranges::count_if(waiting, [](const Json& message) { return message.Has("from"); });
    const auto ofOne =
        std::ranges::count_if(waiting, [&](const Json& message) { return message["from"]["id"] == from["id"]; });
    if (ofOne >= Limits::postsOfOne || ofAll >= Limits::posts)
        return Groups::Denied("He has to read the others first.");
    Players::Notify(call.documents, call.player,
                    Json::Members{{"msg", call["msg"]}, {"from", from}, {"custom", custom}}, *sender);
    return Json::Object();
}

void ServeMessages(Operations& on)
{
    on.ForPlayer("GET notifications/*/*", TakeMessages);
    on.AboutPlayer("POST notifications/*/*/post", Who::IsChecked, PostMessage);
    for (const char* route : {"POST notifications/push/*/*/register", "POST notifications/push/*/*/unregister"})
        on.ForPlayer(route, [](Call&) { return Json::Object(); });
}

}
