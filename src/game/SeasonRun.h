// Simulates a player's life with events and leagues, day by day and without real fights: results are random, the game
// starts again each morning, and once the device's clock is set back. It finds rewards that were paid twice or lost.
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
        int opened = 0;  // number of leagues that have started
        int entered = 0; // number of leagues that the player has entered
        int paid = 0;    // number of rewards paid for difficulties, chapters and places in rankings
        int twice = 0;
        int lost = 0;         // number of rewards that weren't paid, and of maps whose progress was lost
        size_t mostBytes = 0; // largest size of the save's part for events and leagues

        bool IsGood() const { return opened > 0 && paid > 0 && twice == 0 && lost == 0; }
        std::string Line() const;
    };
    static Report Live(int days, int seed);
};
