// Who the others are with whom the player talks, whatever they are called by now, and whom of them he doesn't hear.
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

    Event<const User&> OnRenamed;    // somebody has had another name
    Event<Text> OnBannedOneReturned; // under this name, which wasn't known as his

    ChatPeople();

    /// Once for each connection.
    void Ask(Text userName);
    void AskAnew();
    /// By any of his names. Null before he was asked for.
    User Find(Text userName) const;

    bool HasBanned() const { return !m_banned.empty(); }
    bool IsBanned(Text userName) const;
    /// False where nothing changed.
    bool Ban(Text userName);
    bool Unban(Text userName);

    void Update();
    /// The game leaves.
    void Finish();

private:
    void Take(const User& user);
    std::string NameNow(Text userName) const;
    void ReadBanned();
    void TakeBanned(const std::set<std::string>& kept);
    void KeepBanned();

    std::vector<User> m_known;
    std::set<std::string> m_asked, m_banned; // user names
    std::map<std::string, bool> m_changes;   // of the list, on this device, until they are kept: who is banned now
    double m_readAt = 0.0;                   // seconds since the start; 0: all is kept
    OpenQuestion m_keeping;                  // one at a time: the last one is to count
};
