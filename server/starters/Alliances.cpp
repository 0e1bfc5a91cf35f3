/*
 * Fills a server with made-up alliances and their members. For each entry of the table,
 * AddAlliances creates the players first, then reads their ratings back to rate the alliance,
 * shares out the nodes of a war among them, and finally adds the clan with all of this. One number
 * runs on through all alliances and determines each member's name and characters.
 */
#include "backend/ScoreNames.h"
#include "server/GameServers.h"
#include "server/starters/Starters.h"
#include "server/wars/Wars.h"

#include <array>

namespace {

struct Alliance
{
    const char *name, *tag, *country, *description;
    bool isOpen; // whether players can join at once; otherwise a leader accepts them
    int members, level, icon;
};

// The order and the member counts decide which numbers the members get: the first alliance has 100
// to 108, the second starts at 109. A change here therefore renames the members of all alliances
// after it.
constexpr Alliance alliances[] = {
    {"Ring Rats", "RATS", "US", "We train every day. Everybody is welcome.", true, 9, 6, 12},
    {"Steel Cage Club", "CAGE", "DE", "Old hands who love a cage.", true, 18, 17, 47},
    {"Top Rope Society", "ROPE", "GB", "Ask, and we'll let you in.", false, 12, 11, 88},
    {"Night Shift", "NITE", "BR", "For those who play late.", false, 6, 9, 103},
    {"Full House", "FULL", "JP", "Thirty strong, and proud of it.", true, 30, 22, 131}};

// There are 26 names, which share no factor with the step of 7 in AddAlliances, so 26 members in a
// row have different first names. Number 100 gives 700 % 26 = 24, "Yuri".
constexpr std::array firstNames = {"Ada",  "Bela", "Caro", "Dino", "Edda", "Finn", "Gina",  "Hugo",  "Ines",
                                   "Joss", "Kaya", "Luca", "Mara", "Nico", "Olga", "Pablo", "Quinn", "Rosa",
                                   "Sven", "Tara", "Uwe",  "Vera", "Wim",  "Xena", "Yuri",  "Zoe"};

}

void Starters::AddAlliances(GameServers& servers)
{
    int number = 100; // number of the first member, which is a part of the name; made-up opponents have lower numbers
    for (const Alliance& alliance : alliances) {
        std::vector<std::string> members;
        Json defenders = Json::Object();
        double rating = 0.0; // sum of the members' ratings, by which games rate an alliance
        for (int i = 0; i < alliance.members; ++i, ++number) {
            const std::string name = firstNames[static_cast<size_t>(number * 7) % firstNames.size()];
            // Levels fall from 4 above the alliance's level to 4 below and then start over, but
            // never go below 5. At level 6, nine members have 10, 9, 8, 7, 6 and four times 5.
            const int level = std::max(5, alliance.level + 4 - i % 9);
            members.push_back(name + "_" + std::to_string(number));
            AddPlayer(servers, members.back(), name + " " + std::to_string(number), number, level);
            // Read from the server, since AddPlayer leaves a player who already exists unchanged,
            // with the rating they have.
            rating += servers.Player(members.back())["profile_scores"][ScoreNames::rating].Double();
            std::vector<int> nodes;
            // Deals the nodes out in turn: of 9 members, the first gets 0, 9, 18 and so on. In an
            // alliance with more members than nodes, the last ones get none and are left out of
            // the defenders.
            for (int node = i; node < Servers::Wars::nodes; node += alliance.members) nodes.push_back(node);
            if (!nodes.empty()) defenders.Set(members.back(), DefendersOf(members.back(), number, level, nodes));
        }
        // The custom data is a text that contains JSON, not a nested object, and has the icon as a
        // string, such as "12".
        const Json attributes =
            Json::Members{{"tag", alliance.tag},
                          {"country", alliance.country},
                          {"customData", R"({"IconName": ")" + std::to_string(alliance.icon) + R"("})"}};
        const int points = alliance.level * alliance.members;
        servers.AddClan({.name = alliance.name,
                         .description = alliance.description,
                         .membership = alliance.isOpen ? "open" : "closed",
                         .attributes = attributes,
                         .scores = Json::Members{{ScoreNames::rating, rating},
                                                 {ScoreNames::warRating, 100 * alliance.level},
                                                 {ScoreNames::loyalty, points}},
                         .members = members,
                         .isMadeUp = true,
                         .defenders = defenders});
    }
}
