// What players ask each other for at the servers, and what they send.
#include "engine/data/Text.h"
#include "support/servers/BackendServer.h"

// Lets players ask for items, answer such requests and send items unasked. A request lives under
// the asker's "asked"; the players it goes to hold a copy under "gift_requests", while a clan sees
// it in its feed. An answer finds the asker again by the request's id, and accepted requests and
// unasked gifts alike move their units through Give, which also tells the receiver. What comes in
// for a request is added up in its "got", so several givers can fill it together.
static Json TimeStamp(int64_t seconds) { return Json::Members{{"timestamp", seconds}}; }

/// As they are told to whoever gets them.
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
    // The quantity may come as text or as a number; text that is no number counts as 0, which
    // AddUnits refuses.
    const Json& quantity = item["item"]["quantity"];
    return quantity.IsText() ? Text::ToInt64(quantity.Text()).value_or(0) : quantity.Int64();
}

/// Whoever is asked for something that friends, or everybody, may give.
std::vector<Json*> BackendServer::Asked(const Call& call)
{
    // A list of users wins over request_from, even an empty one, which asks nobody. Without a
    // readable list it's the friends or everybody. Named users that aren't found stay in as null,
    // so the caller has to skip them.
    std::vector<Json*> asked;
    const Json named = Json::Parse(call["users"]).ValueOr(Json());
    for (const Json& user : named.AllItems()) asked.push_back(Find(user["mode"].Text(), user["id"].Text()));
    if (!named.IsNull()) return asked;
    for (auto& [id, other] : m_players)
        if (call["request_from"] != "friends" || call.player["friends"].Has(id)) asked.push_back(&other);
    return asked;
}

// Goes through the players, since the id alone doesn't say whose request it is. One past its time
// counts as gone even while it is still stored: with expires at 1000 it holds at 999 but not at
// 1000, and 0 means it has no end.
Json* BackendServer::AskerOf(const std::string& request)
{
    for (auto& [id, player] : m_players) {
        const Json& asked = player["asked"][request];
        const int64_t expires = asked["expires"].Int64();
        if (!asked.IsNull() && (expires == 0 || expires > DateTime::UtcNow().UnixSeconds())) return &player;
    }
    return nullptr;
}

/// A clan is asked in its feed, where each member gives what he likes; anybody else finds it among his messages.
Json BackendServer::AskForGift(Call& call)
{
    constexpr size_t most = 50;
    const bool isOfClan = call["request_from"] == "clan";
    Json* clan = isOfClan ? GroupOf(call.player, "clan") : nullptr;
    if (isOfClan && !clan) return Denied("He is in no clan.");
    const int64_t now = DateTime::UtcNow().UnixSeconds(), lasts = call.Number("expiry");
    Json& asked = Member(call.player, "asked");
    // The loop walks a copy because it removes from the original.
    const Json before = asked;
    for (const auto& [id, one] : before.AllMembers())
        if (one["expires"].Int64() != 0 && one["expires"].Int64() <= now) asked.Remove(id);
    // Counted once the expired ones are out, so that only open requests use up the 50.
    if (asked.Count() >= most) return Refuse(-90003, "E_GIFT_QUOTA_EXCEEDED", "He asks for too much at once.");

    const std::string id = NewId();
    const Json items = Json::Parse(call["items"]).ValueOr(Json());
    const int64_t expires = lasts > 0 ? now + lasts : 0;
    Json request = Json::Members{{"id", id}, {"user", Shown(call.player)["attribs"]}};
    request.Set("expiry_time", TimeStamp(expires));
    request.Set("extra", GoodsOf(items));
    asked.Set(id, Json::Members{{"from", call["request_from"]}, {"expires", expires}, {"items", items}});
    // No member gets an entry in gift_requests here, which is why AnswerGift goes by the shared
    // clan instead.
    if (clan) {
        Json told = Json::Members{{"id", id}, {"expiry_time", TimeStamp(expires)}, {"req_time", TimeStamp(now)}};
        told.Set("sender", Pick(Shown(call.player), {"attribs"}));
        told.Set("extra", items);
        PutActivity(*clan, call.player, "GIFT_REQUESTED", Reply({{"request", std::move(told)}}));
        KeepGroup((*clan)["id"].Text());
        return Reply({{"request_id", id}, {"request", std::move(request)}});
    }
    for (Json* other : Asked(call)) {
        if (!other || other == &call.player || (*other)["isMadeUp"].Bool()) continue;
        Member(*other, "gift_requests").Set(id, request);
        Json message = Pick(request, {"expiry_time", "extra"});
        message.Set("req_id", id);
        message.Set("from", SenderOf(call.player));
        Notify(*other, Json::Members{{"msg", "gift_requested"}, {"custom", std::move(message)}});
    }
    return Reply({{"request_id", id}, {"request", std::move(request)}});
}

