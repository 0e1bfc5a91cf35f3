// Players' requests for items, and gifts.
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/clans/Groups.h"
#include "server/items/Inventories.h"

#include <algorithm>

namespace Servers {

static Json TimeStamp(int64_t seconds) { return Json::Members{{"timestamp", seconds}}; }

/// Returns the items in the form in which the receiver's game reads them.
static Json GoodsOf(const Json& items)
{
    Json goods = Json::List();
    for (const Json& item : items.AllItems()) {
        Json& each = goods.Add(item["item"]);
        for (const char* mark : {"auto_process", "processed"}) each.Set(mark, item[mark]);
    }
    return goods;
}

static int64_t QuantityOf(const Json& item)
{
    const Json& quantity = item["item"]["quantity"];
    const int64_t said = quantity.IsText() ? Text::ToInt64(quantity.Text()).value_or(0) : quantity.Int64();
    return std::clamp<int64_t>(said, 0, Call::mostNumber);
}

/// Whether it is an item that the servers move to the receiver. Others only concern the receiver's game.
static bool IsMoved(Documents& documents, const Json& item)
{
    return item["auto_process"].Bool() && documents.Find("item", item["item"]["item"].Text());
}

/// Moves an item that the servers keep from the giver to the receiver. Refuses if the giver doesn't have it.
static Json Give(Call& from, const Json& receiver, const std::string& id)
{
    if (&receiver == &from.player) return Groups::Denied("The receiver is the giver.");
    const Json items = from.Parsed("items");
    for (const Json& item : items.AllItems()) {
        if (item["item"].Has("quantity") && QuantityOf(item) < 1)
            return Refuse(-90007, "E_GIFT_NOTHING", "That is nothing to give.");
        const std::string& good = item["item"]["item"].Text();
        if (!IsMoved(from.documents, item)) continue;
        if (!Inventories::MayGive(from.documents, from.player, QuantityOf(item))) return Inventories::GivesTooMuch();
        Json& giver = ToChange(from.documents, from.player);
        Json taken = Inventories::AddUnits(from.documents, giver, good, QuantityOf(item), -1);
        if (IsRefused(taken)) return taken;
        Json& taker = ToChange(from.documents, receiver);
        (void)Inventories::AddUnits(from.documents, taker, good, QuantityOf(item), 1);
        Inventories::NameGiver(from.documents, taker, good, giver);
    }
    Json gift = Json::Members{{"req_id", id}, {"from", Players::SenderOf(from.player)}, {"extra", GoodsOf(items)}};
    const bool isThere = Players::Notify(
        from.documents, receiver, Json::Members{{"msg", "gift_received"}, {"custom", std::move(gift)}}, from.player);
    return isThere ? Json() : Refuse(-90004, "E_GIFT_NO_ROOM", "Too many gifts wait for the player already.");
}

// --- Requests

static Json TooLong() { return Refuse(-90005, "E_GIFT_TOO_LONG", "That is more than anybody gives or asks for."); }
static bool IsTooLong(const Call& call)
{
    const size_t told = GoodsOf(call.Parsed("items")).Write().size();
    // refuses a request for items that is too long, since it is stored as it was sent
    return std::max(call["items"].size(), told) > Limits::giftItems;
}

static bool IsOver(const Json& asked)
{
    const int64_t expires = asked["expires"].Int64();
    return asked.IsNull() || (expires != 0 && expires <= Now());
}

/// Returns the player who has sent a request; null if there is no such request, or if it was withdrawn.
static const Json* AskerOf(Documents& documents, const std::string& request)
{
    const std::string id = documents.IdBy("player", "asked", request);
    const Json* asker = id.empty() ? nullptr : documents.Find("player", id);
    return asker && !IsOver((*asker)["asked"][request]) ? asker : nullptr;
}

/// Returns the players who are asked, who may be all friends or everybody.
static std::vector<const Json*> Asked(const Call& call)
{
    constexpr int64_t most = Limits::peopleAtOnce;
    std::vector<const Json*> asked;
    const Json named = call.Parsed("users");
    if (!named.IsNull()) return Players::AllNamed(call.documents, named);
    if (call["request_from"] == "friends") {
        for (const auto& [id, since] : call.player["friends"].AllMembers())
            asked.push_back(call.documents.Find("player", id));
    } else {
        for (const std::string& id : call.documents.IdsWhere("player", {{"anybody", ">=", 0.0}}, most))
            asked.push_back(call.documents.Find("player", id));
    }
    return asked;
}

/// What others ask a player for. It is stored apart from the player, since many players may be asked at once.
/// Older data has it in the player's document, from which it is moved here.
static Json& RequestsTo(Documents& documents, const Json& player)
{
    constexpr const char* name = "gift_requests";
    Json& requests = PartOf(documents, player, name);
    if (!player.Has(name)) return requests;
    const Json before = player[name];
    for (const auto& [id, request] : before.AllMembers()) requests.Set(id, request);
    ToChange(documents, player).Remove(name);
    return requests;
}

/// Removes expired requests.
static void DropOverRequests(Json& requests)
{
    RemoveIf(requests, [](const auto&, const Json& one) { return one["expiry_time"]["timestamp"].Int64() <= Now(); });
}

/// Asks others for items. A request to a clan appears in its feed, where each member may give something; other players
/// get a notification.
static Json AskForGift(Call& call)
{
    if (IsTooLong(call)) return TooLong();
    const bool isOfClan = call["request_from"] == "clan";
    const Json* clan = isOfClan ? Groups::Of(call.documents, call.player) : nullptr;
    if (isOfClan && !clan) return Groups::Denied("The player is in no clan.");
    const std::vector<const Json*> others = clan ? std::vector<const Json*>() : Asked(call);
    const int64_t now = Now(), wanted = call.Number("expiry");
    const int64_t expires = now + (wanted > 0 ? std::min(wanted, Limits::giftRequestLasts) : Limits::giftRequestLasts);
    Json& asked = Member(ToChange(call.documents, call.player), "asked");
    RemoveIf(asked, [](const auto&, const Json& one) { return IsOver(one); });
    if (asked.Count() >= Limits::giftRequests)
        return Refuse(-90003, "E_GIFT_QUOTA_EXCEEDED", "The player asks for too much at once.");

    const std::string id = NewId();
    const Json items = call.Parsed("items");
    Json request = Json::Members{{"id", id}, {"from", IdOf(call.player)}, {"expiry_time", TimeStamp(expires)}};
    request.Set("extra", GoodsOf(items));
    asked.Set(id, Json::Members{{"from", call["request_from"]}, {"expires", expires}, {"items", items}});
    if (clan) {
        Json told = Json::Members{{"id", id}, {"expiry_time", TimeStamp(expires)}, {"req_time", TimeStamp(now)}};
        told.Set("sender", Pick(Players::Shown(call.player), {"attribs"}));
        told.Set("extra", items);
        Groups::PutActivity(call.documents, *clan, call.player, "GIFT_REQUESTED",
                            Reply({{"request", std::move(told)}}));
        request.Set("user", Players::Shown(call.player)["attribs"]);
        return Reply({{"request_id", id}, {"request", std::move(request)}});
    }
    for (const Json* other : others) {
        if (!other || other == &call.player || Players::IsMadeUp(*other)) continue;
        Json& requests = RequestsTo(call.documents, *other);
        DropOverRequests(requests);
        Players::MakeRoomIn(call.documents, requests, Limits::giftRequests);
        requests.Set(id, request);
        Json message = Pick(request, {"expiry_time", "extra"});
        message.Set("req_id", id);
        message.Set("from", Players::SenderOf(call.player));
        Players::Notify(call.documents, *other,
                        Json::Members{{"msg", "gift_requested"}, {"custom", std::move(message)}}, call.player);
    }
    request.Set("user", Players::Shown(call.player)["attribs"]);
    return Reply({{"request_id", id}, {"request", std::move(request)}});
}

static Json AnswerGift(Call& call)
{
    const std::string& id = call["request_id"];
    const Json* asker = AskerOf(call.documents, id);
    const auto isOfClan = [&] {
        const Json* clan = Groups::Of(call.documents, call.player);
        return (*asker)["asked"][id]["from"].Text() == "clan" && asker != &call.player && clan &&
               Groups::IsIn(*clan, *asker);
    };
    const bool wasAsked = RequestsTo(call.documents, call.player).Remove(id);
    if (!asker || !(wasAsked || isOfClan()))
        return Refuse(-90002, "E_GIFT_REQUEST_EXPIRED", "Nobody asks for that any more.");
    if (call["resp"] != "accept") return Json::Object();
    if (IsTooLong(call)) return TooLong();
    const Json items = call.Parsed("items");
    Json& asked = Member(Member(ToChange(call.documents, *asker), "asked"), id);
    const Json wish = asked["items"][0];
    int64_t got = asked["got"].Int64();
    for (const Json& item : items.AllItems()) {
        if (item["item"]["item"] != wish["item"]["item"])
            return Refuse(-90006, "E_GIFT_OTHER", "The player asks for something else.");
        // others don't answer the wish, so that somebody else still can
        if (IsMoved(call.documents, item)) got = std::min(got + QuantityOf(item), Call::mostNumber);
    }
    if (const int64_t wanted = QuantityOf(wish); wanted > 0 && got > wanted)
        return Refuse(-90002, "E_GIFT_REQUEST_EXPIRED", "The player needs no more of it.");
    asked.Set("got", got);
    Json refused = Give(call, *asker, id);
    return refused.IsNull() ? Json::Object() : refused;
}

void ServeGifts(Operations& on)
{
    const Field items = List("items", 10, {Line("processed"), Line("auto_process"), Data("item", 20, 2)});
    on.ForPlayer({"GET gifts/*/*/list", Pages(), Line("sort")}, [](Call& call) {
        Json requests = Json::List();
        for (const auto& [id, request] : RequestsTo(call.documents, call.player).AllMembers())
            if (const Json* asker = AskerOf(call.documents, id))
                requests.Add(request).Set("user", Players::Shown(*asker)["attribs"]);
        return Reply({{"requests", Page(requests.AllItems(), call)}});
    });
    on.ForPlayer({"POST gifts/*/*/request/new", items, Line("request_from"),
                  Number("expiry", 0, Limits::giftRequestLasts), List("users", Limits::peopleAtOnce, Player())},
                 AskForGift);
    on.ForPlayer({"POST gifts/*/*/request/reply", items, Line("request_id"), Line("resp")}, AnswerGift);
    on.ForPlayer({"POST gifts/*/*/send", items, List("to", Limits::peopleAtOnce, Player())}, [](Call& call) {
        if (IsTooLong(call)) return TooLong();
        Json gifts = Json::List();
        const Json to = call.Parsed("to"), goods = GoodsOf(call.Parsed("items"));
        for (const Json& user : to.AllItems()) {
            const Json* other = Players::Named(call.documents, user);
            if (!other) continue;
            const std::string id = NewId();
            Json refused = Give(call, *other, id);
            if (!refused.IsNull()) return refused;
            const Json receiver = Pick(Players::Shown(*other), {"attribs"});
            for (const Json& good : goods.AllItems())
                gifts.Add(Json::Members{{"id", id}, {"extra", good}, {"receiver", receiver}});
        }
        return Reply({{"gifts", std::move(gifts)}});
    });
}

}
