// Friends at the servers, and requests for friendship.
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"

namespace Servers {

// Registers the operations by which players list their friends, ask for friendship, and answer or
// end it. A request is stored with the asked player, under the asker's id, until it is answered.
// Accepting turns it into an entry in `friends` of both players, and unfriending removes both
// entries, since each player's list is read from their own document alone.
void ServeFriends(Operations& on)
{
    on.ForPlayer({"GET social/graph/*/*", Pages(), Line("show")}, [](Call& call) {
        Json friends = Json::List();
        // Friends are all reported as registered below, so a question for unregistered ones gets
        // an empty list.
        const Json ids = call["show"] == "unregistered" ? Json::List() : KeysOf(call.player["friends"]);
        for (const Json& id : Page(ids.AllItems(), call)) {
            const Json* other = Players::Read(call.documents, id.Text());
            if (!other) continue;
            Json& one = friends.Add(Players::Shown(*other));
            one.Set("mode", "username");
            one.Set("id", one["attribs"]["username"]);
            one.Set("status", "registered");
        }
        return Reply({{"friends", std::move(friends)}});
    });
    on.ForPlayer(
        {"POST social/graph/*/*/friend_requests", List("friends", Limits::peopleAtOnce, Player())}, [](Call& call) {
            const Json asked = call.Parsed("friends");
            std::vector<const Json*> others = Players::AllNamed(call.documents, asked);
            // Nobody can ask themselves. This compares addresses, so it relies on AllNamed
            // pointing to the same object as `call.player`.
            std::erase(others, &call.player);
            for (const Json* other : others) {
                // Asking again keeps the first request with its id, and sends no second
                // notification.
                if ((*other)["friend_requests"].Has(IdOf(call.player))) continue;
                const std::string id = NewId();
                Json& waiting = Member(ToChange(call.documents, *other), "friend_requests");
                Players::MakeRoomIn(call.documents, waiting, Limits::friendRequests);
                waiting.Set(IdOf(call.player), Json::Members{{"id", id}});
                const Json told = Json::Members{{"req_id", id}, {"from", Players::Shown(call.player)["attribs"]}};
                Players::Notify(call.documents, *other, Json::Members{{"msg", "friend_request"}, {"custom", told}},
                                call.player);
            }
            // Counts those who had been asked before, too: if three players are found, one being
            // the asker and one already asked, the reply says 2 although one request is new.
            return Reply({{"found", others.size()}});
        });
    on.ForPlayer("GET social/graph/*/*/friend_requests", [](Call& call) {
        Json requests = Json::List();
        for (const auto& [from, request] : call.player["friend_requests"].AllMembers())
            if (const Json* sender = Players::Read(call.documents, from))
                requests.Add(Json::Members{{"id", request["id"]}, {"sender", Players::Shown(*sender)}});
        // Values in braces are evaluated from left to right, so the count is taken before the list
        // is moved away.
        return Reply({{"count", requests.Count()}, {"requests", std::move(requests)}});
    });
    on.ForPlayer({"POST social/graph/*/*/friend_requests/reply", Player("friend:"), Line("req_id"), Line("reply")},
                 [](Call& call) {
                     const Json* other = Players::Named(call, "friend:");
                     Json& player = ToChange(call.documents, call.player);
                     // The condition itself removes the request, whatever the reply is. A second
                     // reply is therefore refused, and nobody becomes a friend without having
                     // asked.
                     if (!other || !Member(player, "friend_requests").Remove(IdOf(*other)))
                         return Refuse(-30001, "E_NO_REQUEST", "There is no such request.");
                     // Anything but "accept" declines; the request is already gone by now.
                     if (call["reply"] != "accept") return Json::Object();
                     Member(player, "friends").Set(IdOf(*other), TimeText());
                     Member(ToChange(call.documents, *other), "friends").Set(IdOf(call.player), TimeText());
                     return Json::Object();
                 });
    on.ForPlayer({"POST social/graph/*/*/friend_requests/unfriend", Player("friend:"), Line("confirm")},
                 [](Call& call) {
                     const Json* other = Players::Named(call, "friend:");
                     if (!other) return Refuse(-10001, "E_NO_PROFILE", "There is nobody of that name.");
                     // Removing doesn't check whether the two were friends, so repeating this
                     // succeeds as well.
                     Member(ToChange(call.documents, call.player), "friends").Remove(IdOf(*other));
                     Member(ToChange(call.documents, *other), "friends").Remove(IdOf(call.player));
                     return Json::Object();
                 });
}

}
