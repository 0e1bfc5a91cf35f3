// A user of a chat server, and the masks by which channels accept or ban users.
#pragma once

#include "engine/data/DateTime.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Palavrix {

struct IrcUser
{
    std::string Nick, User, Hostname, RealName;
    std::string Password, Mode; // the player's own password and mode; empty for all other users
    // the user's mode in each of their channels; empty if the user has none there
    std::map<std::string, std::optional<char>> ChannelModes;

    /// Reads "nick!user@host", or a nick alone.
    static IrcUser FromPrefix(const std::string& prefix);
    std::string Hostmask() const { return Nick + "!" + User + "@" + Hostname; }
    bool IsIn(const std::string& channel) const { return ChannelModes.contains(channel); }
    /// Whether a mask like "nick!user@host" describes the user. It may contain "?" and "*"; upper and lower case are
    /// equal.
    bool Match(const std::string& mask) const;
};

struct Mask
{
    std::string Value, Creator;
    DateTime CreationTime;
};
using MaskCollection = std::vector<Mask>;

/// All users that a client knows.
class UserPool
{
public:
    using User = std::shared_ptr<IrcUser>;

    const std::vector<User>& Users() const { return m_users; }
    std::vector<User> UsersIn(const std::string& channel) const;
    /// Returns the user with this nick; null if there is none.
    User Find(const std::string& nick) const;
    User Add(IrcUser user) { return m_users.emplace_back(std::make_shared<IrcUser>(std::move(user))); }
    /// Returns the user whom the beginning of a line names; adds a new one if necessary. Fills in what the user's
    /// record lacks.
    User GetOrAdd(const std::string& prefix);
    void Remove(const std::string& nick);

private:
    static constexpr size_t most = 2000; // more users than any real server has; further ones aren't stored
    std::vector<User> m_users;
};

}
