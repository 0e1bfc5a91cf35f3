// What a member's score in a war says: where he fights, how far he has come there, and what that is worth. A board
// holds one number for each, so all of it is packed into that number's fraction.
//
//     "1234.0000745503201": 1234 points on node 7, whose defender has lost 45.5 %, won at the second attempt
#pragma once

#include <optional>

struct FightScore
{
    static constexpr double mostPoints = 4095.0; // beyond, a number can't hold the rest

    double points = 0.0; // whole ones
    int difficulty = 0, node = 0;
    double damage = 0.0; // of the defender's health, in percent
    bool isWon = false;
    int attempts = 0;
    bool isInFight = false; // right now

    double Pack() const;
    /// Nothing for who hasn't fought yet, and for what is none.
    static std::optional<FightScore> Read(double packed);
};
