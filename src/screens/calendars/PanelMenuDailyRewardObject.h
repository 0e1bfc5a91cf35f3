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
        Missed // the calendar ends before
    };

    Ref<Label> labelDay;
    Ref<Widget> spriteHighlight;

    void Describe(Fields& f) override;
    void EnableDay(int number, const ItemInfo& item, Day day);
};
