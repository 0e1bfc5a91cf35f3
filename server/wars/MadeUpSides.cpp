// The defenders of made-up members in wars, and the nodes that these members win.
#include "backend/ScoreNames.h"
#include "fight/episodes/EpisodeData.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"
#include "server/wars/Sides.h"
#include "social/war/FightScore.h"

#include <algorithm>
#include <array>

namespace Servers::Wars {

/// Returns how many nodes the alliance's made-up members leave free: enough for a whole team of each real player.
static int RoomFor(Documents& documents, const Json& members)
{
    int room = 0;
    for (const auto& [id, membership] : members.AllMembers())
        if (const Json* member = Players::Read(documents, id); member && !Players::IsMadeUp(*member))
            room += static_cast<int>(team);
    return room;
}

void PutUpMadeUp(Documents& documents, const std::string& league, const std::string& clan)
{
    const Json& own = *documents.Find("clan", clan);
    if (own["defenders"].Count() == 0) return;
    Json& states = Member(PartOf(documents, own, "states"), Groups::keptTexts);
    RemoveIf(states, [&](const std::string& key, const auto&) {
        // Whether the text belongs to an earlier war, so that it can be removed.
        return IsOfWar(key) && !key.starts_with(league + ":");
    });
    const int room = RoomFor(documents, own["members"]);
    int left = nodes;
    for (const auto& [member, text] : own["defenders"].AllMembers()) {
        left -= ActiveMemberInfo(member, text.Text()).DefendersPlaced();
        if (room == 0 || left >= room)
            states.Set(KeyOf(league, member), Json::Members{{"value", text}, {"time", TimeText()}});
    }
}

std::array<float, nodes> DefenceOf(Documents& documents, const std::string& clan, const std::string& league)
{
    std::array<float, nodes> defence{};
    const Json* defended = documents.Find("clan", clan);
    if (!defended) return defence;
    const Json states = ReadPartOf(documents, *defended, "states")[Groups::keptTexts];
    for (const auto& [key, state] : states.AllMembers())
        if (key.starts_with(KeyOf(league, "")))
            for (const DefendingCharacterData& defender : PutUpBy(state["value"]))
                if (defender.m_NodeID >= 0 && defender.m_NodeID < nodes)
                    // a wrestler of a newer game, whose rating isn't known, is a defender, too
                    defence[static_cast<size_t>(defender.m_NodeID)] = std::max(defender.m_rating, 1.0f);
    return defence;
}

void PutUpTheRest(Documents& documents, const std::string& league, const std::string& clan)
{
    const Json* own = documents.Find("clan", clan);
    if (!own || (*own)["defenders"].Count() == 0) return;
    std::array<float, nodes> defence = DefenceOf(documents, clan, league);
    Json& states = Member(PartOf(documents, *own, "states"), Groups::keptTexts);
    for (const auto& [member, text] : (*own)["defenders"].AllMembers()) {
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

/// Returns the league's map, which tells how nodes are connected. Null if the league has none.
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

/// Returns the next node that a made-up member wins. Nodes whose defender is far too strong for the member's best
/// wrestler are left out.
static std::optional<FightScore> NextWin(const std::shared_ptr<EpisodeData>& map, const Json& won,
                                         const std::array<float, nodes>& defence, float best)
{
    constexpr double points = 110.0;
    constexpr float timesStronger = 2.0f; // a defender who is this many times stronger can still be beaten
    for (int node = 0; node < nodes; ++node) {
        const float defender = defence[static_cast<size_t>(node)];
        if (!won.Has(NameOf(node)) && IsReached(map, node, won) && defender <= best * timesStronger)
            return FightScore{
                .points = points, .node = node, .damage = 100.0, .isWon = true, .attempts = defender > best ? 2 : 1};
    }
    return {};
}

/// Lets the first of these members who can win a node do so, and removes that member from the list. Returns false if
/// none can.
static bool WinNode(Documents& documents, const Json& clan, const std::string& league, Json& side,
                    const std::shared_ptr<EpisodeData>& map, const std::array<float, nodes>& defence,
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
        Leagues::ScoresIn(documents, fighter, league).Set(ScoreNames::progress, win->Pack());
        std::erase(members, std::string(member));
        return true;
    }
    return false;
}

void MoveMadeUp(Documents& documents, const Json& league)
{
    constexpr int64_t most = 100;
    const std::string& name = league["id"].Text();
    const Json* war = documents.Find("war", name);
    if (!war || !(*war)[hasBegun].Bool()) return;
    const int64_t begin = EndOf(league, "defense_end_ts"), end = EndOf(league, "war_end_ts");
    const double part =
        static_cast<double>(std::min(Now(), end) - begin) / static_cast<double>(std::max<int64_t>(1, end - begin));
    std::shared_ptr<EpisodeData> map; // the war's map; read only once, and only if a made-up alliance is at war
    for (const std::string& id : SidesWith(documents, ofMadeUp, name, most)) {
        const Json* found = documents.Find("clan", id);
        if (!found) continue;
        const Json clan = *found;
        if (!map) map = MapOf(league);
        Json& own = SideToChange(documents, name, id);
        const std::array<float, nodes> defence = DefenceOf(documents, own["rival"].Text(), name);
        int won = 0;
        std::vector<std::string> others; // the members who haven't won anything in this war yet
        for (const auto& [member, membership] : clan["members"].AllMembers()) {
            const Json* fighter = Players::Read(documents, member);
            if (!fighter || !Players::IsMadeUp(*fighter)) continue;
            (*fighter)["league_scores"][name].Has(ScoreNames::progress) ? (void)++won : others.push_back(member);
        }
        while (won < static_cast<int>(part * nodes / 2) && WinNode(documents, clan, name, own, map, defence, others))
            ++won;
        Publish(documents, id, name, own);
    }
}

}
