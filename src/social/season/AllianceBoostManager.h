// What raises the points of the player's alliance: each of its members may own some, and while they run, every fight
// for an event of the alliance counts for more.
//
//     const double factor = AllianceBoostManager::AllianceMultiplier();
//
// Those that run lie in what the members share, those that wait among the alliance's rewards. Nobody has to end them:
// whatever is over, or belongs to somebody who has left, doesn't count any more.
#pragma once

#include "backend/clans/QV_ClanPerformanceRewards.h"
#include "engine/base/Connections.h"
#include "engine/base/Ref.h"
#include "player/rewards/AllianceBoostItem.h"

#include <functional>

class AllianceBoostManager : public Tracked
{
public:
    /// A multiplier runs or waits that didn't before, or the other way round.
    [[clang::no_destroy]] static inline constinit Event<> OnMultiplierChanged;

    AllianceBoostManager();
    /// Of the game that runs; null without one.
    static AllianceBoostManager* Instance();

    /// 1 without an alliance.
    static double AllianceMultiplier();
    /// The multipliers that run, whatever ends first in front.
    static std::vector<AllianceBoostItem> Running();
    struct Waiting
    {
        QV_ClanReward reward;
        AllianceBoostItem boost; // as it would run
    };
    /// The multipliers that nobody has used yet, in the same order.
    static std::vector<Waiting> GetWaiting();
    /// Its owner may use it, and whoever leads the alliance.
    static bool MayUse(const AllianceBoostItem& boost);

    /// By its id. It comes exactly once, never before the caller has gone on.
    using Answer = std::function<void(bool isDone)>;
    void TryUseBoostItem(const std::string& id, const Answer& answer);
    /// A multiplier is being used right now.
    bool IsBusy() const { return m_isBusy; }
    /// As many multipliers run as may.
    static bool IsLimitReached();

private:
    void OnShared();
    static void TellMultiplier();

    bool m_isBusy = false;
    std::string m_known; // what ran when somebody has looked last
    Connections m_listening;
};
