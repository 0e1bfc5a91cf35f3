// Who is whose friend at the servers, and who would like to be.
#include "support/servers/BackendServer.h"

// Answers requests about friends, keeping both friendships and open requests in the players' own
// Json. A request waits with the one who was asked, under the asker's id, until a reply takes it
// away. A friendship is written to both players, and ending it removes both entries, since each
// list is read from one player alone. As call.player is only one of the two, the other is passed
// to Keep separately.
void BackendServer::ServeFriends()
{
    AboutPlayer("GET chat/user/*/*/join", [](Call&) { return Refuse(-80001, "E_NO_CHAT", "They can't talk here."); });
    ForPlayer("GET social/graph/*/*", [this](Call& call) {
        Json friends = Json::List();
        for (const auto& [id, since] : call.player["friends"].AllMembers()) {
            const auto other = m_players.find(id);
            if (other == m_players.end() || call["show"] == "unregistered") continue;
            Json& one = friends.Add(Shown(other->second));
            one.Set("mode", "username");
            // Friends are named by username here, whichever mode the request itself used.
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
            // Unknown players and the sender himself are passed over and not counted in found.
            if (!other || other == &call.player) continue;
            ++found;
            const Json request = Json::Members{{"id", NewId()}, {"sender", Shown(call.player)}};
            // Stored under the sender, so asking again replaces the earlier request instead of
            // adding one.
            Member(*other, "friend_requests").Set(call.player["vantorix_id"].Text(), request);
            const Json told = Json::Members{{"req_id", request["id"]}, {"from", Shown(call.player)["attribs"]}};
            Notify(*other, Json::Members{{"msg", "friend_request"}, {"custom", told}});
        }
        return Reply({{"found", found}});
    });
    ForPlayer("GET social/graph/*/*/friend_requests", [](Call& call) {
        Json requests = Json::List();
        for (const auto& [from, request] : call.player["friend_requests"].AllMembers()) requests.Add(request);
        // Braced lists are evaluated from left to right, so the count is read before the list is
        // moved away.
        return Reply({{"count", requests.Count()}, {"requests", std::move(requests)}});
    });
    ForPlayer("POST social/graph/*/*/friend_requests/reply", [this](Call& call) {
        Json* other = Find(call["friend:mode"], call["friend:id"]);
        const std::string from = other ? (*other)["vantorix_id"].Text() : "";
        if (!call.player["friend_requests"].Has(from)) return Refuse(-30001, "E_NO_REQUEST", "He hasn't asked.");
        Member(call.player, "friend_requests").Remove(from);
        // Any reply but accept is a refusal, and the request is gone by now either way.
        if (call["reply"] != "accept") return Json::Object();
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
}
