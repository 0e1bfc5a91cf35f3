// One day of a calendar.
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
        Now, // he may take it
        Next,
        Later,
        Missed,  // the calendar ends before
        WithPass // only for who has one
    };

    Ref<Label> labelDay;
    Ref<Widget> spriteHighlight;

    void Describe(Fields& f) override;
    /// With the moment from which on he can take it. A tap tells about it.
    void EnableDay(int number, const ItemInfo& item, Day day, int64_t opens);
    /// The player has just taken this day's reward.
    void PlayClaimAnimation();
};
