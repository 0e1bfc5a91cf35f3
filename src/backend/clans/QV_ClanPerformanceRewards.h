// Things that a clan owns for some time, such as boosts. Each is a text in the data that the members share. To change
// it, a game takes the data's lock; the other members' games learn of the change when they fetch the data.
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
    std::string type; // kind of the reward, chosen by the code that creates it
    std::string customData;
    int64_t expireOn = 0; // when the reward ends, in seconds since 1970; below 1: never

    /// Creates a reward. If the id is empty, a new one is generated.
    static QV_ClanReward Create(const std::string& unique_id, const std::string& data, const std::string& rwd_type,
                                int64_t expiryTimestamp);
    std::string Pack() const;
    static QV_ClanReward Load(const std::string& data);
    bool IsExpired() const;
    /// Returns the seconds until the reward expires; negative once it has, 0 if it never does.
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

    /// Connects the rewards to the shared data of this clan.
    void Initialize(const std::string& clan_id);
    bool IsValid() const { return !m_clanId.empty(); }
    /// Returns the reward with this id; null if there is none.
    const QV_ClanReward* GetReward(const std::string& rwd_id) const;
    std::vector<QV_ClanReward> GetRewards(const std::string& rwd_type, const std::string& rwd_prefix = {}) const;
    /// Adds rewards. With `bSyncToServer`, they are sent to the backend, from which the games of all members get them;
    /// these games raise OnRewardsAdded with an empty tag. Otherwise, only this game gets them, and raises
    /// OnRewardsAdded with `tag`, a text of the caller's choice; with `bSkipCallback`, it doesn't.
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

    /// Changes that aren't written yet: new rewards, and empty texts for expired ones.
    struct Changes
    {
        Texts waiting, underWay;
    };
    std::string m_clanId;
    std::shared_ptr<Changes> m_changes; // null if no changes are waiting
    PastMoment m_writtenOn;             // when the last attempt to write changes to the backend ended
    std::vector<Connection> m_savedData;
};
