// What the device remembers of the player's home server. From this follows which data the player uses at a server: the
// original, which belongs to the home server, or the copy for that server's address.
#pragma once

#include <string>
#include <vector>

class Fields;

struct HomeRecord
{
    std::string server;              // the latest address; empty while no server has known the player
    std::string folder;              // the folder of the original data; empty: the data folder itself
    std::vector<std::string> before; // earlier addresses
    std::vector<std::string> lost;   // all earlier addresses at which another server runs now
    std::string account;             // id of the player's account at the home server
    std::string believed;            // the last address at which a server has proven that it knows the device

    /// The latest address first.
    std::vector<std::string> Addresses() const;
    bool IsAt(const std::string& address) const;

    // Each of these returns the folder whose data the player uses from now on.

    /// The game starts, and uses the server at that address; empty if it uses none.
    std::string AtStart(const std::string& address, bool hasCopy) const;
    /// The server at that address has let the player in. `player` is the account to which the used data belongs; empty
    /// for a guest.
    std::string AfterLogin(const std::string& address, const std::string& itsAccount, const std::string& player,
                           const std::string& used);
    /// The server at that address doesn't know the player, but another one may.
    std::string AfterRefusal(const std::string& address, const std::string& used);

    static std::string CopyFor(const std::string& address);
    bool operator==(const HomeRecord&) const = default;
    void Describe(Fields& f);
};
