// The rewards that the player was paid and won't get again. Each has a key here, which is noted and saved together with
// the reward. So each reward is paid once, whenever the game ends, and on all devices with the same save. A key begins
// with whatever pays the reward, for example a league, and is kept until that can't pay any more.
//
//     RewardLedger& ledger = RewardLedger::Current();
//     if (ledger.PayOnce("DuelX17/points/3", prize.rewards, "REWARD_PVP_EVENT")) Show(prize);
//     ledger.Forget("DuelX17/"); // the league never comes back
#pragma once

#include "engine/data/Json.h"
#include "items/RewardItem.h"
#include "services/liveops/Inbox.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

class PackedText;

class RewardLedger
{
public:
    using Rewards = std::vector<RewardItem>;
    struct Prize
    {
        std::string key;
        Rewards rewards;
    };
    /// The inbox message that brings a reward.
    struct Letter
    {
        std::string id;                      // the message's unique id in the inbox
        std::function<Inbox::Words()> write; // writes the message's texts; called for each language
        int64_t until = 0;                   // when the message expires, in milliseconds since 1970; 0: never
    };

    /// Returns the running game's ledger; without a game, an empty one.
    static RewardLedger& Current();

    bool IsPaid(const std::string& key) const { return m_paid.contains(key); }
    /// Gives the rewards at once. Returns false and gives nothing if the key was paid before.
    bool PayOnce(const std::string& key, const Rewards& rewards, const std::string& source);
    /// Sends the rewards to the player's inbox. Returns false if the key was paid before, or if the message would be
    /// empty or has expired.
    bool PayOnce(const std::string& key, const Rewards& rewards, const Letter& letter);
    /// Gives several rewards at once, without those that were paid before. Returns what was paid now.
    Rewards PayOnce(const std::vector<Prize>& prizes, const std::string& source);
    Rewards PayOnce(const std::vector<Prize>& prizes, const Letter& letter);
    /// Pays the next reward of a series, such as a calendar's next day. The reward's key in the ledger is `beginning`,
    /// which belongs to the series, and `key`. Only the key of the series' last reward is kept, since the game never
    /// pays an earlier one again.
    bool PayNext(const std::string& beginning, const std::string& key, const Rewards& rewards,
                 const std::string& source);
    /// Marks a reward as paid, because it was given in another way or isn't due any more. `what` describes the reward
    /// for code that must know it later.
    void MarkAsPaid(const std::string& key, const std::string& what = {});

    /// Returns the keys of paid rewards that begin with this text, each with what was noted for it. The text itself is
    /// removed from the keys.
    std::map<std::string, std::string> PaidUnder(const std::string& beginning) const;
    /// Forgets a reward's key, so that the reward can be paid again. A text that ends with "/" stands for all keys that
    /// begin with it.
    void Forget(const std::string& key);

    /// Reads or writes a flag that tells whether the key was paid, as a part of another object's saved text. Older
    /// saves have such flags, but no ledger: if the flag is set, reading it notes the key in the ledger.
    static void PackPaid(PackedText& f, const std::string& key);

    static constexpr const char* saveKey = "paidRewards";
    Json Pack() const;
    /// Reads the saved ledger; null if the save has lost it.
    bool Load(const Json& saved);
    /// Whether a save of this version of the game must have a ledger, but has lost it: games from before the ledger
    /// drop it when they take over a later save. Then all that the player had reached counts as paid.
    static bool IsLostIn(const Json& ledger, const std::string& version);
    bool IsLost() const;
    /// Whether a reward of this time, in milliseconds since 1970, may have been noted in a ledger that is lost.
    bool IsLostSince(int64_t time) const;

private:
    std::vector<Prize> Unpaid(const std::vector<Prize>& prizes) const;

    std::map<std::string, std::string> m_paid; // descriptions of the payments, by key
};
