// Private talks outlast the game: the player's own data at the backend keep them. Others leave their lines there while
// he is away, and so does he in theirs. QV_ChatHandler owns it.
#pragma once

#include "backend/chat/QV_ChatChannel.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <map>

class PrivateTalkStore : public Tracked
{
public:
    using Message = QV_ChatChannel::Message;
    using Text = const std::string&;

    explicit PrivateTalkStore(QV_ChatChannel& channel) : m_channel(channel) {}

    Event<const Message&> OnLeftForHim;                                   // while he was away; once
    Event<const Message&, bool /* two wait for him already */> OnRefused; // nobody will get it
    Event<> OnUnread;                                                     // something was there that he hasn't seen yet
    Event<Text /* user name */> OnLeft;                                   // he may be back by now

    /// What is there by now: after each connection.
    void Read();
    /// Something new was said.
    void Keep();
    /// The player has seen all that this one has said to him so far.
    void HasRead(Text userName);
    void Update();
    /// The game leaves.
    void Finish()
    {
        if (m_keepAt > 0.0) KeepNow();
    }
    /// For whoever is away: two lines until he has read them. Refused ones are told.
    void LeaveFor(const Message& message);

private:
    void KeepNow();
    void ReadLater();
    void ReadThese(const std::vector<std::string>& keys);
    void Take(Text key, Text value);
    void TakeKept(Text key, Text value);
    void TakeMarks(Text value);
    void MarkUnread();
    std::string PackMarks();

    QV_ChatChannel& m_channel;
    std::vector<std::string> m_taken;           // keys of what has been read here and may go
    std::map<std::string, int64_t> m_readUntil; // by their names, in seconds since 1970
    bool m_hasMarks = false;                    // else an earlier version has kept them, all as read
    double m_keepAt = 0.0;                      // seconds since the start, as the next; 0: all is kept
    double m_readAgainAt = 0.0;                 // 0: no answer was lost
    bool m_hasRead = false;                     // nothing is written over what isn't known
};
