// Challenges: a player sets a score that another has to beat at any time.
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/clans/Groups.h"

namespace Servers {

/// Returns the challenge as the first or the second of its two players sees it.
static Json Sides(const Json& challenge, bool isFirst)
{
    const char *own = isFirst ? "from" : "to", *other = isFirst ? "to" : "from";
    const bool isOver = challenge["to"].Has("score");
    const auto sides = [](const Json& yours, const Json& theirs) {
        return Json::Members{{"you", yours}, {"oppn", theirs}};
    };
    const auto stateOf = [&](bool isTheirTurn) { return isOver ? "game_over" : isTheirTurn ? "play" : "waiting"; };
    Json told = Json::Members{{"sessid", challenge["id"]}};
    told.Set("states", sides(stateOf(!isFirst), stateOf(isFirst)));
    told.Set("score", sides(challenge[own]["score"], challenge[other]["score"]));
    told.Set("sess_scores", sides(challenge[own]["score"].Double(), challenge[other]["score"].Double()));
    return told;
}

static Json Answer(const Call& call, Json told, const Json& player)
{
    told.Set("sess_id", told["sessid"]);
    told.Set("custom", call.Named("custom:"));
    told.Set("your_profile_scores", player["profile_scores"]);
    return told;
}

static void Tell(const Call& call, const char* what, Json told, const Json& from, const Json& to)
{
    if (call["send_notification"] != "1") return;
    const Json custom = call.Named("custom:");
    for (const auto& [name, value] : custom.AllMembers())
        if (!told.Has(name)) told.Set(name, value);
    told.Set("from", Players::Flat(from));
    told.Set("score", told["score"]["oppn"]);
    told.Set("timestamp", Now());
    Players::Notify(call.documents, to, Json::Members{{"msg", what}, {"custom", std::move(told)}}, from);
}

/// Stores a player's score that an opponent has to beat. It replaces the player's last challenge for this opponent,
/// even if that wasn't tried yet.
static Json Challenge(Call& call)
{
    const Json* other = Players::Named(call, "oppn:");
    if (!other || other == &call.player) return Refuse(-10001, "E_NO_PROFILE", "There is no such opponent.");
    const std::string id = Hidden(IdOf(call.player) + " " + IdOf(*other));
    Json& challenge = call.documents.Make("challenge", id);
    challenge = Json::Members{{"id", id}};
    challenge.Set("from", Json::Members{{"id", IdOf(call.player)}, {"score", call.Amount("score")}});
    challenge.Set("to", Json::Members{{"id", IdOf(*other)}});
    Tell(call, "new_challenge", Sides(challenge, false), call.player, *other);
    return Answer(call, Sides(challenge, true), call.player);
}

static Json ReplyToChallenge(Call& call)
{
    const Json* player = Players::Find(call, call.parts[1], call.parts[2]);
    Json* challenge = call.documents.Change("challenge", call.parts[0]);
    if (!player || !Players::IsTheirs(*player, call.device)) return Groups::Denied("That is somebody else.");
    if (!challenge || (*challenge)["to"]["id"].Text() != IdOf(*player) || (*challenge)["to"].Has("score"))
        return Refuse(-40001, "E_NO_SESSION", "Nobody waits for that.");
    const double score = call.Amount("score"), first = (*challenge)["from"]["score"].Double();
    Member(*challenge, "to").Set("score", score);
    const auto resultOf = [](double own, double others) {
        return own > others ? "win" : own < others ? "loss" : "tie";
    };
    if (const Json* other = Players::Read(call.documents, (*challenge)["from"]["id"].Text())) {
        Json notice = Sides(*challenge, true);
        notice.Set("result", resultOf(first, score));
        Tell(call, "challenge_reply", std::move(notice), *player, *other);
    }
    Json answer = Answer(call, Sides(*challenge, false), *player);
    answer.Set("result", resultOf(score, first));
    return answer;
}

void ServeChallenges(Operations& on)
{
    const std::vector<Field> fields = {Line("oppn:mode"), Line("oppn:id"),
                                       Amount("score", -Call::mostNumber, Call::mostNumber), Line("send_notification"),
                                       Lines("custom:*", Limits::matchCustom).Times(50)};
    on.ForPlayer({"POST session/challenge/*/*/new", fields}, Challenge);
    on.For({"POST session/challenge/*/*/*/reply", fields}, Who::IsChecked, ReplyToChallenge);
}

}
