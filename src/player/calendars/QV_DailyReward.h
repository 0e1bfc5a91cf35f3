// The player's calendars: of the month, the week, holidays, and his first days. The game manager keeps what he has
// taken from them.
//
//     if (QV_DailyReward::Current().CurrentReward(QV_DailyReward::Month)) ...
#pragma once

#include "player/calendars/QV_DailyRewardManager.h"

#include <array>

class QV_DailyReward
{
public:
    enum Calendar : size_t
    {
        Month,
        Week,
        Holiday,
        Beginner,
        Count
    };
    static constexpr std::array all{Month, Week, Holiday, Beginner};

    /// Of the game that runs. The save must be loaded.
    static QV_DailyReward& Current();
    /// The save was loaded, or there is another player.
    static void Reload();

    /// As it stands now; a tester sets the clock of his device. What follows from the clock is saved, whatever is asked
    /// of it.
    QV_DailyRewardManager& Get(Calendar calendar);
    /// For a new player.
    void SetBeginnerDailyReward();
    /// Something of it runs, and he knows the game well enough for it.
    bool HasStarted(Calendar calendar);
    /// What he could take now; absent where he has to wait.
    std::optional<RewardItem> CurrentReward(Calendar calendar);
    /// What he gets; absent where there is nothing now. A factor makes it more.
    std::optional<RewardItem> ClaimReward(Calendar calendar, float factor = 1.0f);

private:
    QV_DailyReward();
    void Keep(Calendar calendar);

    std::array<QV_DailyRewardManager, Count> m_managers;
};
