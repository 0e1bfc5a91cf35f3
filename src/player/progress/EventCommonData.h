// How many fights of events the player has won or lost in a row.
#pragma once

#include <string>

class PackedText;

struct EventCommonData
{
    int CurrentWinStreak = 0;
    int HighestWinStreak = 0;
    int CurrentLosingStreak = 0;
    int HighestLosingStreak = 0;

    void CountWin();
    /// Called after a defeat: sets the number of fights that were won in a row to 0.
    void ResetWinStreak();

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};
