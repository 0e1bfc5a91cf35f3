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

    Event<const User&> OnRenamed;    // a user is known to have had another name
    Event<Text> OnBannedOneReturned; // a muted user has returned under a name that wasn't known as theirs

    ChatPeople();

    /// Fetches the user's record, at most once for each connection.
    void Ask(Text userName);
    void AskAnew();
    /// Finds a user by any of their names. Null if the user hasn't been fetched yet.
    User Find(Text userName) const;

    bool HasBanned() const { return !m_banned.empty(); }
    bool IsBanned(Text userName) const;
    /// Mutes the user. Returns false if nothing has changed.
    bool Ban(Text userName);
    bool Unban(Text userName);

    void Update();
    /// Called when the game ends.
    void Finish();

private:
    void Take(const User& user);
    std::string NameNow(Text userName) const;
    void ReadBanned();
    void TakeBanned(const std::set<std::string>& kept);
    void KeepBanned();

    std::vector<User> m_known;
    // names of the users whose records were requested, and of those whom the player has muted
    std::set<std::string> m_asked, m_banned;
    // changes to the list on this device that aren't saved yet: true for muted users
    std::map<std::string, bool> m_changes;
    double m_readAt = 0.0; // when the list is read and saved again, in seconds since the start; 0: everything is saved
    // open while the list is being saved: only one request at a time, so that the last one counts
    OpenQuestion m_keeping;
};
