// Sponsored events: leagues for which players enter their name, email address and phone number. These are stored here,
// together with the players' results.
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/boards/Leagues.h"

#include <algorithm>

namespace Servers {

static bool IsSponsored(const Json& league)
{
    return std::ranges::any_of(league["configs"]["custom"].AllItems(),
                               [](const Json& custom) { return custom["isSponsored"].Text() == "true"; });
}

/// Adds an operation that stores these fields of the request, unchanged, for a player in a sponsored league. With
/// `isFirst`, they are the player's first entry there; otherwise, players without an entry are refused.
static void KeepAbout(Operations& on, const std::string& path, std::vector<const char*> fields, bool isFirst)
{
    on.On("POST /qvgamesapi/" + path, Who::IsChecked, [=](Call& call) {
        constexpr size_t longest = 200;
        const Json asked = Json::Parse(call.request.body).ValueOr(Json());
        const Json* player = Players::Find(call.documents, "username", asked["vxUserName"].Text());
        const Json league = Leagues::Find(call.documents, asked["vxLeagueId"].Text());
        bool isSound =
            player && Players::IsTheirs(*player, call.device) && IsSponsored(league) && Leagues::Runs(league);
        for (const char* field : fields)
            isSound &= !asked[field].Text().empty() && asked[field].Text().size() <= longest;
        const std::string& id = league["id"].Text();
        if (!isSound || (!isFirst && !ReadPartOf(call.documents, *player, "sponsors").Has(id)))
            return HttpReply::Json(R"({"status":"error"})");
        Json& kept = Member(PartOf(call.documents, *player, "sponsors"), id);
        for (const char* field : fields) kept.Set(field, asked[field].Text());
        return HttpReply::Json(R"({"status":"ok"})");
    });
}

void ServeSponsors(Operations& on)
{
    KeepAbout(on, "leaguePromo", {"name", "email", "mob"}, true);
    KeepAbout(on, "setLeaguePromoScore", {"score", "fightWinCount", "lbId", "totalFightTime"}, false);
}

}
