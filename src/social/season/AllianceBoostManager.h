// Boosts that multiply the points of the player's alliance. Members may own some; while they run, every fight for an
// event of the alliance counts for more.
//
//     const double factor = AllianceBoostManager::AllianceMultiplier();
//
// Running boosts are in the members' shared data, waiting ones among the alliance's rewards. They needn't be removed:
// boosts that are over, or whose owner has left, don't count any more.
#pragma once

#include "backend/clans/QV_ClanPerformanceRewards.h"
#include "engine/base/Connections.h"
#include "engine/base/Ref.h"
#include "player/rewards/AllianceBoostItem.h"

#include <functional>

class AllianceBoostManager : public Tracked
{
public:
    /// Raised when boosts have started, ended, or been added.
    [[clang::no_destroy]] static inline constinit Event<> OnMultiplierChanged;

    AllianceBoostManager();
    /// Returns the running game's manager; null without a game.
    static AllianceBoostManager* Instance();

    /// Returns the number by which the alliance's points are multiplied now; 1 if the player is in no alliance.
    static double AllianceMultiplier();
    /// Returns the running boosts; the one that ends first comes first.
    static std::vector<AllianceBoostItem> Running();
    struct Waiting
    {
        QV_ClanReward reward;
        AllianceBoostItem boost; // the boost with the times that it would have if it was started now
    };
    /// Returns the boosts that nobody has started yet; the one that expires first comes first.
    static std::vector<Waiting> GetWaiting();
    /// Whether the player may start the boost, as its owner or as a leader of the alliance.
    static bool MayUse(const AllianceBoostItem& boost);

    /// This callback is called exactly once, and never before TryUseBoostItem has returned.
    using Answer = std::function<void(bool isDone)>;
    void TryUseBoostItem(const std::string& id, const Answer& answer);
    /// Whether the player is starting a boost, and the servers haven't answered yet.
    bool IsBusy() const { return m_isBusy; }
    /// Whether as many boosts run as are allowed.
    static bool IsLimitReached();

private:
    void OnSharedBoosts();
    static void SendMultiplier();

    bool m_isBusy = false;
    std::string m_known; // text of the running boosts in the alliance's shared data, as it was last read
    Connections m_listening;
};
