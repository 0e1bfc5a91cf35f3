// A war is a league whose entry has "phases": minutes after its beginning. Pairs are made and wars are settled when
// their time has come, before anybody can ask or change anything else: so each is reckoned as it was when it ended.
// Made-up alliances move whenever somebody looks.
#include "server/wars/Wars.h"

#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "server/Rooms.h"
#include "server/boards/Leagues.h"
#include "server/boards/Standings.h"
#include "server/clans/Groups.h"
#include "server/items/Wallets.h"
#include "social/alliance/AllianceMessage.h"
#include "social/war/ActiveMemberInfo.h"
#include "social/war/AllianceWarScoreInfo.h"
#include "social/war/FightScore.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace Servers {

using enum eAllianceActivityCustomMessageState;

static constexpr const char *rating = "x9", *position = "x10", *prestige = "x13";

/// Of a league that is one; the end of a phase, by its name.
static int64_t EndOf(const Json& league, const char* phase) { return league["configs"]["extras"][0][phase].Int64(); }

static int64_t SettledFrom(const Json& league) { return EndOf(league, "war_end_ts") + Leagues::onItsWay; }

/// In its feed, which each member reads in his language.
static void TellAlliance(Documents& documents, const Json& clan, const Json& by,
                         eAllianceActivityCustomMessageState what, const std::string& league,
                         const std::vector<std::string>& fields)
{
    Json told = Json::Members{{"customData", Text::Join(fields, "^")}, {"tag", AllianceMessage::TagOf(what, league)}};
    Groups::PutActivity(documents, clan, by, "CLAN_CUSTOM_MSG", std::move(told));
}

/// In the name of its owner.
static void TellAlliance(Documents& documents, const std::string& id, eAllianceActivityCustomMessageState what,
                         const std::string& league, const std::vector<std::string>& fields)
{
    const Json* clan = documents.Find("clan", id);
    const Json* owner = clan ? Groups::OwnerOf(documents, *clan) : nullptr;
    if (owner) TellAlliance(documents, *clan, *owner, what, league, fields);
}

// --- Who meets whom

/// Of its members, on average.
static double StrengthOf(Documents& documents, const std::string& clan)
{
    const Json members = (*documents.Find("clan", clan))["members"];
    double sum = 0.0;
    for (const auto& [id, membership] : members.AllMembers())
        if (const Json* member = Players::Read(documents, id)) sum += (*member)["profile_scores"]["hp"].Double();
    return sum / static_cast<double>(std::max<size_t>(members.Count(), 1));
}

/// Whom a member has put up where.
static std::vector<DefendingCharacterData> PutUpBy(const Json& text)
{
    std::vector<DefendingCharacterData> defenders = ActiveMemberInfo("", text.Text()).m_ListOfDefendingCharacters;
    for (DefendingCharacterData& defender : defenders) defender.Reckon(); // his game has told it
    return defenders;
}

/// Of its best wrestlers, on average. People's games tell it; made-up members have no others than those who defend.
static double PrestigeOf(const Json& clan)
{
    double sum = 0.0, count = 0.0;
    for (const auto& [member, text] : clan["defenders"].AllMembers())
        for (const DefendingCharacterData& defender : PutUpBy(text)) {
            sum += defender.m_rating;
            ++count;
        }
    return count > 0.0 ? sum / count : clan["profile_scores"][prestige].Double();
}

