// Stores private talks in the player's own data at the backend, so that they outlast the game. Players leave lines for
// each other there while the receiver is away. QV_ChatHandler owns it.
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

    // raised once for each line that was left while the player was away
    Event<const Message&> OnLeftForHim;
    Event<const Message&, bool /* two wait for him already */> OnRefused; // the line couldn't be left for the receiver
    Event<> OnUnread;                                                     // there are lines that the player hasn't seen
    // a line was left for this user, whose game is told in case the user is back by now
    Event<Text /* user name */> OnLeft;

    /// Fetches the stored lines; called after each connection.
    void Read();
    /// Stores the private talks soon, because something new was said.
    void Keep();
    /// Called when the player has seen everything that this user has written so far.
    void HasRead(Text userName);
    void Update();
    /// Stores what hasn't been stored yet, since the game ends.
    void Finish()
    {
        if (m_keepAt > 0.0) KeepNow();
    }
    /// Leaves a line for a user who is away. Two lines can wait for the user; others raise OnRefused.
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
    // keys of lines that other players have left; deleted once this device has stored the lines
    std::vector<std::string> m_taken;
    // until when the player has read each user's lines, by user name, in seconds since 1970
    std::map<std::string, int64_t> m_readUntil;
    // false if an earlier version has stored the lines, without noting which were read; then all count as read
    bool m_hasMarks = false;
    double m_keepAt = 0.0; // when the talks are stored next, in seconds since the start; 0: everything is stored
    // when the stored lines are read again after a lost answer, in seconds since the start; 0: no answer was lost
    double m_readAgainAt = 0.0;
    // true once the stored lines have been read; writing before that would overwrite them
    bool m_hasRead = false;
};