Json BackendServer::AnswerGift(Call& call)
{
    const std::string& id = call["request_id"];
    Json* asker = AskerOf(id);
    const bool isOfClan = asker && (*asker)["asked"][id]["from"].Text() == "clan" && asker != &call.player &&
                          GroupOf(*asker, "clan") && GroupOf(*asker, "clan") == GroupOf(call.player, "clan");
    const bool wasAsked = Member(call.player, "gift_requests").Has(id);
    if (!isOfClan && !(asker && wasAsked)) {
        Member(call.player, "gift_requests").Remove(id);
        return Refuse(-90002, "E_GIFT_REQUEST_EXPIRED", "Nobody asks for that any more.");
    }
    if (call["resp"] == "accept") {
        Json& asked = Member(Member(*asker, "asked"), id);
        const Json given = Json::Parse(call["items"]).ValueOr(Json());
        const int64_t got = asked["got"].Int64(), wanted = QuantityOf(asked["items"][0]);
        // Only the first item counts towards the limit, and a wanted quantity of 0 means there is
        // none. With 5 wanted and 3 got, giving 2 makes 5 and passes, while giving 3 makes 6 and
        // is refused.
        if (wanted > 0 && got + QuantityOf(given[0]) > wanted)
            return Refuse(-90002, "E_GIFT_REQUEST_EXPIRED", "He needs no more of it.");
        const Json refused = Give(*asker, call, id);
        if (!refused.IsNull()) return refused;
        // Looked up anew, because Give has replaced the asker's whole data and the reference taken
        // before it can't be relied on.
        Member(Member(*asker, "asked"), id).Set("got", got + QuantityOf(given[0]));
        Keep(*asker);
    }
    Member(call.player, "gift_requests").Remove(id);
    return Json::Object();
}

// Works on copies of both players and writes them back only at the end, so a refusal at the third
// item also undoes the first two. Items without auto_process, or unknown to the catalogue, move no
// units but are still named in the message.
Json BackendServer::Give(Json& receiver, Call& from, const std::string& id)
{
    const Json items = Json::Parse(from["items"]).ValueOr(Json());
    Json giver = from.player, taker = receiver;
    for (const Json& item : items.AllItems()) {
        const std::string& good = item["item"]["item"].Text();
        if (!item["auto_process"].Bool() || !FindItem(good)) continue;
        // The debit goes first: once it has passed, the item exists and the quantity is in range,
        // so the credit after it can't be refused.
        Json taken = AddUnits(giver, good, QuantityOf(item), -1);
        if (taken.Has("error")) return taken;
        (void)AddUnits(taker, good, QuantityOf(item), 1);
        NameGiver(taker, good, giver);
    }
    // Has to come before the copies are written back. Were both the same player with 10 units who
    // gives 3, the taker's 13 would overwrite the giver's 7.
    if (&receiver == &from.player) return Denied("He has it already.");
    from.player = std::move(giver);
    receiver = std::move(taker);
    Json gift = Json::Members{{"req_id", id}, {"from", SenderOf(from.player)}, {"extra", GoodsOf(items)}};
    Notify(receiver, Json::Members{{"msg", "gift_received"}, {"custom", std::move(gift)}});
    return {};
}

void BackendServer::ServeGifts()
{
    ForPlayer("GET gifts/*/*/list", [this](Call& call) {
        Json requests = Json::List();
        // Requests that nobody holds open any more are left out of the list, but not removed.
        for (const auto& [id, request] : call.player["gift_requests"].AllMembers())
            if (AskerOf(id)) requests.Add(request);
        return Reply({{"requests", Page(requests.AllItems(), call)}});
    });
    ForPlayer("POST gifts/*/*/request/new", [this](Call& call) { return AskForGift(call); });
    ForPlayer("POST gifts/*/*/request/reply", [this](Call& call) { return AnswerGift(call); });
    ForPlayer("POST gifts/*/*/send", [this](Call& call) {
        Json gifts = Json::List();
        const Json to = Json::Parse(call["to"]).ValueOr(Json()), items = Json::Parse(call["items"]).ValueOr(Json());
        for (const Json& user : to.AllItems()) {
            Json* other = Find(user["mode"].Text(), user["id"].Text());
            if (!other) continue;
            // Each receiver gets an id of his own, shared by all goods sent to him: two receivers
            // and three goods make six entries with two ids.
            const std::string id = NewId();
            Json refused = Give(*other, call, id);
            if (!refused.IsNull()) return refused;
            const Json goods = GoodsOf(items);
            for (const Json& good : goods.AllItems())
                gifts.Add(Json::Members{{"id", id}, {"extra", good}, {"receiver", Pick(Shown(*other), {"attribs"})}});
        }
        return Reply({{"gifts", std::move(gifts)}});
    });
}