/// Those who are nearest in their rating meet. Who is left over meets made-up ones, if there are any: those who are as
/// strong, since a new alliance has no rating yet.
static void Pair(Documents& documents, const std::string& league, Json& war)
{
    std::vector<std::pair<double, std::string>> people, madeUp;
    for (const auto& [id, side] : war["clans"].AllMembers())
        if (const Json* clan = documents.Find("clan", id); clan && side["status"].Int() == 1)
            people.emplace_back((*clan)["profile_scores"][rating].Double(), id);
    for (const std::string& id : documents.IdsWhere("clan", {{"made-up", "=", "true"}}, 100))
        if (std::ranges::find(people, id, &std::pair<double, std::string>::second) == people.end())
            madeUp.emplace_back(StrengthOf(documents, id), id);
    std::ranges::sort(people);
    Json& clans = Member(war, "clans");
    const auto meet = [&](const std::string& one, const std::string& other) {
        for (const auto& [id, rival] : {std::pair(one, other), {other, one}}) {
            const Json& known = *documents.Find("clan", rival);
            Json& side = Member(clans, id);
            side.Set("status", 1); // a made-up one has people in it, too
            side.Set("rival", rival);
            // Either may be dissolved before the end.
            side.Set("rating", (*documents.Find("clan", id))["profile_scores"][rating].Double());
            side.Set("rivalName", known["name"]);
            side.Set("rivalPrestige", PrestigeOf(known));
            TellAlliance(documents, id, WAR_RIVAL, league, {known["name"].Text()});
        }
    };
    for (size_t i = 0; i + 1 < people.size(); i += 2) meet(people[i].second, people[i + 1].second);
    if (people.size() % 2 == 1 && !madeUp.empty()) {
        const double strength = StrengthOf(documents, people.back().second);
        const auto apart = [&](const auto& each) { return std::abs(each.first - strength); };
        meet(people.back().second, std::ranges::min_element(madeUp, {}, apart)->second);
    }
    war.Set("isPaired", true);
}

/// As games keep whom their players bring, and whom they put up where.
static std::string KeyOf(const std::string& league, const std::string& member)
{
    return league + ":_MemInfo-" + member;
}

bool Wars::IsOfWar(const std::string& key) { return Text::Contains(key, ":_MemInfo-") || key.ends_with(":_WarMap"); }

/// Nodes that made-up members leave to the people among them, a whole team to each.
static int RoomFor(Documents& documents, const Json& members)
{
    constexpr int team = 5;
    int room = 0;
    for (const auto& [id, membership] : members.AllMembers())
        if (const Json* member = Players::Read(documents, id); member && !Players::IsMadeUp(*member)) room += team;
    return room;
}

/// Made-up members defend as others do: games read it there. Some wait until the battle begins.
static void PutUpMadeUp(Documents& documents, const std::string& league, const Json& war)
{
    for (const auto& [id, side] : war["clans"].AllMembers()) {
        const Json* clan = documents.Find("clan", id);
        if (!clan || (*clan)["defenders"].Count() == 0) continue;
        Json& states = Member(PartOf(documents, *clan, "states"), Groups::keptTexts);
        const Json before = states;
        for (const auto& [key, state] : before.AllMembers())
            if (Wars::IsOfWar(key) && !key.starts_with(league + ":")) states.Remove(key); // an earlier one
        const int room = RoomFor(documents, (*clan)["members"]);
        int left = Wars::nodes;
        for (const auto& [member, text] : (*clan)["defenders"].AllMembers()) {
            left -= ActiveMemberInfo(member, text.Text()).DefendersPlaced();
            if (room == 0 || left >= room)
                states.Set(KeyOf(league, member), Json::Members{{"value", text}, {"time", TimeText()}});
        }
    }
}

// --- What they win

/// Won at once, whatever a game says that it has brought.
static double MostPoints()
{
    const AllianceWarScoreInfo rules = AllianceWarScoreInfo::Load();
    return rules.NodeTransitionValue + rules.GetAttackBonus(0);
}

/// As a side's record calls it.
static std::string NameOf(int node) { return Text::Format("{0:000}", node); }

/// Each node counts once, for whoever won it first.
static void Count(Json& side, const FightScore& score)
{
    if (!score.isWon || score.node >= Wars::nodes) return;
    const std::string node = NameOf(score.node);
    if (!Member(side, "nodes").Has(node)) Member(side, "nodes").Set(node, std::min(score.points, MostPoints()));
}

static double ScoreOf(const Json& side)
{
    double score = 0.0;
    for (const auto& [node, points] : side["nodes"].AllMembers()) score += points.Double();
    return score;
}

