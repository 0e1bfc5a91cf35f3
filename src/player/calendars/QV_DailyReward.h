// The player's calendars: for the month, the week, holidays, and the player's first days. The game manager stores the
// player's progress in them.
//
//     if (QV_DailyReward::Current().CurrentReward(QV_DailyReward::Month)) ...
//
// To try out calendars, use DateTime::SetClock, which moves the whole game to another day.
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

    /// Returns the running game's calendars. The save must be loaded.
    static QV_DailyReward& Current();
    /// Drops all calendars, so that they are read again. Called when a save was loaded or the player has changed.
    static void Reload();

    /// Returns the calendar, updated to the current time. Changes that follow from the clock are saved with each call.
    QV_DailyRewardManager& Get(Calendar calendar);
    /// Gives a new player the calendar for beginners.
    void SetBeginnerDailyReward();
    /// Whether the calendar is running and the player knows the game well enough for it.
    bool HasStarted(Calendar calendar);
    /// Returns the reward that can be claimed now; absent if the player must wait.
    std::optional<RewardItem> CurrentReward(Calendar calendar);
    /// Pays the current reward and returns it; absent if there is none now.
    std::optional<RewardItem> ClaimReward(Calendar calendar);

private:
    QV_DailyReward();
    void Keep(Calendar calendar);

    std::array<QV_DailyRewardManager, Count> m_managers;
};
