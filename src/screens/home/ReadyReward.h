// Rewards that wait in several lists and need no choice: gifts of the calendars, tasks, days of the season, and
// messages. The home screen hands over all of them at once; each list can hand over its own, too.
#pragma once

#include "items/RewardItem.h"

#include <functional>
#include <string>
#include <vector>

struct ReadyReward
{
    std::string kind;              // the list in which the reward waits
    std::string what;              // what the player has done for it; may be empty
    std::vector<RewardItem> items; // what the task or message gives, which may be several things
    // Pays the reward and returns what was paid: nothing if the player has got it in the meantime.
    std::function<std::vector<RewardItem>()> pay;

    static std::vector<ReadyReward> FindAll();
    /// Pays all of them, and shows them on one page that says what each is for. If there isn't room for everything, the
    /// player is asked first.
    static void CollectAll();
};
