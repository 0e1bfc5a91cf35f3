#include "server/clans/DefenderTexts.h"

#include "engine/base/Contains.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"
#include "server/wars/Sides.h"

#include <algorithm>
#include <map>
#include <set>

namespace Servers {

/// Returns the texts about defenders, by their keys, once `sent`, the texts from the player's game, are stored.
static std::map<std::string, std::string> TeamsAfter(const Json& kept, const Json& sent)
{
    std::map<std::string, std::string> teams;
    for (const auto& [key, text] : kept.AllMembers())
        if (Wars::TeamOf(key)) teams[key] = text["value"].Text();
    for (const Json& entry : sent.AllItems())
        if (const std::string out = Saves::TakenOut(entry); !out.empty())
            teams.erase(out);
        else if (const std::string& key = entry["key"].Text(); Wars::TeamOf(key))
            teams[key] = entry["value"].Text();
    return teams;
}

/// Returns which defenders of other members will hold nodes in each league once these texts are stored. Only one
/// defender counts at each node: the one whose text has the first key in the alphabet, as in the games.
static std::map<std::string, std::multiset<std::string>> HeldByOthers(const Json& player,
                                                                      const std::map<std::string, std::string>& teams)
{
    const std::vector<std::string> names = Players::UserNamesOf(player);
    std::map<std::string, std::set<int>> taken;
    std::map<std::string, std::multiset<std::string>> held;
    for (const auto& [key, text] : teams) {
        const auto [league, member] = *Wars::TeamOf(key);
        for (DefendingCharacterData& defender : Wars::PutUpBy(text)) {
            if (defender.m_NodeID < 0 || !taken[league].insert(defender.m_NodeID).second) continue;
            defender.m_NodeID = -1;
            if (!Contains(names, member)) held[league].insert(member + " " + defender.Pack());
        }
    }
    return held;
}

/// Whether the sent texts take defenders of other members off the map of a running war. Members may exchange the places
/// of defenders.
static bool TakesDefendersAway(const Call& call, const Json& kept, const Json& sent)
{
    const auto isTeam = [](const Json& entry) { return Wars::TeamOf(entry["key"].Text()).has_value(); };
    if (std::ranges::none_of(sent.AllItems(), isTeam)) return false;
    const auto before = HeldByOthers(call.player, TeamsAfter(kept, {}));
    auto after = HeldByOthers(call.player, TeamsAfter(kept, sent));
    return std::ranges::any_of(before, [&](const auto& held) {
        return !std::ranges::includes(after[held.first], held.second) &&
               Leagues::Runs(Leagues::Find(call.documents, held.first));
    });
}

/// Returns the defenders in a text without their nodes.
static std::string FightersIn(const Json& text)
{
    std::string all;
    for (DefendingCharacterData& defender : Wars::PutUpBy(text)) defender.m_NodeID = -1, all += defender.Pack() + "\n";
    return all;
}

/// Whether the new text only changes the nodes of the defenders. Members may move each other's defenders, but not
/// replace them.
static bool OnlyMoves(const TextChange& change)
{
    const std::string after = FightersIn(change.text);
    return !after.empty() && after == FightersIn(change.Before());
}

/// Whether the sent texts would change who defends a map during the battle, or leave a node without a defender.
static bool LetsRivalsIn(const Call& call, const Json& kept, const Json& sent)
{
    const auto isInBattle = [&](const std::string& league) {
        const Json war = Leagues::Find(call.documents, league);
        return Now() > Wars::EndOf(war, "defense_end_ts") && Now() <= Wars::EndOf(war, "war_end_ts");
    };
    const auto nodesOf = [&](const std::map<std::string, std::string>& teams) {
        std::set<std::pair<std::string, int>> nodes; // with their leagues
        for (const auto& [key, text] : teams)
            for (const DefendingCharacterData& defender : Wars::PutUpBy(text))
                if (defender.m_NodeID >= 0) nodes.emplace(Wars::TeamOf(key)->first, defender.m_NodeID);
        return nodes;
    };
    bool areSame = true, isOfBattle = false;
    for (const Json& entry : sent.AllItems()) {
        const std::string out = Saves::TakenOut(entry), &key = out.empty() ? entry["key"].Text() : out;
        const auto team = Wars::TeamOf(key);
        if (!team || !isInBattle(team->first)) continue;
        isOfBattle = true;
        areSame &= !out.empty() || FightersIn(entry["value"]) == FightersIn(kept[key]["value"]);
    }
    return isOfBattle &&
           (!areSame || !std::ranges::includes(nodesOf(TeamsAfter(kept, sent)), nodesOf(TeamsAfter(kept, {}))));
}

/// Whether the text can be a member's defenders for a war. Leaders could store any number of texts. So no text has more
/// defenders than a member can put up, and a new one stands under a member's present user name exactly as it is
/// written, since members are also found by other spellings.
static bool IsTeam(const TextChange& change, const std::string& member)
{
    constexpr size_t longest = 4096; // of a text with ten wrestlers, several times over
    const bool isNew = !change.kept.Has(change.key);
    const Json* player = isNew ? Players::Find(change.call.documents, "username", member) : nullptr;
    const bool isOfMember =
        player && Groups::IsIn(change.call.group, *player) && (*player)["attribs"]["username"].Text() == member;
    return (isOfMember || !isNew) && change.text.size() <= longest && Wars::PutUpBy(change.text).size() <= Wars::team;
}

bool DefenderTexts::Are(const TextChange& change) { return Wars::TeamOf(change.key).has_value(); }

bool DefenderTexts::MayWrite(const TextChange& change)
{
    const std::string member = Wars::TeamOf(change.key)->second;
    return IsTeam(change, member) && (change.IsByLeader() || change.IsOwnName(member) || OnlyMoves(change));
}

/// A war whose league isn't found any more was cancelled, so it is over.
bool DefenderTexts::MayDelete(const TextChange& change)
{
    const auto [war, member] = *Wars::TeamOf(change.key);
    const Json league = Leagues::Find(change.call.documents, war);
    return change.IsByLeader() || change.IsOwnName(member) || league.IsNull() || !Leagues::Runs(league);
}

const char* DefenderTexts::WhyRefused(const Call& call, const Json& kept, const Json& sent)
{
    if (!Groups::May(call.group, call.player, "update_attribs") && TakesDefendersAway(call, kept, sent))
        return "Others have defenders there.";
    return LetsRivalsIn(call, kept, sent) ? "The battle has begun." : nullptr;
}

void DefenderTexts::DropFormer(const Call& call, const Json& sent)
{
    for (const Json& entry : sent.AllItems()) {
        const auto team = Wars::TeamOf(entry["key"].Text());
        if (!team || Wars::PutUpBy(entry["value"]).empty()) continue;
        const Json* member = Players::Find(call.documents, "username", team->second);
        if (!member || (*member)["attribs"]["username"].Text() != team->second) continue;
        for (const std::string& name : Players::UserNamesOf(*member))
            if (name != team->second)
                Member(PartOf(call.documents, call.group, "states"), Groups::keptTexts)
                    .Remove(Wars::KeyOf(team->first, name));
    }
}

}
