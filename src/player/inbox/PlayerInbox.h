// The player's inbox: messages, and rewards that were earned while they couldn't be handed over. The save has the
// game's own messages, and the player's progress with those of the server. The game manager owns it.
//
//     RewardLedger::Current().PayOnce("LEAGUE_7/place", rewards, {"LEAGUE_7", write});
#pragma once

#include "engine/base/Event.h"
#include "engine/data/Json.h"
#include "player/inbox/InboxMessage.h"

#include <map>

class PlayerInbox
{
public:
    using MessagePtr = std::shared_ptr<InboxMessage>;
    using Messages = std::vector<MessagePtr>;

    /// Returns the running game's inbox; without a game, an empty one.
    static PlayerInbox& Current();
    /// Raised when messages were added, removed or read.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    /// Returns the messages that the player can see now, the newest first.
    Messages GetMessages() const;
    int GetUnreadCount() const;
    /// Whether there is a reward to claim.
    bool GetMessageRewardsValid() const { return GetClaimableCount() > 0; }
    int GetClaimableCount() const;
    /// Adds one of the game's own messages and returns it. If the inbox already has a message with this unique id,
    /// returns that one. Null if the message has expired or isn't for this player.
    MessagePtr PushLocalRewardData(Inbox::Reward message);
    /// Adds a message without rewards about something that happened while the player was away. `write` is called for
    /// each language. The message doesn't expire: players may be away for long, and can delete it.
    void AddNews(const std::function<Inbox::Words()>& write);
    /// Shows a notification that the reward with this unique id has arrived, unless the player has claimed it by then.
    void Announce(const std::string& uniqueId, const std::string& title) const;
    /// A reward that the game's servers still have to hand out. It is saved before they are asked and until it has
    /// arrived, so that the player gets it exactly once, whenever the game ends.
    struct Gift
    {
        std::string key; // key of the request, by which the servers recognise a repetition
        std::string itemId;
        int64_t units = 0;
        Inbox::Reward message; // the inbox message that will contain the reward
        void Describe(Fields& f);
    };
    /// Returns the expected rewards, the newest first.
    const std::vector<Gift>& Expected() const { return m_gifts; }
    void ExpectGift(Gift gift);
    /// Called when the expected message has arrived or doesn't exist any more. Returns false if it isn't expected, as
    /// after another save was loaded.
    bool EndExpecting(const std::string& key, bool hasCome);

    bool IsInboxMessagePresent(const std::string& uniqueId) const; // for tests
    void RemoveInboxMessage(const std::string& uniqueId);
    /// Removes the message with this unique id, whose reward wasn't claimed. Returns false if there is none.
    bool RemoveUnclaimed(const std::string& uniqueId);

    /// Marks the message as read, because the player has opened it. Messages with rewards count as read only once these
    /// are claimed.
    void MarkAsRead(InboxMessage& message);
    void Delete(const InboxMessage& message);
    /// Pays the rewards of these messages and notes that in the same save. Returns what was paid now, without rewards
    /// that were claimed before.
    std::vector<RewardItem> Claim(const Messages& messages);
    /// Loads the earlier save that the message names, and notes in it that it was loaded. The message stays until
    /// everything has succeeded. Returns false if the servers can't be reached now.
    bool RestoreSave(const InboxMessage& message);
    /// Returns those of the messages that have rewards to claim.
    static Messages Claimable(const Messages& messages);

    static constexpr const char* saveKey = "inbox";
    Json Pack() const;
    bool Load(const Json& saved);
    /// Called once the save is loaded. Deletes messages that were claimed before the game last ended, and asks the
    /// server for new ones.
    void Begin();
    /// Asks the server for the logged-in player's messages.
    static void AskServer();

private:
    enum Mark : int
    {
        Visited = 1,
        Gone
    };
    /// What the player's save contains about the inbox.
    struct Saved
    {
        int64_t lastId = 0;
        std::vector<Inbox::Reward> messages;
        // for the ids of the server's messages: 1 if the player has read the message, 2 if it is gone
        std::map<int64_t, int> marks;
        std::vector<Gift> gifts;
        void Describe(Fields& f);
    };

    void Refresh();
    /// Adds a message. If it is among `before`, the same object is used again, since a screen may hold it.
    void Add(const Inbox::Reward& message, const Messages& before = {});
    void SetMark(const InboxMessage& message, Mark mark);
    void MarkChanged();
    Messages::const_iterator Find(const std::string& uniqueId) const;

    int64_t m_lastId = 0;
    std::map<int64_t, int> m_marks;
    Messages m_messages;       // all messages, including those that aren't visible now
    std::vector<Gift> m_gifts; // rewards that the servers must still send
    Connection m_language;
};
