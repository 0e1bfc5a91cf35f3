// Rewards that the player has earned but that can't be given yet. Boosts for the player's alliance are noted here until
// the servers have them: neither a lost answer nor the end of the game loses any, and none is given twice. The save
// keeps them.
#pragma once

#include "engine/base/Connections.h"
#include "engine/data/Json.h"
#include "items/ItemInfo.h"

#include <cstdint>
#include <string>
#include <vector>

class QV_Clan;

struct PendingReward
{
    std::string id;
    ItemInfo itemInfo;
    int64_t timestamp = 0;       // when the reward was earned, in seconds since 1970
    int64_t expiryTimestamp = 0; // until when the reward can be given; 0 or less: for ever
    std::string source;
    std::string data; // id of the alliance that is to get the reward

    bool IsOverBy(int64_t time) const;
    bool IsExpired() const;
    void Pack(PackedText& f);
};

class PendingRewards
{
public:
    PendingRewards();
    /// Returns the running game's rewards; without a game, an empty list.
    static PendingRewards& Current();

    /// Adds `count` boosts that multiply points of the player's current alliance. `source`: what has brought them, for
    /// reports. Returns false if the player is in no alliance.
    bool AddAlliancePointMultipliers(int count, const std::string& source);
    /// Gives all rewards that can be given now. Rewards for an alliance that the player has left are lost.
    void ClaimRewards();

    const std::vector<PendingReward>& All() const { return m_Rewards; }
    /// Returns the reward with this id; null if there is none.
    const PendingReward* GetReward(const std::string& id) const;
    /// Adds a reward if its id is new and if the remote settings allow it to wait.
    void AddReward(PendingReward reward);
    void RemoveReward(const std::string& id);

    static constexpr const char* saveKey = "pendingRewardsData";
    Json Pack() const;
    bool Load(const Json& saved);

private:
    static void Share(QV_Clan& clan, const std::vector<PendingReward>& rewards);

    std::vector<PendingReward> m_Rewards;
    std::vector<Connection> m_listening;
};
