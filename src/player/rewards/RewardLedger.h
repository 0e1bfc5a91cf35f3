// What the player has been paid and doesn't get again. Each prize has a key here, which is noted in the same moment and
// saved in the same write as what it gives: so it comes once, whatever ends the game, and on each device that has the
// save. A key begins with whatever pays, a league for example, and is kept until that can't pay any more.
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
    /// The message that brings a prize.
    struct Letter
    {
        std::string id;                      // by which the inbox knows it
        std::function<Inbox::Words()> write; // called for each language
        int64_t until = 0;                   // in milliseconds since 1970; 0: it waits for ever
    };

    /// Of the game that runs; without one, an empty one.
    static RewardLedger& Current();

    bool IsPaid(const std::string& key) const { return m_paid.contains(key); }
    /// The rewards are the player's at once. False, and nothing is given, where that key was paid before.
    bool PayOnce(const std::string& key, const Rewards& rewards, const std::string& source);
    /// The rewards wait in the player's inbox. False where that key was paid before, and where no such message is
    /// possible: it would have expired already, or there is nothing in it.
    bool PayOnce(const std::string& key, const Rewards& rewards, const Letter& letter);
    /// The same for prizes that come together: those that were paid before are left out. Returns what was paid now.
    Rewards PayOnce(const std::vector<Prize>& prizes, const std::string& source);
    Rewards PayOnce(const std::vector<Prize>& prizes, const Letter& letter);
    /// For prizes that come one after another, each of which has another key: only the last one can be asked for again.
    bool PayNext(const std::string& beginning, const std::string& key, const Rewards& rewards,
                 const std::string& source);
    /// The prize counts as paid from now on: it was given in another way, or isn't due any more. Whoever has to know
    /// later what it was says so.
    void Note(const std::string& key, const std::string& what = {});

    /// What was paid under keys that begin so: by the rest of its key, with what was said of it.
    std::map<std::string, std::string> PaidUnder(const std::string& beginning) const;
    /// That prize may come anew; with a "/" at its end, all whose keys begin so.
    void Forget(const std::string& key);

    /// For records whose saved form has a flag for it. Older saves remember it nowhere else: it is noted then.
    static void PackPaid(PackedText& f, const std::string& key);

    static constexpr const char* saveKey = "paidRewards";
    Json Pack() const;
    bool Load(const Json& saved);

private:
    std::vector<Prize> Unpaid(const std::vector<Prize>& prizes) const;

    std::map<std::string, std::string> m_paid; // by key
};
