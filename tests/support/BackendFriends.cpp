// Who is whose friend at the servers, who would like to be, and what they ask each other for.
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "support/BackendServer.h"

// The form in which a request's expiry time is sent.
static Json TimeStamp(int64_t seconds) { return Json::Members{{"timestamp", seconds}}; }

/// As they are told to whoever gets them.
static Json GoodsOf(const std::string& items)
{
    // Moves the two marks from beside each item into it: {"item": {"id": "7"}, "auto_process":
    // true, "processed": false} becomes {"id": "7", "auto_process": true, "processed": false}. A
    // text that can't be read gives an empty list.
    Json goods = Json::List();
    const Json asked = Json::Parse(items).ValueOr(Json::List());
    for (const Json& item : asked.AllItems()) {
        Json& each = goods.Add(item["item"]);
        for (const char* mark : {"auto_process", "processed"}) each.Set(mark, item[mark]);
    }
    return goods;
}

/// Whoever is asked for something that friends, or everybody, may give.
std::vector<Json*> BackendServer::Asked(const Call& call)
{
    std::vector<Json*> asked;
    // A list of users wins over "request_from", and an empty list asks nobody. Only where no list
    // can be read does the loop below take the friends or everybody. Users who aren't found stay
    // in the result as null, and the player may be in it too, so callers must skip both.
    const Json named = Json::Parse(call["users"]).ValueOr(Json());
    for (const Json& user : named.AllItems()) asked.push_back(Find(user["mode"].Text(), user["id"].Text()));
    if (!named.IsNull()) return asked;
    for (auto& [id, other] : m_players)
        if (call["request_from"] != "friends" || call.player["friends"].Has(id)) asked.push_back(&other);
    return asked;
}