/// Where boards find it.
static void Publish(Documents& documents, const std::string& clan, const std::string& league, const Json& side)
{
    if (Json* found = documents.Change("clan", clan))
        Leagues::ScoresIn(documents, *found, league).Set(position, ScoreOf(side));
}

/// How strong whoever defends each node is; 0 where nobody does.
static std::array<float, Wars::nodes> DefenceOf(Documents& documents, const std::string& clan,
                                                const std::string& league)
{
    std::array<float, Wars::nodes> defence{};
    const Json* defended = documents.Find("clan", clan);
    if (!defended) return defence;
    const Json states = ReadPartOf(documents, *defended, "states")[Groups::keptTexts];
    for (const auto& [key, state] : states.AllMembers())
        if (key.starts_with(KeyOf(league, "")))
            for (const DefendingCharacterData& defender : PutUpBy(state["value"]))
                if (defender.m_NodeID >= 0 && defender.m_NodeID < Wars::nodes)
                    defence[static_cast<size_t>(defender.m_NodeID)] = defender.m_rating;
    return defence;
}

/// Those who have waited guard what is still free.
static void PutUpTheRest(Documents& documents, const std::string& league, const Json& war)
{
    for (const auto& [id, side] : war["clans"].AllMembers()) {
        const Json* clan = documents.Find("clan", id);
        if (!clan || (*clan)["defenders"].Count() == 0) continue;
        std::array<float, Wars::nodes> defence = DefenceOf(documents, id, league);
        Json& states = Member(PartOf(documents, *clan, "states"), Groups::keptTexts);
        for (const auto& [member, text] : (*clan)["defenders"].AllMembers()) {
            if (states.Has(KeyOf(league, member))) continue;
            ActiveMemberInfo waiting(member, text.Text());
            for (DefendingCharacterData& defender : waiting.m_ListOfDefendingCharacters) {
                const auto free = std::ranges::find(defence, 0.0f);
                defender.m_NodeID = free == defence.end() ? -1 : static_cast<int>(free - defence.begin());
                if (free != defence.end()) *free = defender.m_rating;
            }
            states.Set(KeyOf(league, member), Json::Members{{"value", waiting.Pack()}, {"time", TimeText()}});
        }
    }
}

/// From which nodes one comes to another one of the league's map. Absent where it has none.
static std::shared_ptr<EpisodeData> MapOf(const Json& league)
{
    const std::string& name = league["configs"]["custom"][0]["missionData"].Text();
    return name.empty() ? nullptr : EpisodeData::LoadFromFile(name);
}
static bool IsReached(const std::shared_ptr<EpisodeData>& map, int node, const Json& won)
{
    const EpisodeNode* place = map && map->GetDifficulty(0) ? map->GetDifficulty(0)->GetNode(node) : nullptr;
    return !place || place->IsReached([&](int before) { return won.Has(NameOf(before)); });
}

/// The next node that a made-up member wins: none whose defender is far too strong for his best.
static std::optional<FightScore> NextWin(const std::shared_ptr<EpisodeData>& map, const Json& won,
                                         const std::array<float, Wars::nodes>& defence, float best)
{
    constexpr double points = 110.0;
    constexpr float timesStronger = 2.0f; // that much more is beaten with some skill
    for (int node = 0; node < Wars::nodes; ++node) {
        const float defender = defence[static_cast<size_t>(node)];
        if (!won.Has(NameOf(node)) && IsReached(map, node, won) && defender <= best * timesStronger)
            return FightScore{
                .points = points, .node = node, .damage = 100.0, .isWon = true, .attempts = defender > best ? 2 : 1};
    }
    return {};
}

/// The first of those members who can wins a node, and is none of them any more.
static bool WinNode(Documents& documents, const Json& clan, const std::string& league, Json& side,
                    const std::shared_ptr<EpisodeData>& map, const std::array<float, Wars::nodes>& defence,
                    std::vector<std::string>& members)
{
    for (const std::string& member : members) {
        Json& fighter = *documents.Change("player", member);
        float best = 0.0f;
        for (const auto& each : PutUpBy(clan["defenders"][fighter["attribs"]["username"].Text()]))
            best = std::max(best, each.m_rating);
        const std::optional<FightScore> win = NextWin(map, side["nodes"], defence, best);
        if (!win) continue;
        Member(side, "nodes").Set(NameOf(win->node), win->points);
        Leagues::ScoresIn(documents, fighter, league).Set(position, win->Pack());
        std::erase(members, std::string(member));
        return true;
    }
    return false;
}

