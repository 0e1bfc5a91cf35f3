// What waits for the player until he looks: messages, and rewards that he has won while nobody could hand them to him.
// It lies in his save, with what the game itself has told him and how far he has come with what a server has. The game
// manager owns it.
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

    /// Of the game that runs; without a game around, an empty one.
    static PlayerInbox& Current();
    /// There is more in it, or less, or something was read.
    [[clang::no_destroy]] static inline constinit Event<> OnChanged;

    /// What he can see now, the newest first.
    Messages GetMessages() const;
    int GetUnreadCount() const;
    /// There is something to claim.
    bool GetMessageRewardsValid() const { return GetClaimableCount() > 0; }
    int GetClaimableCount() const;
    /// For the game's own messages. Returns how it lies there: the one from before, where there is one with its unique
    /// id. Null where it has expired already, or isn't meant for him.
    MessagePtr PushLocalRewardData(Inbox::Reward message);
    /// Words alone, which are asked for in each language: something happened to him while he was away.
    void Tell(const std::function<Inbox::Words()>& write);
    /// Tells him that the prize with that unique id has come. By the time that he would hear of it he may have it.
    void Announce(const std::string& uniqueId, const std::string& title) const;
    /// Something that the game's servers are to take out for him. It is noted in his save before they are asked, and
    /// until it has come: whatever ends the game meanwhile, it reaches him, and once.
    struct Gift
    {
        std::string key; // by which they know that they were asked before
        std::string itemId;
        int64_t units = 0;
        Inbox::Reward message; // that brings it
        void Describe(Fields& f);
    };
    /// The newest first.
    const std::vector<Gift>& Expected() const { return m_gifts; }
    void Expect(Gift gift);
    /// The message that was waited for has come, or doesn't exist any more. False where it isn't expected: another save
    /// may have come meanwhile.
    bool EndExpecting(const std::string& key, bool hasCome);

    bool IsInboxMessagePresent(const std::string& uniqueId) const;
    void RemoveInboxMessage(const std::string& uniqueId);
    /// Takes back what he hasn't claimed. False where there is nothing of the kind.
    bool Withdraw(const std::string& uniqueId);

    /// The player has opened the message. What gives a reward counts as read once that is claimed.
    void Read(InboxMessage& message);
    void Delete(const InboxMessage& message);
    /// Gives him all that these hold, and notes it in the same save. Returns what it was; of what was claimed before,
    /// nothing.
    std::vector<RewardItem> Claim(const Messages& messages);
    /// Gives him the earlier save that it names, in which it's noted, too. It waits there until that has come. False
    /// where the servers can't be asked now.
    bool Restore(const InboxMessage& message);
    /// Of these messages, those that have something for the player.
    static Messages Claimable(const Messages& messages);

    static constexpr const char* saveKey = "inbox";
    Json Pack() const;
    bool Load(const Json& saved);
    /// Once the save is there. What was claimed in the last game goes, and the server is asked for more.
    void Begin();
    /// What a server has for whoever is logged in.
    static void AskServer();

private:
    enum Mark : int
    {
        Visited = 1,
        Gone
    };
    /// What the save has.
    struct Saved
    {
        int64_t lastId = 0;
        std::vector<Inbox::Reward> messages;
        std::map<int64_t, int> marks; // by message
        std::vector<Gift> gifts;
        void Describe(Fields& f);
    };

    void Refresh();
    /// One from before stays the same object: a screen may hold it.
    void Add(const Inbox::Reward& message, const Messages& before = {});
    void Set(const InboxMessage& message, Mark mark);
    void Changed();
    Messages::const_iterator Find(const std::string& uniqueId) const;

    int64_t m_lastId = 0;
    std::map<int64_t, int> m_marks;
    Messages m_messages;       // all, whether or not they can be seen now
    std::vector<Gift> m_gifts; // that are expected
    Connection m_language;
};
