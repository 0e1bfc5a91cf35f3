#include "services/platform/HomeRecord.h"

#include <gtest/gtest.h>

#include <map>

namespace {

/// One start of the game: the server that it uses, and what this server knows of the player.
struct Visit
{
    std::string address;          // the server's address; empty: there is no server
    std::string account = {};     // the account that the server lets in; empty if the server doesn't know the player
    bool hasProvenItself = false; // the server has proven that it knows the device from another address
};

/// Plays these starts one after the other, and returns the folder whose data the player uses in the last of them.
std::string FolderAfter(const std::vector<Visit>& visits)
{
    HomeRecord home;
    std::map<std::string, std::string> accounts; // the account to which the data in each folder belongs
    std::string used;
    for (const Visit& visit : visits) {
        const auto use = [&](const std::string& folder) {
            // the data of a new folder are a copy of those in the last one
            accounts.try_emplace(folder, accounts[home.folder]);
            used = folder;
        };
        use(home.OnGameStart(visit.address, accounts.contains(HomeRecord::FolderOfCopyFor(visit.address))));
        if (visit.address.empty()) continue;
        if (visit.hasProvenItself) home.believed = visit.address;
        if (visit.account.empty()) {
            use(home.OnRefusal(visit.address, used));
        } else {
            use(home.OnLogin(visit.address, visit.account, accounts[used], used));
            accounts[used] = visit.account;
        }
    }
    return used;
}

}

TEST(HomeRecord, TellsWhoseDataThePlayerUsesAtAServer)
{
    constexpr bool proven = true;
    const std::string original;
    const auto copy = HomeRecord::FolderOfCopyFor;
    const struct
    {
        const char* what;
        std::vector<Visit> visits;
        std::string folder;
    } cases[] = {
        {"a server has made the player's account", {{"a", "oak"}}, original},
        {"another one doesn't know the player", {{"a", "oak"}, {"b"}}, copy("b")},
        {"the player makes an account there", {{"a", "oak"}, {"b"}, {"b", "fir"}}, copy("b")},
        {"and returns", {{"a", "oak"}, {"b"}, {"b", "fir"}, {"a", "oak"}}, original},
        {"and plays without a server", {{"a", "oak"}, {"b", "fir"}, {""}}, original},
        {"another one only says that it knows the player", {{"a", "oak"}, {"b", "oak"}}, copy("b")},
        {"the home server has moved", {{"a", "oak"}, {"b", "oak", proven}}, original},
        {"it has moved to where another one was", {{"a", "oak"}, {"b", "fir"}, {"b", "oak", proven}}, original},
        {"that one has moved, too",
         {{"a", "oak"}, {"b", "fir"}, {"b", "oak", proven}, {"c", "fir", proven}},
         copy("c")},
        {"the home server has lost its data", {{"a", "oak"}, {"a"}}, original},
        {"another one is at one of its two addresses", {{"a", "oak"}, {"b", "oak", proven}, {"b"}}, copy("b")},
        {"the other address is still its own", {{"a", "oak"}, {"b", "oak", proven}, {"b"}, {"a", "oak"}}, original},
        {"it is at both again", {{"a", "oak"}, {"b", "oak", proven}, {"b"}, {"b", "oak"}}, original},
        {"no server has known the player yet", {{"a"}}, copy("a")},
        {"nor does it later", {{"a"}, {"a"}}, copy("a")},
        {"nor does it matter without a server", {{"a"}, {""}}, original},
    };
    for (const auto& one : cases) EXPECT_EQ(FolderAfter(one.visits), one.folder) << one.what;
}