/// Made-up ones fight, too: now and then another member wins a node, half of them until the end. Games see it as they
/// see all others, by the members' scores. However often somebody looks, the same ones win the same nodes.
static void MoveMadeUp(Documents& documents, const Json& league, Json& war)
{
    const std::string& name = league["id"].Text();
    const int64_t begin = EndOf(league, "defense_end_ts"), end = EndOf(league, "war_end_ts");
    const double part =
        static_cast<double>(std::min(Now(), end) - begin) / static_cast<double>(std::max<int64_t>(1, end - begin));
    const Json clans = war["clans"];
    const std::shared_ptr<EpisodeData> map = MapOf(league);
    for (const auto& [id, side] : clans.AllMembers()) {
        const Json clan = documents.Find("clan", id) ? *documents.Find("clan", id) : Json();
        if (!clan["isMadeUp"].Bool()) continue;
        Json& own = Member(Member(war, "clans"), id);
        const std::array<float, Wars::nodes> defence = DefenceOf(documents, side["rival"].Text(), name);
        int won = 0;
        std::vector<std::string> others; // who haven't won anything yet
        for (const auto& [member, membership] : clan["members"].AllMembers()) {
            const Json* fighter = Players::Read(documents, member);
            if (!fighter || !Players::IsMadeUp(*fighter)) continue;
            (*fighter)["league_scores"][name].Has(position) ? (void)++won : others.push_back(member);
        }
        while (won < static_cast<int>(part * Wars::nodes / 2) &&
               WinNode(documents, clan, name, own, map, defence, others))
            ++won;
        Publish(documents, id, name, own);
    }
}

bool Wars::Note(Documents& documents, const Json& player, const std::string& league, const std::string& packed)
{
    const std::optional<FightScore> score = FightScore::Read(Call::AmountIn(packed));
    if (!score) return true; // he only looks
    const Json war = Leagues::Find(documents, league);
    const int64_t now = Now();
    if (now < EndOf(war, "defense_end_ts") || now > SettledFrom(war)) return true;
    const Json* clan = Groups::Of(documents, player);
    Json* all = documents.Change("war", league);
    if (!clan || !all || !(*all)["clans"].Has(IdOf(*clan))) return false;
    const Json clans = (*all)["clans"];
    for (const auto& [id, other] : clans.AllMembers()) // whoever has changed sides is paid for the last one
        if (other["fighters"].Has(IdOf(player)))
            Member(Member(Member(*all, "clans"), id), "fighters").Remove(IdOf(player));
    Json& side = Member(Member(*all, "clans"), IdOf(*clan));
    Member(side, "fighters").Set(IdOf(player), true);
    Count(side, *score);
    Publish(documents, IdOf(*clan), league, side);
    return true;
}

// --- Who has won

/// The expected side gains little by winning, but something; and a large alliance moves more than a small one.
static double ChangeOfRating(const Json& clan, double rivalPrestige, double won)
{
    constexpr double leastForAVictory = 5.0;
    const AllianceWarScoreInfo rules = AllianceWarScoreInfo::Load();
    const double apart = rivalPrestige - clan["profile_scores"][prestige].Double();
    const double expected = 1.0 / (1.0 + std::pow(rules.C_const, apart / rules.Delta_P));
    const auto members = static_cast<double>(clan["members"].Count());
    const double change = (members * members / rules.F_const + rules.G_const) * (won - expected);
    return won == 1.0 ? std::max(change, leastForAVictory) : change;
}

