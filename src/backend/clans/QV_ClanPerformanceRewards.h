// What a clan owns for some time, such as boosts: each is an entry of the data that its members share. Only one member
// at a time changes them, under a lock; the others hear of it with that data.
#pragma once

#include "backend/client/PastMoment.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class QV_Clan;

struct QV_ClanReward
{
    std::string id;
    std::string type; // as its maker calls it
    std::string customData;
    int64_t expireOn = 0; // in seconds since 1970; below 1: never

    /// Without an id, it gets one of its own.
    static QV_ClanReward Create(const std::string& unique_id, const std::string& data, const std::string& rwd_type,
                                int64_t expiryTimestamp);
    std::string Pack() const;
    static QV_ClanReward Load(const std::string& data);
    bool IsExpired() const;
    /// Negative once it has expired; 0 for one that never does.
    int64_t TimeRemaining() const;
};

class QV_ClanPerformanceRewards
{
public:
    using Texts = OrderedMap<std::string, std::string>;
    using Ids = std::vector<std::string>;

    [[clang::no_destroy]] static inline constinit Event<> OnRefreshRewards;
    [[clang::no_destroy]] static inline constinit Event<const Ids&, bool /* it worked */, const std::string& /* tag */>
        OnRewardsAdded;
    [[clang::no_destroy]] static inline constinit Event<const Ids&> OnRewardExpired;

    std::vector<QV_ClanReward> rewards;

    /// From now on the rewards follow what the members of that clan share.
    void Initialize(const std::string& clan_id);
    bool IsValid() const { return !m_clanId.empty(); }
    /// Null where there is none.
    const QV_ClanReward* GetReward(const std::string& rwd_id) const;
    std::vector<QV_ClanReward> GetRewards(const std::string& rwd_type, const std::string& rwd_prefix = {}) const;
    /// For all members, they are there once the backend has them: OnRewardsAdded tells, without a tag.
    void AddRewards(const std::vector<QV_ClanReward>& rwds, bool bSyncToServer, bool bSkipCallback,
                    const std::string& tag);
    void AddReward(const QV_ClanReward& rwd, bool bSyncToServer, bool bSkipCallback, const std::string& tag)
    {
        AddRewards({rwd}, bSyncToServer, bSkipCallback, tag);
    }
    /// Removes rewards that have expired.
    void Update();
    void Clear();

private:
    void Write();
    void OnWritten(bool isWritten);
    void OnClanSavedDataEvent(const std::shared_ptr<QV_Clan>& clan, const Texts& data);

    /// What isn't written yet: new ones, and empty texts for those that have expired.
    struct Changes
    {
        Texts waiting, underWay;
    };
    std::string m_clanId;
    std::shared_ptr<Changes> m_changes; // null while there are none
    PastMoment m_writtenOn;             // last
    std::vector<Connection> m_savedData;
};
