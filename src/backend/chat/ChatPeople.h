// The users with whom the player talks, under all of their names, and the users whom the player has muted.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <map>
#include <set>
#include <vector>

struct QV_User;

class ChatPeople : public Tracked
{
public:
    using Text = const std::string&;
    using User = std::shared_ptr<const QV_User>;

    Event<const User&> OnRenamed;    // raised when the game learns that a user had another name before
    Event<Text> OnBannedOneReturned; // raised when a muted user writes under a new name

    ChatPeople();

    /// Fetches the user's record, at most once while the game stays connected to the chat.
    void RequestUser(Text userName);
    void RequestUsersAgain();
    /// Finds a user by any of their names. Null if the user hasn't been fetched yet.
    User Find(Text userName) const;

    bool HasBanned() const { return !m_banned.empty(); }
    bool IsBanned(Text userName) const;
    /// Mutes the user. Returns false if nothing has changed.
    bool Ban(Text userName);
    bool Unban(Text userName);

    void Update();
    /// Called when the game ends: saves changes to the list of muted users.
    void SaveChanges();

private:
    void ReceiveUser(const User& user);
    std::string CurrentName(Text userName) const;
    void ReadBanned();
    void ReceiveBanned(const std::set<std::string>& kept);
    void SaveBanned();

    std::vector<User> m_known;
    // names of the users whose records were requested, and of those whom the player has muted
    std::set<std::string> m_asked, m_banned;
    // users whom the player has muted (true) or no longer mutes (false) since the list was saved, by user name
    std::map<std::string, bool> m_changes;
    // when the game next fetches the list of muted users, to save it with the player's changes; in seconds since the
    // start. 0: there is nothing to save
    double m_readAt = 0.0;
    // waits for the answer while the list of muted users is being saved: only one request at a time, so that the last
    // one counts
    OpenQuestion m_keeping;
};