/// What the league pays for that in the alliance's tier, as a message gives it.
static std::string PayOf(const Json& league, const char* what, double ratingBefore)
{
    std::string pay;
    for (const Json& tier : league["pays"].AllItems())
        if (ratingBefore >= tier["from"].Double()) pay = tier[what].Text();
    return pay;
}

/// When the battle begins, whoever has put up somebody has his part in it, wherever he is in the end.
static void NoteDefenders(Documents& documents, const Json& league, Json& war)
{
    const Json clans = war["clans"];
    for (const auto& [id, side] : clans.AllMembers()) {
        const Json* clan = side["rival"].Text().empty() ? nullptr : documents.Find("clan", id);
        if (!clan) continue;
        const Json& states = ReadPartOf(documents, *clan, "states")[Groups::keptTexts];
        for (const auto& [member, membership] : (*clan)["members"].AllMembers()) {
            const Json* player = Players::Read(documents, member);
            const auto hasPutUp = [&](const std::string& name) { return states.Has(KeyOf(league["id"].Text(), name)); };
            if (player && std::ranges::any_of(Players::UserNamesOf(*player), hasPutUp))
                Member(Member(Member(war, "clans"), id), "fighters").Set(member, true);
        }
    }
    war.Set("hasBegun", true);
}

/// Whoever has defended or attacked reads who has won, and gets what his alliance's tier wins. He may belong to another
/// one by now.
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
        Players::PutInInbox(documents, *fighter, std::move(message));
    }
}

/// In the season that ran then, which ranks alliances by what their wars have brought.
static void AddToSeasons(Documents& documents, const std::string& clan, double score, int64_t time)
{
    for (const Json& season : Leagues::OfMode(documents, "ALLIANCE_WAR_SEASONS", time)) {
        Json& scores = Leagues::ScoresIn(documents, *documents.Change("clan", clan), season["id"].Text());
        scores.Set(position, scores[position].Double() + score);
    }
}

static void EndWar(Documents& documents, const Json& league, Json& war)
{
    MoveMadeUp(documents, league, war);
    const Json clans = war["clans"];
    std::vector<std::pair<std::string, double>> changes;
    for (const auto& [id, side] : clans.AllMembers()) {
        if (side["rival"].Text().empty()) continue;
        const double score = ScoreOf(side), other = ScoreOf(clans[side["rival"].Text()]);
        Json& result = Member(Member(war, "clans"), id);
        result.Set("result", score > other ? "win" : score < other ? "lose" : "tie");
        result.Set("score", score);
        result.Set("rivalScore", other);
        result.Set("lostNodes", clans[side["rival"].Text()]["nodes"].Count());
        if (const Json* rival = documents.Find("clan", side["rival"].Text())) result.Set("rivalName", (*rival)["name"]);
        const Json* known = documents.Find("clan", id);
        TellFighters(documents, league, result,
                     (known ? (*known)["name"] : clans[side["rival"].Text()]["rivalName"]).Text());
        Json* clan = documents.Change("clan", id);
        if (!clan) continue;
        clan->Set("lastWar", Pick(result, {"result", "score", "rivalScore", "rival", "rivalName"}));
        const double won = score > other ? 1.0 : score < other ? 0.0 : 0.5;
        changes.emplace_back(id, ChangeOfRating(*clan, side["rivalPrestige"].Double(), won));
        AddToSeasons(documents, id, score, EndOf(league, "war_end_ts"));
        TellAlliance(documents, id, WAR_RESULT, league["id"].Text(),
                     {Text::Exact(score), Text::Exact(other), result["rivalName"].Text()});
    }
    for (const auto& [id, change] : changes) {
        Json& scores = Member(*documents.Change("clan", id), "profile_scores");
        scores.Set(rating, std::max(0.0, scores[rating].Double() + std::round(change)));
    }
    war.Set("isSettled", true);
}

