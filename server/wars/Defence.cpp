// Who defends an alliance's map, if more members want to than there are nodes.
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"
#include "server/wars/Sides.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

namespace Servers::Wars {

namespace {

/// A member's text about defenders, and how much right these have to their nodes.
struct Team
{
    std::string key;
    ActiveMemberInfo info;
    double home = 0.0;  // the member's address, as a number
    bool isNew = false; // whether the member has joined since the alliance has enlisted
    bool isChanged = false;
};

/// A defender in a team.
struct Place
{
    Team* team;
    size_t index;

    DefendingCharacterData& Who() const { return team->info.m_ListOfDefendingCharacters[index]; }
    float Strength() const
    {
        DefendingCharacterData who = Who();
        who.ComputeWithinLimits();
        return who.m_rating;
    }
};

std::vector<Team> TeamsOf(Documents& documents, const Json& clan, const Json& league)
{
    std::vector<Team> teams;
    std::set<std::string> known; // members with a text; those who have changed their user name may have another one
    for (const auto& [key, text] : ReadPartOf(documents, clan, "states")[Groups::keptTexts].AllMembers()) {
        const auto named = TeamOf(key);
        if (!named || named->first != league["id"].Text()) continue;
        const Json* member = Players::Find(documents, "username", named->second);
        if (!member || !Groups::IsIn(clan, *member) || Players::IsMadeUp(*member)) continue;
        if (!known.insert(IdOf(*member)).second) continue;
        teams.push_back({.key = key,
                         .info = ActiveMemberInfo(named->second, text["value"].Text()),
                         .home = Players::HomeOf(*member),
                         .isNew = clan["members"][IdOf(*member)]["since"].Int64() > EndOf(league, "enlist_end_ts")});
    }
    return teams;
}

/// Returns the defenders who give way to stronger ones, the weakest first: those of newcomers, and those with which the
/// players of one address hold more than half of the nodes.
std::vector<Place> GivingWay(std::vector<Team>& teams)
{
    std::vector<Place> placed;
    for (Team& team : teams)
        for (size_t i = 0; i < team.info.m_ListOfDefendingCharacters.size(); ++i)
            if (const Place place{&team, i}; place.Who().m_NodeID >= 0) placed.push_back(place);
    std::ranges::stable_sort(placed, std::greater(), &Place::Strength);
    std::map<double, int> held; // number of nodes, by home
    std::erase_if(placed,
                  [&](const Place& place) { return ++held[place.team->home] <= nodes / 2 && !place.team->isNew; });
    std::ranges::reverse(placed);
    return placed;
}

}

void LetStrongerDefend(Documents& documents, const Json& league, const Json& clan)
{
    std::vector<Team> teams = TeamsOf(documents, clan, league);
    std::vector<Place> weak = GivingWay(teams), waiting;
    for (Team& team : teams)
        for (size_t i = 0; i < team.info.m_ListOfDefendingCharacters.size(); ++i)
            if (const Place place{&team, i}; place.Who().m_NodeID < 0) waiting.push_back(place);
    std::ranges::stable_sort(waiting, std::greater(), &Place::Strength);
    for (const Place& place : weak) {
        const auto stronger = std::ranges::find_if(waiting, [&](const Place& other) {
            return other.team->home != place.team->home && other.Strength() > place.Strength();
        });
        if (stronger == waiting.end()) continue;
        std::swap(stronger->Who().m_NodeID, place.Who().m_NodeID);
        stronger->team->isChanged = place.team->isChanged = true;
        waiting.erase(stronger);
    }
    for (const Team& team : teams)
        if (team.isChanged)
            Member(Member(Member(PartOf(documents, clan, "states"), Groups::keptTexts), team.key), "value") =
                team.info.Pack();
}

}