// Friends and open requests are members of each player, filed under the other one's server id.
// ForPlayer keeps what changes in the calling player only; an operation that changes somebody else
// must see to that itself, as with Keep below.
void BackendServer::ServeFriends()
{
    ForPlayer("GET social/graph/*/*", [this](Call& call) {
        Json friends = Json::List();
        for (const auto& [id, since] : call.player["friends"].AllMembers()) {
            const auto other = m_players.find(id);
            // A friend whose account is gone is left out. All others have an account here, so the
            // list of unregistered ones is empty.
            if (other == m_players.end() || call["show"] == "unregistered") continue;
            Json& one = friends.Add(Shown(other->second));
            one.Set("mode", "username");
            // Mode and id together are what Find takes, so a game can send them back to name this
            // friend.
            one.Set("id", one["attribs"]["username"]);
            one.Set("status", "registered");
        }
        return Reply({{"friends", Page(friends.AllItems(), call)}});
    });
    ForPlayer("POST social/graph/*/*/friend_requests", [this](Call& call) {
        int found = 0;
        const Json asked = Json::Parse(call["friends"]).ValueOr(Json());
        for (const Json& user : asked.AllItems()) {
            Json* other = Find(user["mode"].Text(), user["id"].Text());
            // Unknown users and the player himself are passed over and don't count as found.
            if (!other || other == &call.player) continue;
            ++found;
            const Json request = Json::Members{{"id", NewId()}, {"sender", Shown(call.player)}};
            // Filed under the sender's id, so a second request from him replaces the first.
            Member(*other, "friend_requests").Set(call.player["vantorix_id"].Text(), request);
            const Json told = Json::Members{{"req_id", request["id"]}, {"from", Shown(call.player)["attribs"]}};
            Notify(*other, Json::Members{{"msg", "friend_request"}, {"custom", told}});
        }
        return Reply({{"found", found}});
    });
    ForPlayer("GET social/graph/*/*/friend_requests", [](Call& call) {
        Json requests = Json::List();
        for (const auto& [from, request] : call.player["friend_requests"].AllMembers()) requests.Add(request);
        // The count is read before the list is moved away, since braces evaluate from left to
        // right. Swapping the two would break it.
        return Reply({{"count", requests.Count()}, {"requests", std::move(requests)}});
    });
    ForPlayer("POST social/graph/*/*/friend_requests/reply", [this](Call& call) {
        Json* other = Find(call["friend:mode"], call["friend:id"]);
        // Where nobody is found this stays empty, and no request is filed under an empty id. The
        // refusal below therefore also keeps a null `other` from being used further down.
        const std::string from = other ? (*other)["vantorix_id"].Text() : "";
        if (!call.player["friend_requests"].Has(from)) return Refuse(-30001, "E_NO_REQUEST", "He hasn't asked.");
        // The request is used up by any answer; one other than "accept" changes nothing else.
        Member(call.player, "friend_requests").Remove(from);
        if (call["reply"] != "accept") return Json::Object();
        // A friendship is stored on both sides, each with the time it began, and unfriending has
        // to remove both.
        Member(call.player, "friends").Set(from, TimeText());
        Member(*other, "friends").Set(call.player["vantorix_id"].Text(), TimeText());
        Keep(*other);
        return Json::Object();
    });
    ForPlayer("POST social/graph/*/*/friend_requests/unfriend", [this](Call& call) {
        Json* other = Find(call["friend:mode"], call["friend:id"]);
        if (!other) return Refuse(-10001, "E_NO_PROFILE", "There is nobody of that name.");
        Member(call.player, "friends").Remove((*other)["vantorix_id"].Text());
        Member(*other, "friends").Remove(call.player["vantorix_id"].Text());
        Keep(*other);
        return Json::Object();
    });

    ForPlayer("GET gifts/*/*/list", [](Call& call) {
        Json requests = Json::List();
        for (const auto& [id, request] : call.player["gift_requests"].AllMembers()) requests.Add(request);
        return Reply({{"requests", Page(requests.AllItems(), call)}});
    });
    ForPlayer("POST gifts/*/*/request/new", [this](Call& call) {
        Json request = Json::Members{{"id", NewId()}, {"user", Shown(call.player)["attribs"]}};
        // Seconds from now, not a point in time: "3600" at second 1000 expires at 4600. A missing
        // or unreadable number gives 0, which expires at once.
        const int64_t lasts = Text::ToInt64(call["expiry"]).value_or(0);
        request.Set("expiry_time", TimeStamp(DateTime::UtcNow().UnixSeconds() + lasts));
        request.Set("extra", GoodsOf(call["items"]));
        for (Json* other : Asked(call)) {
            if (!other || other == &call.player || (*other)["isMadeUp"].Bool()) continue;
            // Everybody asked gets a copy under the same id, so one player's answer leaves the
            // others' copies open.
            Member(*other, "gift_requests").Set(request["id"].Text(), request);
            Json message = Pick(request, {"expiry_time", "extra"});
            message.Set("req_id", request["id"]);
            message.Set("from", Flat(call.player));
            Notify(*other, Json::Members{{"msg", "gift_requested"}, {"custom", std::move(message)}});
        }
        return Reply({{"request_id", request["id"]}, {"request", request}});
    });
    ForPlayer("POST gifts/*/*/request/reply", [this](Call& call) {
        const std::string& id = call["request_id"];
        // A copy, because the original is removed before the asker's name is read from it.
        const Json request = call.player["gift_requests"][id];
        if (request.IsNull()) return Refuse(-90001, "E_NO_GIFT_REQUEST", "Nobody has asked for that.");
        Member(call.player, "gift_requests").Remove(id);
        Json* asker = FindBy("username", request["user"]["username"].Text());
        // The goods are those that the answer itself lists in "items", not those stored with the
        // request.
        if (asker && call["resp"] == "accept") GiveTo(*asker, call, id);
        return Json::Object();
    });
    ForPlayer("POST gifts/*/*/send", [this](Call& call) {
        Json gifts = Json::List();
        const Json to = Json::Parse(call["to"]).ValueOr(Json());
        for (const Json& user : to.AllItems()) {
            Json* other = Find(user["mode"].Text(), user["id"].Text());
            // Whoever isn't found is missing from the reply's list, and the others still get their
            // gift, each under a new id.
            if (!other) continue;
            const std::string id = NewId();
            GiveTo(*other, call, id);
            gifts.Add(
                Json::Members{{"id", id}, {"extra", GoodsOf(call["items"])}, {"receiver", Shown(*other)["attribs"]}});
        }
        return Reply({{"gifts", std::move(gifts)}});
    });
}

// Only sends the receiver a message with the goods; nobody's item counts change here. The id is
// that of the request when this answers one, otherwise the gift's own.
void BackendServer::GiveTo(Json& receiver, const Call& from, const std::string& id)
{
    Json gift = Json::Members{{"req_id", id}, {"from", Flat(from.player)}};
    gift.Set("extra", GoodsOf(from["items"]));
    Notify(receiver, Json::Members{{"msg", "gift_received"}, {"custom", std::move(gift)}});
}
