// Games' requests about wars: enlisting, the rival, and the standing.
#include "backend/ScoreNames.h"
#include "engine/base/Contains.h"
#include "server/Rooms.h"
#include "server/boards/Contributions.h"
#include "server/boards/LateScores.h"
#include "server/boards/Leagues.h"
#include "server/boards/Standings.h"
#include "server/clans/Groups.h"
#include "server/wars/Sides.h"

namespace Servers {

using enum eAllianceActivityCustomMessageState;

/// Returns the enlistment in the form that games read.
static Json About(Documents& documents, const Json& clan, const Json& league, const std::string& userName)
{
    Json told = Json::Members{{"userName", userName}, {"clanId", clan["id"]}, {"clanName", clan["name"]}};
    told.Set("clanTag", clan["attributes"]["tag"]);
    told.Set("clanPrivacy", clan["membership"]);
    told.Set("clanOwner", Groups::Told(documents, clan)["owner"]["attribs"]["username"]);
    told.Set("leagueId", league["id"]);
    told.Set("timestamp", Now());
    return told;
}

/// Answers a request of a member about a war of the member's clan.
using Question = std::function<Json(Call& call, const Json& league)>;
static void ForWar(Operations& on, Route route, const Question& question)
{
    const std::vector<Field> game = {Line("gameId"), Line("uniqueId"), Line("version")};
    const std::vector<Field> clan = {Line("clanId"), Line("clanName"), Line("clanTag"), Line("clanPrivacy"),
                                     Line("clanOwner")};
    route.path = "POST /qvgamesapi/" + route.path;
    for (const std::vector<Field>& fields : {game, clan, {Line("userName"), Line("leagueId")}}) route.Add(fields);
    on.On(route, Who::IsChecked, [question](Call& call) {
        const Json* player = Players::Find(call.documents, "username", call["userName"]);
        const Json* clan = Groups::Find(call.documents, call["clanId"]);
        const Json league = Leagues::Find(call.documents, call["leagueId"]);
        Json answer;
        if (Wars::EndOf(league, "war_end_ts") == 0) {
            answer = Refuse(1001, "E_NO_WAR", "There is no such war.");
        } else if (!player || !Players::IsTheirs(*player, call.device) || !clan || !Groups::IsIn(*clan, *player)) {
            answer = Refuse(1002, "E_NO_MEMBER", "The player isn't in that alliance.");
        } else {
            Wars::MoveMadeUp(call.documents, league);
            Call about = std::move(call).About(*player, *clan);
            answer = question(about, league);
        }
        // This form of answer stores the changed data even if the request is refused: alliances may have been paired
        // before it was handled.
        return HttpReply::Json(IsRefused(answer) ? answer.Write()
                                                 : Reply({{"status", "ok"}, {"data", answer}}).Write());
    });
}

static const Json& SideOf(const Call& call, const Json& league)
{
    return Wars::SideIn(call.documents, league["id"].Text(), IdOf(call.group));
}

static Json Participation(Call& call, const Json& league)
{
    const Json& side = SideOf(call, league);
    const std::string& by = side["by"].Text();
    Json told = About(call.documents, call.group, league, by.empty() ? call.player["attribs"]["username"].Text() : by);
    told.Set("status", side["status"].Int() == 1 ? "1" : "0");
    return told;
}

static Json Enlist(Call& call, const Json& league, bool isIn)
{
    if (!Groups::May(call.group, call.player, "initiate_event"))
        return Refuse(1004, "E_NOT_ALLOWED", "Only those who lead it enlist an alliance.");
    if (Now() > Wars::EndOf(league, "enlist_end_ts")) return Refuse(1005, "E_TOO_LATE", "Nobody enlists any more.");
    // A made-up alliance takes everybody in, so a guest can't take the others out of their war: it stays enlisted until
    // all who have enlisted it want to leave.
    const std::string self = IdOf(call.player);
    if (call.group["isMadeUp"].Bool()) {
        Json& side = Wars::SideToChange(call.documents, league["id"].Text(), IdOf(call.group));
        Json& wishes = Member(side, "wishes");
        const bool isBy = wishes.Count() == 0 &&
                          Contains(Players::UserNamesOf(call.player), side["by"].Text()); // noted by earlier versions
        if (!isIn && side["status"].Int() == 1 && !wishes.Has(self) && !isBy)
            return Refuse(1004, "E_NOT_ALLOWED", "Only those who have enlisted it can change that.");
        isIn ? (void)wishes.Set(self, true) : (void)wishes.Remove(self);
        isIn = wishes.Count() > 0;
    }
    // Does nothing if the alliance already is or isn't enlisted: the request was repeated, or two leaders have sent it.
    // The second one isn't who has enlisted it.
    if (isIn == (SideOf(call, league)["status"].Int() == 1)) return Participation(call, league);
    Json& side = Wars::SideToChange(call.documents, league["id"].Text(), IdOf(call.group));
    Wars::TellAlliance(call.documents, call.group, call.player, isIn ? WAR_ENLISTED : WAR_DELISTED, league["id"].Text(),
                       {});
    side.Set("status", isIn ? 1 : 0);
    side.Set("by", call.player["attribs"]["username"]);
    side.Set("isMadeUp", call.group["isMadeUp"].Bool());
    side.Set("rating", call.group["profile_scores"][ScoreNames::warRating].Double());
    return Participation(call, league);
}

/// Returns the rival in the form that games read. The rival may have been deleted since.
static Json AboutRival(Documents& documents, const Json& side, const Json& league)
{
    const Json* rival = documents.Find("clan", side["rival"].Text());
    if (!rival) return Json::Members{{"clanId", side["rival"]}, {"clanName", side["rivalName"]}};
    Json told = About(documents, *rival, league, "");
    told.Set("userName", told["clanOwner"]);
    told.Set("customData", (*rival)["attributes"]["customData"]); // adds the rival's crest
    return told;
}

/// Returns the war's standing. Until the alliance has a rival in this war, returns the result of the alliance's last
/// war.
static Json Standing(Call& call, const Json& league)
{
    Json side = SideOf(call, league);
    if (side["rival"].Text().empty()) side = call.group["lastWar"];
    const std::string id = side["rival"].Text();
    if (id.empty()) return Refuse(3001, "E_NO_RESULT", "There is none.");
    if (!side.Has("result")) {
        side.Set("score", Wars::ScoreOf(side));
        side.Set("rivalScore", Wars::ScoreOf(Wars::SideIn(call.documents, league["id"].Text(), id)));
    }
    Json told =
        Json::Members{{"warResult", side["result"]}, {"lbScore", side["score"]}, {"oppnScore", side["rivalScore"]}};
    told.Set("opponentInfo", AboutRival(call.documents, side, league));
    return told;
}

void ServeWars(Operations& on)
{
    on.OnTime(Contributions::CatchUp);
    on.OnTime(LateScores::CatchUp);
    on.OnTime(Wars::CatchUp);
    on.OnTime(Standings::CatchUp); // settles leagues after the wars, so that the last wars of a season count
    ForWar(on, {"userParticipate/participate", Line("status")},
           [](Call& call, const Json& league) { return Enlist(call, league, true); });
    ForWar(on, {"userParticipate/update", Line("status")},
           [](Call& call, const Json& league) { return Enlist(call, league, call["status"] == "1"); });
    ForWar(on, "userParticipate/get", [](Call& call, const Json& league) { return Participation(call, league); });
    ForWar(on, "fetchOpponentInfo", [](Call& call, const Json& league) {
        const Json& side = SideOf(call, league);
        if (side["rival"].Text().empty()) {
            const Json* war = call.documents.Find("war", league["id"].Text());
            const bool isOver = war ? (*war)["isPaired"].Bool() : Now() > Wars::EndOf(league, "enlist_end_ts");
            return isOver ? Refuse(1012, "E_NO_RIVAL", "Nobody is left to meet.")
                          : Refuse(1011, "E_NOT_YET", "Rivals are still looked for.");
        }
        Json told = AboutRival(call.documents, side, league);
        told.Set("matchMakingStatus", "1");
        return told;
    });
    ForWar(on, "fetchWarStanding", [](Call& call, const Json& league) { return Standing(call, league); });
    ForWar(on, "fetchWarResult", [](Call& call, const Json& league) {
        const Json& side = SideOf(call, league);
        if (!side.Has("result")) return Refuse(3001, "E_NO_RESULT", "There is none.");
        Json told = About(call.documents, call.group, league, call.player["attribs"]["username"].Text());
        told.Set("warResult", side["result"]);
        told.Set("lbScore", side["score"]);
        told.Set("oppnScore", side["rivalScore"]);
        return told;
    });
}

}
