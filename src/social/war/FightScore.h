// A member's score in a war: the node where they fight, the damage there, and the points. A leaderboard holds one
// number per member, so all of this is packed into the number's decimals.
//
//     "1234.0000745503201": 1234 points on node 7, whose defender has lost 45.5 %, won at the second attempt
#pragma once

#include <optional>

struct FightScore
{
    static constexpr double mostPoints = 4095.0; // highest number of points that fits into the packed score

    double points = 0.0; // the points, without decimals
    int difficulty = 0, node = 0;
    double damage = 0.0; // the part of the defender's health that was lost, in percent
    bool isWon = false;
    int attempts = 0;
    bool isInFight = false; // whether the alliance's member is fighting now

    double Pack() const;
    /// Reads a packed score. Absent if the member hasn't fought yet, or if the number isn't a packed score.
    static std::optional<FightScore> Read(double packed);
};
