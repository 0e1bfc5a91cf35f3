/*
 * Counts how many event fights were won or lost in a row, where each result ends the opposite run,
 * and stores the four numbers as text.
 */
#include "player/progress/EventCommonData.h"

#include "core/data/PackedText.h"

#include <algorithm>

static constexpr std::string_view fieldEnd = "8;";

void EventCommonData::CountWin()
{
    // The increment happens first, so a run of 3 with a best of 3 becomes 4 and 4.
    HighestWinStreak = std::max(HighestWinStreak, ++CurrentWinStreak);
    CurrentLosingStreak = 0;
}

void EventCommonData::ResetWinStreak()
{
    CurrentWinStreak = 0;
    HighestLosingStreak = std::max(HighestLosingStreak, ++CurrentLosingStreak);
}

void EventCommonData::Pack(PackedText& f)
{
    f(CurrentWinStreak, 0);
    f(HighestWinStreak, 0);
    f(CurrentLosingStreak, 0);
    f(HighestLosingStreak, 0);
    f.SkipField();
}

std::string EventCommonData::Pack() const { return PackedText::Write(fieldEnd, *this); }
void EventCommonData::Load(const std::string& text)
{
    // An empty text leaves the present numbers unchanged.
    if (!text.empty()) PackedText::Read(text, fieldEnd, *this);
}
