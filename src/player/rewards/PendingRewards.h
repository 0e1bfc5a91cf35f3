// Rewards that the player has been promised and that can't be given yet. What raises the points of his alliance is
// noted here until the alliance's servers have it: neither a lost answer nor the end of the game costs him any of it,
// and nothing comes twice. The save keeps them.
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
    int64_t timestamp = 0;       // when he earned it, in seconds since 1970
    int64_t expiryTimestamp = 0; // until when he can have it; below 1: for ever
    std::string source;
    std::string data; // the id of the alliance for which it is meant

    bool IsOverBy(int64_t time) const;
    bool IsExpired() const; // by now
    void Pack(PackedText& f);
};

class PendingRewards
{
public:
    PendingRewards();
    /// Of the game that runs; without one, an empty one.
    static PendingRewards& Current();

    /// So many multipliers for the alliance in which he is. False where he is in none.
    bool AddAlliancePointMultipliers(int count, const std::string& source);
    /// Gives what can be given now. What is meant for an alliance that he has left is lost.
    void ClaimRewards();

    const std::vector<PendingReward>& All() const { return m_Rewards; }
    /// Null where there is none.
    const PendingReward* GetReward(const std::string& id) const;
    /// One of each id, and only where the game's makers let them wait at all.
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
