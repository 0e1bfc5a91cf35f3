// Invitations to the game. Each has a code that tells by which invitation a player has come.
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"

namespace Servers {

// Lets a player invite others, and records later which player came by which invitation. Invite
// sorts the people asked for into three lists and stores a document for each new invitation, under
// its code. The trackback handler finds that document by the code and writes the newcomer's id
// into it.
static Json Invite(Call& call)
{
    constexpr int64_t lasts = 90 * 86400;
    DropOver(call.documents, "invite");
    Json lists = Json::Object();
    for (const char* name : {"new_invites", "already_invited", "existing_users"}) lists.Set(name, Json::List());
    const Json asked = call.Parsed("to");
    for (const Json& one : asked.AllItems()) {
        // Other fields must not get into the code, which is made from this text.
        const Json who = Pick(one, {"mode", "id"});
        if (who.Write().size() > Limits::invited) return Refuse(-50003, "E_TOO_LONG", "Nobody is called so.");
        // The same player inviting the same person gets the same code again, so a repeated
        // invitation finds the stored one and leaves its expiry as it was.
        const std::string code = Hidden(IdOf(call.player) + " " + who.Write());
        const bool isKnown = call.documents.Find("invite", code) != nullptr;
        const bool isPlayer = Players::Named(call.documents, who) != nullptr;
        Json& told = Member(lists, isPlayer ? "existing_users" : isKnown ? "already_invited" : "new_invites").Add(who);
        if (isPlayer) continue;
        told.Set("code", code);
        if (isKnown) continue;
        call.documents.Make("invite", code) =
            Json::Members{{"from", IdOf(call.player)}, {"to", who}, {"expires", Now() + lasts}};
    }
    const Documents::Condition ofPlayer{"from", "=", IdOf(call.player)};
    // One id beyond the limit is enough to tell that there are too many.
    if (call.documents.IdsWhere("invite", {ofPlayer}, Limits::invites + 1).size() > Limits::invites)
        return Refuse(-50001, "E_TOO_MANY", "The player has invited too many already.");
    return lists;
}

void ServeInvites(Operations& on)
{
    on.ForPlayer({"POST invites/*/*/send", List("to", Limits::peopleAtOnce, Player())}, Invite);
    on.For({"GET invites/trackback/*", Player()}, Who::IsChecked, [](Call& call) {
        const Json* player = Players::Named(call);
        Json* invite = call.documents.Change("invite", call.parts[0]);
        // An invitation counts for one player only: once "by" is set, its code is refused like an
        // unknown one.
        if (!player || !Players::IsTheirs(*player, call.device) || !invite || invite->Has("by"))
            return Refuse(-50002, "E_NO_INVITE", "There is no such invitation.");
        invite->Set("by", IdOf(*player));
        return Json::Object();
    });
}

}
