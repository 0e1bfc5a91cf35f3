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

    // raised for each line that another player has left while this player was away
    Event<const Message&> OnLeftForPlayer;
    // raised when the player's line couldn't be stored for its receiver
    Event<const Message&, bool /* two wait for the receiver already */> OnRefused;
    // raised when the stored talks have lines that the player hasn't seen
    Event<> OnUnread;
    // raised when a line was stored for this user. The user's game is then told, in case the user is back by now.
    Event<Text /* user name */> OnLeft;

    /// Fetches the stored lines; called after each connection.
    void Read();
    /// Stores the private talks soon, because something new was said.
    void SaveSoon();
    /// Called when the player has seen everything that this user has written so far.
    void MarkRead(Text userName);
    void Update();
    /// Called when the game ends: stores the lines that haven't been stored yet.
    void SaveIfPending()
    {
        if (m_keepAt > 0.0) SaveNow();
    }
    /// Stores a line for a user who is away. If two lines wait for that user already, OnRefused is raised instead.
    void StoreForAbsentUser(const Message& message);

private:
    void SaveNow();
    void ReadLater();
    void ReadTalks(const std::vector<std::string>& keys);
    void ReceiveEntry(Text key, Text value);
    void ReceiveTalk(Text key, Text value);
    void ReceiveReadMarks(Text value);
    void MarkUnread();
    std::string PackReadMarks();

    QV_ChatChannel& m_channel;
    // keys under which other players have left lines for this one; deleted once this device has stored the lines
    std::vector<std::string> m_taken;
    // time of the last line that the player has seen from each user, by user name, in seconds since 1970
    std::map<std::string, int64_t> m_readUntil;
    // false if an earlier version of the game has stored the lines: it didn't note which ones the player had seen, so
    // all count as seen
    bool m_hasMarks = false;
    double m_keepAt = 0.0; // when the talks are stored next, in seconds since the start; 0: everything is stored
    // when the stored lines are read again after a lost answer, in seconds since the start; 0: no answer was lost
    double m_readAgainAt = 0.0;
    // true once the stored lines have been read; writing before that would overwrite them
    bool m_hasRead = false;
};
