// A war is a league whose entry has "phases": minutes after its start. Before any other request is handled, rivals are
// chosen and wars are settled if they are due, so that no later request changes a war's result. Made-up alliances act
// whenever a request comes.
#include "server/wars/Wars.h"

#include "backend/ScoreNames.h"
#include "backend/clans/ClanLockKey.h"
#include "engine/data/Text.h"
#include "server/boards/Leagues.h"
#include "server/boards/Winnings.h"
#include "server/clans/Groups.h"
#include "server/wars/Sides.h"
#include "social/war/AllianceWarScoreInfo.h"
#include "social/war/FightScore.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <optional>

namespace Servers::Wars {

using enum eAllianceActivityCustomMessageState;

static int64_t SettledFrom(Documents& documents, const Json& league)
{
    return Leagues::ToldBy(documents, EndOf(league, "war_end_ts") + Leagues::onItsWay);
}

/// Posts a message to an alliance's feed in the name of its owner.
static void TellAlliance(Documents& documents, const std::string& id, eAllianceActivityCustomMessageState what,
                         const std::string& league, const std::vector<std::string>& fields)
{
    const Json* clan = documents.Find("clan", id);
    const Json* owner = clan ? Groups::OwnerOf(documents, *clan) : nullptr;
    if (owner) TellAlliance(documents, *clan, *owner, what, league, fields);
}

// --- Choosing rivals

/// Returns the average rating of the alliance's members.
static double StrengthOf(Documents& documents, const std::string& clan)
{
    const Json members = (*documents.Find("clan", clan))["members"];
    double sum = 0.0;
    for (const auto& [id, membership] : members.AllMembers())
        if (const Json* member = Players::Read(documents, id))
            sum += (*member)["profile_scores"][ScoreNames::rating].Double();
    return sum / static_cast<double>(std::max<size_t>(members.Count(), 1));
}

/// Returns the average rating of the clan's best wrestlers. Games report it for real players; made-up members only have
/// their defenders.
static double PrestigeOf(const Json& clan)
{
    double sum = 0.0, count = 0.0;
    for (const auto& [member, text] : clan["defenders"].AllMembers())
        for (const DefendingCharacterData& defender : PutUpBy(text)) {
            sum += defender.m_rating;
            ++count;
        }
    return count > 0.0 ? sum / count : clan["profile_scores"][ScoreNames::prestige].Double();
}

/// Whether most players of both alliances are at one address, so that somebody may fight against themselves.
static bool AreOfOneHome(Documents& documents, const Json& one, const Json& other)
{
    std::map<double, size_t> players;
    size_t all = 0;
    for (const Json* clan : {&one, &other}) {
        if ((*clan)["isMadeUp"].Bool()) return false;
        for (const auto& [id, membership] : (*clan)["members"].AllMembers())
            if (const Json* member = Players::Read(documents, id); member && !Players::IsMadeUp(*member))
                ++players[Players::HomeOf(*member)], ++all;
    }
    return std::ranges::any_of(players, [&](const auto& home) { return 2 * home.second > all; });
}

// member of a side whose war changes neither its rating nor its season, since its rival is of the same home
static constexpr const char* isAtHome = "isAtHome";

/// Makes two alliances rivals in a war.
static void Meet(Documents& documents, const std::string& league, const std::string& one, const std::string& other)
{
    for (const auto& [id, rival] : {std::pair(one, other), {other, one}}) {
        const Json &own = *documents.Find("clan", id), &known = *documents.Find("clan", rival);
        Json& side = SideToChange(documents, league, id);
        side.Set("status", 1); // marks the made-up alliance as enlisted, since it may have real members
        side.Set("isMadeUp", own["isMadeUp"].Bool());
        side.Set("rival", rival);
        if (AreOfOneHome(documents, own, known)) side.Set(isAtHome, true);
        // Stores the alliance's rating, and the name and prestige of its rival, with the war, since either alliance may
        // be deleted before the end.
        side.Set("rating", own["profile_scores"][ScoreNames::warRating].Double());
        side.Set("rivalName", known["name"]);
        side.Set("rivalPrestige", PrestigeOf(known));
        TellAlliance(documents, id, WAR_RIVAL, league, {known["name"].Text()});
        PutUpMadeUp(documents, league, id);
    }
}

/// Returns a made-up alliance that is about as strong as this one and doesn't take part yet; empty if there is none.
static std::string MadeUpRivalOf(Documents& documents, const std::string& league, const std::string& clan)
{
    const double strength = StrengthOf(documents, clan);
    std::vector<std::pair<double, std::string>> rivals;
    for (const std::string& id : documents.IdsWhere("clan", {{"made-up", "=", "true"}}, 100))
        if (SideIn(documents, league, id)["status"].Int() != 1)
            rivals.emplace_back(std::abs(StrengthOf(documents, id) - strength), id);
    return rivals.empty() ? "" : std::ranges::min(rivals).second;
}

/// Takes out two alliances whose owners are at the same address, and returns them; absent if there are none.
static std::optional<std::pair<std::string, std::string>> TakeNeighbours(Documents& documents,
                                                                         std::vector<std::string>& clans)
{
    std::map<double, std::string> byHome;
    for (const std::string& clan : clans) {
        const Json* owner = Groups::OwnerOf(documents, *documents.Find("clan", clan));
        if (!owner) continue;
        const auto [known, isFirst] = byHome.emplace(Players::HomeOf(*owner), clan);
        if (isFirst) continue;
        std::pair two(known->second, clan);
        std::erase_if(clans, [&](const std::string& each) { return each == two.first || each == two.second; });
        return two;
    }
    return {};
}

/// Pairs alliances with similar ratings, beginning with the lowest. Those of one address meet each other first, so that
/// nobody can be everybody's rival with many of them. The one that is left meets a made-up alliance of similar
/// strength, since new alliances have no rating yet. Pairs only some at a time, since all requests wait meanwhile.
/// Returns whether all have a rival now.
static bool PairSome(Documents& documents, const std::string& league)
{
    constexpr size_t atOnce = 20;
    const Ranking& alone = documents.RankingOf("war side", RatingsIn(league));
    std::vector<std::string> next;
    size_t left = alone.Count();
    for (; left > 0 && next.size() < atOnce; --left) {
        const std::string clan = (*documents.At(alone.At(left - 1)))["clan"].Text();
        if (documents.Find("clan", clan))
            next.push_back(clan);
        else
            RemoveSide(documents, league, clan);
    }
    while (const auto two = TakeNeighbours(documents, next)) Meet(documents, league, two->first, two->second);
    for (size_t i = 0; i + 1 < next.size(); i += 2) Meet(documents, league, next[i], next[i + 1]);
    if (left > 0) return false;
    if (next.size() % 2 == 1)
        if (const std::string rival = MadeUpRivalOf(documents, league, next.back()); !rival.empty())
            Meet(documents, league, next.back(), rival);
    return true;
}

// --- Counting captured nodes

static const AllianceWarScoreInfo& Rules()
{
    static const AllianceWarScoreInfo rules = AllianceWarScoreInfo::Load();
    return rules;
}

// Members of a side with what its members have done: the points for captured nodes, by node; how often each node was
// fought for; how many fights each member has begun, and how many defenders each has beaten.
static constexpr const char *captured = "nodes", *attempts = "attempts", *begun = "begun", *beaten = "beaten";

/// Counts a fight of the member, whose count in the side's record has this name. Returns false, and doesn't count it,
/// if there wasn't time for it since `begin`.
static bool CountFight(Json& side, const char* count, const std::string& member, int64_t begin)
{
    const int fights = side[count][member].Int() + 1;
    if (fights > Winnings::FightsIn(begin)) return false;
    Member(side, count).Set(member, fights);
    return true;
}

/// Returns the member's report as others may see it: with no more attempts than there were at the node, and without
/// damage if there was none.
static FightScore Believed(const Json& side, FightScore score)
{
    const int known = side[attempts][NameOf(score.node)].Int();
    score.attempts = std::min(score.attempts, std::max(known, 1));
    if (known == 0 && !score.isWon) score.damage = 0.0;
    return score;
}

/// Returns the points for a captured node, which follow from how often it was fought for. Nodes without a defender
/// bring what the member's game has reported, within the limits of what a node can bring.
static double PointsOf(const Json& side, const FightScore& score, bool isDefended)
{
    const AllianceWarScoreInfo& rules = Rules();
    const double least = rules.NodeTransitionValue;
    if (!isDefended) return std::clamp(score.points, least, least + rules.GetAttackBonus(0));
    return least + rules.GetAttackBonus(std::max(side[attempts][NameOf(score.node)].Int(), 1) - 1);
}

/// Counts each node once, for the member who has won it first. Returns false if there wasn't time for the fight.
static bool Capture(Documents& documents, const std::string& league, Json& side, const std::string& member,
                    const FightScore& score, int64_t begin)
{
    const std::string node = NameOf(score.node);
    if (!score.isWon || score.node >= nodes || side[captured].Has(node)) return true;
    const bool isDefended = DefenceOf(documents, side["rival"].Text(), league)[static_cast<size_t>(score.node)] > 0.0f;
    if (isDefended && !CountFight(side, beaten, member, begin)) return false;
    Member(side, captured).Set(node, PointsOf(side, score, isDefended));
    return true;
}

// member of a side with scores that have arrived after the war's end; they count after all if the servers' clock was
// ahead and is set back
static constexpr const char* late = "late";

Json Note(Documents& documents, const Json& player, const std::string& league, const std::string& packed)
{
    const Json war = Leagues::Find(documents, league);
    const bool isChange = (packed.starts_with('+') || packed.starts_with('-')) && Call::AmountIn(packed) != 0.0;
    if (isChange && EndOf(war, "war_end_ts") > 0)
        return Refuse(-20005, "E_SCORE", "A fight isn't added to another one.");
    const std::optional<FightScore> score = FightScore::Read(Call::AmountIn(packed));
    if (!score) return {}; // nothing to do without a score: the player only looks at the node
    if (Now() < EndOf(war, "defense_end_ts"))
        return Refuse(-20005, "E_SCORE", "Nobody can win anything before the battle.");
    const bool isOver = Now() > SettledFrom(documents, war);
    const Json* clan = Groups::Of(documents, player);
    if (!clan || SideIn(documents, league, IdOf(*clan)).IsNull())
        return isOver ? Json() : Refuse(-20004, "E_NO_SIDE", "The player's alliance isn't in that war.");
    Json& side = SideToChange(documents, league, IdOf(*clan));
    if (isOver) {
        Member(side, late).Set(IdOf(player) + " " + NameOf(score->node), packed);
        return {};
    }
    // Refuses a fight for a node that the alliance has just won. The member's game may not know yet that another member
    // has won it.
    if (score->isInFight && side["nodes"].Has(NameOf(score->node)))
        return Refuse(-20006, "E_NODE_WON", "The alliance has captured that node already.");
    // removes the player from the war's other alliances: only the last one that they have joined during the war pays
    // them
    for (const std::string& other : SidesOf(documents, league, player))
        if (other != IdOf(*clan)) Member(SideToChange(documents, league, other), "fighters").Remove(IdOf(player));
    Member(side, "fighters").Set(IdOf(player), true);
    const int64_t begin = std::max(EndOf(war, "defense_end_ts"), (*clan)["members"][IdOf(player)]["since"].Int64());
    // games take the node's lock before each fight
    const std::string lock = Text::Format("{0}:_{1}:{2}", league, ClanLockKey::warFight, score->node);
    const bool hasNode = (*clan)["locks"][lock]["by"].Text() == IdOf(player);
    if (score->isInFight && hasNode && CountFight(side, begun, IdOf(player), begin))
        Member(side, attempts).Set(NameOf(score->node), side[attempts][NameOf(score->node)].Int() + 1);
    if (!Capture(documents, league, side, IdOf(player), *score, begin))
        return Refuse(-20005, "E_SCORE", "Nobody can have won so much by now.");
    Leagues::ScoresIn(documents, ToChange(documents, player), league)
        .Set(ScoreNames::progress, Believed(side, *score).Pack());
    Publish(documents, IdOf(*clan), league, side);
    return {};
}

// --- Settling wars

/// Returns the change of an alliance's rating. `won`: 1 for a victory, 0.5 for a draw, 0 for a defeat. The expected
/// winner gains little, but something; larger alliances gain and lose more.
static double ChangeOfRating(const Json& clan, double rivalPrestige, double won)
{
    constexpr double leastForAVictory = 5.0;
    const AllianceWarScoreInfo& rules = Rules();
    const double apart = rivalPrestige - clan["profile_scores"][ScoreNames::prestige].Double();
    const double expected = 1.0 / (1.0 + std::pow(rules.C_const, apart / rules.Delta_P));
    const auto members = static_cast<double>(clan["members"].Count());
    const double change = (members * members / rules.F_const + rules.G_const) * (won - expected);
    return won == 1.0 ? std::max(change, leastForAVictory) : change;
}

/// Returns a reward of the league, as messages to players contain it. The alliance's tier decides which: the highest
/// one that its rating before the war reaches. `what`: "win", "lose", or "part" for taking part.
static std::string PayOf(const Json& league, const char* what, double ratingBefore)
{
    std::string pay;
    for (const Json& tier : league["pays"].AllItems())
        if (ratingBefore >= tier["from"].Double()) pay = tier[what].Text();
    return pay;
}

/// Returns the alliances whose sides wait for the next phase, which this key tells. Returns only a few at a time, since
/// all requests wait meanwhile; the next requests handle the others.
static std::vector<std::string> SomeWith(Documents& documents, const std::string& league, const char* key)
{
    constexpr size_t most = 100; // limit for the number of members of all returned sides together
    std::vector<std::string> sides;
    size_t members = 0;
    for (const std::string& id : SidesWith(documents, key, league, most)) {
        const Json* clan = documents.Find("clan", id);
        members += std::max(SideIn(documents, league, id)["fighters"].Count(), clan ? (*clan)["members"].Count() : 0);
        if (members > most && !sides.empty()) break;
        sides.push_back(id);
    }
    return sides;
}

static bool AreAllPast(Documents& documents, const std::string& league, const char* key)
{
    return SidesWith(documents, key, league, 1).empty();
}

static constexpr const char* gained = "gained"; // what the war has added to the rating of the side's alliance

/// Begins the battle for some sides, and returns whether it has begun for all: members with defenders count as
/// participants, even if they leave later.
static bool BeginSome(Documents& documents, const Json& league)
{
    const std::string& war = league["id"].Text();
    for (const std::string& id : SomeWith(documents, war, beforeBattle)) {
        PutUpTheRest(documents, war, id);
        Json& side = SideToChange(documents, war, id);
        side.Set(hasBegun, true);
        const Json* clan = documents.Find("clan", id);
        if (!clan) continue;
        LetStrongerDefend(documents, league, *clan);
        const Json& states = ReadPartOf(documents, *clan, "states")[Groups::keptTexts];
        for (const auto& [member, membership] : (*clan)["members"].AllMembers()) {
            const Json* player = Players::Read(documents, member);
            const auto hasPutUp = [&](const std::string& name) { return states.Has(KeyOf(war, name)); };
            if (player && std::ranges::any_of(Players::UserNamesOf(*player), hasPutUp))
                Member(side, "fighters").Set(member, true);
        }
    }
    return AreAllPast(documents, war, beforeBattle);
}

/// Tells all participants the result, and sends them the rewards of their alliance's tier. They may be in another
/// alliance by now.
static void TellFighters(Documents& documents, const Json& league, const Json& side, const std::string& alliance)
{
    const std::string& result = side["result"].Text();
    const double before = side["rating"].Double();
    std::vector<std::string> pays = {PayOf(league, "part", before),
                                     PayOf(league, result == "win" ? "win" : "lose", before)};
    std::erase(pays, "");
    Json texts = Json::Object();
    for (const auto& [language, words] : league["results"].AllMembers())
        texts.Set(language, Json::Members{{"rwd_name", words[result]},
                                          {"description",
                                           Text::Format(words["score"].Text(), side["score"].Int64(),
                                                        side["rivalScore"].Int64(), side["rivalName"].Text(),
                                                        side["nodes"].Count(), side["lostNodes"].Int(), alliance)}});
    for (const auto& [id, isOne] : side["fighters"].AllMembers()) {
        const Json* fighter = Players::Read(documents, id);
        if (!fighter || Players::IsMadeUp(*fighter)) continue;
        Json message = Json::Members{{"rwd_data", (pays.empty() ? "NO,,,," : "YES,,,,") + Text::Join(pays, "~")}};
        message.Set("texts", texts);
        Players::PutInInbox(documents, *fighter, league["id"].Text(), std::move(message));
    }
}

/// Adds to the alliance's score in each season that ranks alliances by their wars.
static void AddToSeasons(Documents& documents, Json& clan, const std::vector<Json>& seasons, double score)
{
    for (const Json& season : seasons) {
        Json& scores = Leagues::ScoresIn(documents, clan, season["id"].Text());
        scores.Set(ScoreNames::progress, scores[ScoreNames::progress].Double() + score);
    }
}

static std::vector<Json> SeasonsOf(Documents& documents, const Json& league)
{
    return Leagues::OfMode(documents, "ALLIANCE_WAR_SEASONS", EndOf(league, "war_end_ts"));
}

/// Ends the war for some sides, and returns whether it has ended for all.
static bool EndSome(Documents& documents, const Json& league)
{
    const std::string& war = league["id"].Text();
    const std::vector<Json> seasons = SeasonsOf(documents, league);
    for (const std::string& id : SomeWith(documents, war, beforeEnd)) {
        Json& side = SideToChange(documents, war, id);
        const Json& other = SideIn(documents, war, side["rival"].Text());
        const double score = ScoreOf(side), rivalScore = ScoreOf(other);
        side.Set(isSettled, true);
        side.Set("result", score > rivalScore ? "win" : score < rivalScore ? "lose" : "tie");
        side.Set("score", score);
        side.Set("rivalScore", rivalScore);
        side.Set("lostNodes", other["nodes"].Count());
        if (const Json* rival = documents.Find("clan", side["rival"].Text())) side.Set("rivalName", (*rival)["name"]);
        const Json* known = documents.Find("clan", id);
        TellFighters(documents, league, side, (known ? (*known)["name"] : other["rivalName"]).Text());
        Json* clan = documents.Change("clan", id);
        if (!clan) continue;
        clan->Set("lastWar", Pick(side, {"result", "score", "rivalScore", "rival", "rivalName"}));
        const double won = score > rivalScore ? 1.0 : score < rivalScore ? 0.0 : 0.5;
        const bool counts = !side[isAtHome].Bool();
        const double change = counts ? ChangeOfRating(*clan, side["rivalPrestige"].Double(), won) : 0.0;
        Json& scores = Member(*clan, "profile_scores");
        const double before = scores[ScoreNames::warRating].Double();
        const double rating = std::max(0.0, before + std::round(change));
        scores.Set(ScoreNames::warRating, rating);
        side.Set(gained, rating - before);
        if (counts) AddToSeasons(documents, *clan, seasons, score);
        TellAlliance(documents, id, WAR_RESULT, war,
                     {Text::Exact(score), Text::Exact(rivalScore), side["rivalName"].Text()});
    }
    return AreAllPast(documents, war, beforeEnd);
}

// --- Correcting a clock that was ahead

/// Undoes a side's result that was stored before the war's end.
static void TakeBackResult(Documents& documents, const Json& league, const std::string& id, Json& side)
{
    for (const auto& [fighter, isOne] : side["fighters"].AllMembers())
        if (const Json* player = Players::Read(documents, fighter))
            Players::TakeFromInbox(documents, *player, league["id"].Text());
    if (Json* clan = documents.Change("clan", id)) {
        Json& scores = Member(*clan, "profile_scores");
        scores.Set(ScoreNames::warRating, scores[ScoreNames::warRating].Double() - side[gained].Double());
        if (!side[isAtHome].Bool())
            AddToSeasons(documents, *clan, SeasonsOf(documents, league), -side["score"].Double());
        TakeBack(documents, *clan, WAR_RESULT, league["id"].Text());
    }
    for (const char* known : {isSettled, "result", "score", "rivalScore", "lostNodes", gained}) side.Remove(known);
}

/// Returns how many of the war's phases are over: enlisting, placing defenders, and the battle.
static int PhaseNow(Documents& documents, const Json& league)
{
    const int64_t now = Now();
    return now <= EndOf(league, "enlist_end_ts")    ? 0
           : now <= EndOf(league, "defense_end_ts") ? 1
           : now <= SettledFrom(documents, league)  ? 2
                                                    : 3;
}

/// Undoes what happened too early because the clock was wrong. It happens again at the right time.
static void OpenAgain(Documents& documents, const Json& league, Json& war, int phase)
{
    const std::string& id = league["id"].Text();
    std::vector<Json> told; // the scores that came too late
    for (const std::string& clan : SidesWith(documents, ofWar, id, std::numeric_limits<int64_t>::max())) {
        Json& side = SideToChange(documents, id, clan);
        if (phase < 3 && side.Has(isSettled)) TakeBackResult(documents, league, clan, side);
        if (phase < 3 && side.Has(late)) told.push_back(side[late]), side.Remove(late);
        if (phase < 2) side.Remove(hasBegun);
        if (phase > 0 || side["rival"].IsNull()) continue;
        if (const Json* known = documents.Find("clan", clan)) TakeBack(documents, *known, WAR_RIVAL, id);
        for (const char* ofRival : {"rival", "rivalName", "rivalPrestige", isAtHome}) side.Remove(ofRival);
        // removes made-up alliances; others have the member "by", who has enlisted them
        if (!side.Has("by")) RemoveSide(documents, id, clan);
    }
    if (phase < 3) war.Remove(isSettled);
    if (phase < 2) war.Remove(hasBegun);
    if (phase < 1) war.Remove("isPaired");
    for (const Json& scores : told)
        for (const auto& [by, packed] : scores.AllMembers())
            if (const Json* player = Players::Read(documents, by.substr(0, by.find(' '))))
                (void)Note(documents, *player, id, packed.Text());
}

// --- Regular duties

/// Does what is due for the war. If there is much to do, it does a part and returns false, since all requests wait
/// meanwhile.
static bool GoOn(Documents& documents, const Json& league)
{
    const std::string& id = league["id"].Text();
    const bool isOfEarlier = (*documents.Find("war", id)).Has("clans");
    Json& war = RecordOf(documents, id);
    if (isOfEarlier)
        return false; // its sides have got documents of their own, which can be searched once they are stored
    war.Set("ends", SettledFrom(documents, league));
    const int phase = PhaseNow(documents, league), before = war["phase"].Int();
    if (phase != before) war.Set("phase", phase);
    if (phase < before) OpenAgain(documents, league, war, phase);
    const auto isDone = [&](const char* mark, const auto& doSome) {
        if (!war[mark].Bool() && doSome()) war.Set(mark, true);
        return war[mark].Bool();
    };
    if (phase > 0 && !isDone("isPaired", [&] { return PairSome(documents, id); })) return false;
    if (phase > 1 && !isDone(hasBegun, [&] { return BeginSome(documents, league); })) return false;
    if (phase > 1) MoveMadeUp(documents, league);
    return phase <= 2 || isDone(isSettled, [&] { return EndSome(documents, league); });
}

Documents::Keys KeysOf(const Json& war)
{
    return {{"open", war[isSettled].Bool() ? 0.0 : 1.0}, {"ends", war["ends"].Double()}};
}

/// Returns wars that aren't settled, or were settled too early.
static std::vector<std::string> OpenWars(Documents& documents)
{
    constexpr int64_t most = 1000;
    std::vector<std::string> wars = documents.IdsWhere("war", {{"open", "=", 1.0}}, most);
    const auto early =
        documents.IdsWhere("war", {{"open", "=", 0.0}, {"ends", ">=", static_cast<double>(Now())}}, most);
    wars.insert(wars.end(), early.begin(), early.end());
    return wars;
}

void BeginAnew(Documents& documents, const Json& player)
{
    for (const std::string& id : OpenWars(documents))
        if (player["league_scores"].Has(id))
            Member(Member(*documents.Change("player", IdOf(player)), "league_scores"), id).Remove(ScoreNames::progress);
}

/// Removes some sides of the war, or the war after the last of them. Returns whether it is gone.
static bool RemoveSome(Documents& documents, const std::string& war)
{
    constexpr size_t atOnce = 100;
    const std::vector<std::string> clans = SidesWith(documents, ofWar, war, atOnce);
    for (const std::string& clan : clans) RemoveSide(documents, war, clan);
    if (clans.size() < atOnce) documents.Remove("war", war);
    return clans.size() < atOnce;
}

int64_t CatchUp(Documents& documents)
{
    constexpr int64_t most = 1000, keptFor = 7 * 86400;
    for (const std::string& id : OpenWars(documents)) {
        const Json league = Leagues::Find(documents, id);
        const bool isThere = EndOf(league, "war_end_ts") != 0; // false for a war whose league doesn't exist any more
        if (isThere ? !GoOn(documents, league) : !RemoveSome(documents, id)) return 0;
    }
    const auto over = static_cast<double>(Now() - keptFor);
    for (const std::string& id : documents.IdsWhere("war", {{"open", "=", 0.0}, {"ends", "<", over}}, most))
        if (!RemoveSome(documents, id)) return 0;

    int64_t next = std::numeric_limits<int64_t>::max();
    for (const Json& league : Leagues::All(documents))
        for (const int64_t moment :
             {EndOf(league, "enlist_end_ts"), EndOf(league, "defense_end_ts"), SettledFrom(documents, league)})
            if (moment >= Now()) next = std::min(next, moment + 1);
    return next;
}

}