/// As it is by now.
static Json& WarOf(Documents& documents, const Json& league)
{
    Json& war = documents.Make("war", league["id"].Text());
    war.Set("ends", SettledFrom(league));
    const int64_t now = Now();
    if (now > EndOf(league, "enlist_end_ts") && !war["isPaired"].Bool()) {
        Pair(documents, league["id"].Text(), war);
        PutUpMadeUp(documents, league["id"].Text(), war);
    }
    if (now > EndOf(league, "defense_end_ts") && !war["hasBegun"].Bool()) {
        PutUpTheRest(documents, league["id"].Text(), war);
        NoteDefenders(documents, league, war);
    }
    if (now > EndOf(league, "defense_end_ts") && !war["isSettled"].Bool()) MoveMadeUp(documents, league, war);
    if (now > SettledFrom(league) && !war["isSettled"].Bool()) EndWar(documents, league, war);
    return war;
}

Documents::Keys Wars::KeysOf(const Json& war)
{
    return {{"open", war["isSettled"].Bool() ? 0.0 : 1.0}, {"ends", war["ends"].Double()}};
}

static std::vector<std::string> OpenWars(Documents& documents)
{
    constexpr int64_t most = 1000;
    return documents.IdsWhere("war", {{"open", "=", 1.0}}, most);
}

void Wars::BeginAnew(Documents& documents, const Json& player)
{
    for (const std::string& id : OpenWars(documents))
        if (player["league_scores"].Has(id))
            Member(Member(*documents.Change("player", IdOf(player)), "league_scores"), id).Remove(position);
}

int64_t Wars::CatchUp(Documents& documents)
{
    constexpr int64_t most = 1000, keptFor = 7 * 86400;
    for (const std::string& id : OpenWars(documents)) {
        const Json league = Leagues::Find(documents, id);
        if (EndOf(league, "war_end_ts") > 0)
            WarOf(documents, league);
        else
            documents.Remove("war", id); // nobody plays it any more
    }
    const auto over = static_cast<double>(Now() - keptFor);
    for (const std::string& id : documents.IdsWhere("war", {{"open", "=", 0.0}, {"ends", "<", over}}, most))
        documents.Remove("war", id);

    int64_t next = std::numeric_limits<int64_t>::max();
    for (const Json& league : Leagues::All(documents))
        for (const int64_t moment :
             {EndOf(league, "enlist_end_ts"), EndOf(league, "defense_end_ts"), SettledFrom(league)})
            if (moment >= Now()) next = std::min(next, moment + 1);
    return next;
}

// --- What is asked

/// In the form in which the game reads it.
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

/// A member asks for his clan, with the device's key as everywhere.
using Question = std::function<Json(Call& call, const Json& asked, const Json& league)>;
static void ForWar(Operations& on, const std::string& path, const Question& question)
{
    on.On("POST /qvgamesapi/" + path, Who::IsChecked, [question](Call& call) {
        const Json asked = Json::Parse(call.request.body).ValueOr(Json());
        Json* player = Players::Find(call.documents, "username", asked["userName"].Text());
        Json* clan = Groups::Find(call.documents, asked["clanId"].Text());
        const Json league = Leagues::Find(call.documents, asked["leagueId"].Text());
        Json answer;
        if (EndOf(league, "war_end_ts") == 0) {
            answer = Refuse(1001, "E_NO_WAR", "There is no such war.");
        } else if (!player || !Players::IsTheirs(*player, call.device) || !clan || !Groups::IsIn(*clan, *player)) {
            answer = Refuse(1002, "E_NO_MEMBER", "He isn't in that alliance.");
        } else {
            Call about = std::move(call).About(*player, *clan);
            answer = question(about, asked, league);
        }
        // Pairs that were made meanwhile stay, whatever the answer is.
        return HttpReply::Json(IsRefused(answer) ? answer.Write()
                                                 : Reply({{"status", "ok"}, {"data", answer}}).Write());
    });
}

static Json Participation(Call& call, const Json& league)
{
    const Json side = WarOf(call.documents, league)["clans"][IdOf(call.group)];
    const std::string& by = side["by"].Text();
    Json told = About(call.documents, call.group, league, by.empty() ? call.player["attribs"]["username"].Text() : by);
    told.Set("status", side["status"].Int() == 1 ? "1" : "0");
    return told;
}

