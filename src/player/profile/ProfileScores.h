// The numbers by which a server finds opponents for the player and ranks him. They follow from his characters and his
// level; the save keeps them for the day when he gets an account.
#pragma once

#include <cstdint>

class Fields;
class PlayerData;

struct ProfileScores
{
    static ProfileScores Of(const PlayerData& player);

    int rank = 0;  // how many characters he has
    double hp = 0; // their ratings
    double rp = 0; // on the average
    // Averages of men with 1 to 5 stars; the best five together; men with 6 stars, and with 7.
    double x1 = 0, x2 = 0, x3 = 0, x4 = 0, x5 = 0, x6 = 0, x7 = 0, x9 = 0;
    double x12 = 0; // all that he has spent
    // How many women, their average, and those of 1 to 5 stars.
    double x14 = 0, x15 = 0, x16 = 0, x17 = 0, x18 = 0, x19 = 0, x20 = 0;
    int64_t xp = 0;
    int level = 1;

    void Describe(Fields& f);
};
