// A player's life with events and leagues, day by day and without a fight: results are drawn by lot, the game begins
// anew each morning, and once he sets his clock back. It notices what was paid twice, and what got lost.
//
//     play --season 90 --headless --seed 7
#pragma once

#include <cstddef>
#include <string>

class SeasonRun
{
public:
    struct Report
    {
        int opened = 0;  // leagues that have begun
        int entered = 0; // by him
        int paid = 0;    // difficulties, chapters and places
        int twice = 0;
        int lost = 0;         // rewards that didn't come, and ways that weren't where he had left them
        size_t mostBytes = 0; // of the save, for events and leagues

        bool IsGood() const { return opened > 0 && paid > 0 && twice == 0 && lost == 0; }
        std::string Line() const;
    };
    static Report Live(int days, int seed);
};
