// A day in a calendar of daily rewards.
#pragma once

#include "ui/shared/PanelMenuRewardObject.h"

class Label;
class Widget;

class PanelMenuDailyRewardObject : public PanelMenuRewardObject
{
public:
    enum class Day : int
    {
        Claimed,
        Now, // the reward can be taken now
        Next,
        Later,
        Missed,  // the calendar ends before this day can be reached
        WithPass // the reward is only for players with a pass
    };

    Ref<Label> labelDay;
    Ref<Widget> spriteHighlight;

    void Describe(Fields& f) override;
    /// Shows a day. `opens` is the time from which on its reward can be taken. A tap tells more about the day.
    void EnableDay(int number, const ItemInfo& item, Day day, int64_t opens);
    /// Celebrates that the player has just taken this day's reward.
    void PlayClaimAnimation();
};
