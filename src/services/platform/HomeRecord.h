// What the device remembers of the player's home server. From this follows which data the player uses at a server: the
// original, which belongs to the home server, or the copy for that server's address.
#pragma once

#include <string>
#include <vector>

class Fields;

struct HomeRecord
{
    std::string server; // the home server's latest address; empty while no server has known the player
    // folder of the player's own data, which belongs to the home server; empty: the data folder itself
    std::string folder;
    std::vector<std::string> before; // earlier addresses of the home server
    std::vector<std::string> lost;   // earlier addresses of the home server at which another server runs now
    std::string account;             // id of the player's account at the home server
    std::string believed;            // the last address at which a server has proven that it knows the device

    /// Returns the home server's addresses, the latest one first.
    std::vector<std::string> Addresses() const;
    bool IsAt(const std::string& address) const;

    // Each of the following functions returns the folder whose data the player uses from now on.

    /// Called when the game starts. `address` is that of the server that it uses; empty: none.
    std::string OnGameStart(const std::string& address, bool hasCopy) const;
    /// Called when the server at `address` has let the player in, as its account `itsAccount`. `player` is the account
    /// to which the data belongs that the game uses now; empty for a guest. `used` is the folder of this data.
    std::string OnLogin(const std::string& address, const std::string& itsAccount, const std::string& player,
                        const std::string& used);
    /// Called when the server at `address` doesn't know the player, though another one may. `used` is the folder of the
    /// data that the game uses now.
    std::string OnRefusal(const std::string& address, const std::string& used);

    static std::string FolderOfCopyFor(const std::string& address);
    bool operator==(const HomeRecord&) const = default;
    void Describe(Fields& f);
};