static Json Enlist(Call& call, const Json& league, bool isIn)
{
    if (!Groups::May(call.group, call.player, "initiate_event"))
        return Refuse(1004, "E_NOT_ALLOWED", "Only those who lead it enlist an alliance.");
    if (Now() > EndOf(league, "enlist_end_ts")) return Refuse(1005, "E_TOO_LATE", "Nobody enlists any more.");
    Json& side = Member(Member(WarOf(call.documents, league), "clans"), IdOf(call.group));
    if (isIn != (side["status"].Int() == 1)) // else the answer got lost, or two were at it
        TellAlliance(call.documents, call.group, call.player, isIn ? WAR_ENLISTED : WAR_DELISTED, league["id"].Text(),
                     {});
    side.Set("status", isIn ? 1 : 0);
    side.Set("by", call.player["attribs"]["username"]);
    return Participation(call, league);
}

/// Whom a side meets, in the form in which the game reads it, too. He may have gone since.
static Json AboutRival(Documents& documents, const Json& side, const Json& league)
{
    const Json* rival = documents.Find("clan", side["rival"].Text());
    if (!rival) return Json::Members{{"clanId", side["rival"]}, {"clanName", side["rivalName"]}};
    Json told = About(documents, *rival, league, "");
    told.Set("userName", told["clanOwner"]);
    told.Set("customData", (*rival)["attributes"]["customData"]); // its crest
    return told;
}

/// How its war stands; until that begins for the alliance, how its last one has ended.
static Json Standing(Call& call, const Json& league)
{
    const Json clans = WarOf(call.documents, league)["clans"];
    Json side = clans[IdOf(call.group)];
    if (side["rival"].Text().empty()) side = call.group["lastWar"];
    const std::string id = side["rival"].Text();
    if (id.empty()) return Refuse(3001, "E_NO_RESULT", "There is none.");
    if (!side.Has("result")) {
        side.Set("score", ScoreOf(side));
        side.Set("rivalScore", ScoreOf(clans[id]));
    }
    Json told =
        Json::Members{{"warResult", side["result"]}, {"lbScore", side["score"]}, {"oppnScore", side["rivalScore"]}};
    told.Set("opponentInfo", AboutRival(call.documents, side, league));
    return told;
}

void ServeWars(Operations& on)
{
    on.OnTime(Wars::CatchUp);
    on.OnTime(Standings::CatchUp); // once the last wars of a season count
    ForWar(on, "userParticipate/participate",
           [](Call& call, const Json&, const Json& league) { return Enlist(call, league, true); });
    ForWar(on, "userParticipate/update", [](Call& call, const Json& asked, const Json& league) {
        return Enlist(call, league, asked["status"].Text() == "1");
    });
    ForWar(on, "userParticipate/get",
           [](Call& call, const Json&, const Json& league) { return Participation(call, league); });
    ForWar(on, "fetchOpponentInfo", [](Call& call, const Json&, const Json& league) {
        const Json& war = WarOf(call.documents, league);
        const Json& side = war["clans"][IdOf(call.group)];
        if (!war["isPaired"].Bool()) return Refuse(1011, "E_NOT_YET", "Rivals are still looked for.");
        if (side["rival"].Text().empty()) return Refuse(1012, "E_NO_RIVAL", "Nobody is left to meet.");
        Json told = AboutRival(call.documents, side, league);
        told.Set("matchMakingStatus", "1");
        return told;
    });
    ForWar(on, "fetchWarStanding", [](Call& call, const Json&, const Json& league) { return Standing(call, league); });
    ForWar(on, "fetchWarResult", [](Call& call, const Json&, const Json& league) {
        const Json side = WarOf(call.documents, league)["clans"][IdOf(call.group)];
        if (!side.Has("result")) return Refuse(3001, "E_NO_RESULT", "There is none.");
        Json told = About(call.documents, call.group, league, call.player["attribs"]["username"].Text());
        told.Set("warResult", side["result"]);
        told.Set("lbScore", side["score"]);
        told.Set("oppnScore", side["rivalScore"]);
        return told;
    });
}

}
