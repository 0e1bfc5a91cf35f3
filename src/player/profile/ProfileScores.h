// The numbers by which a server ranks the player and finds opponents. They follow from the player's characters and
// level; the save keeps them until the player gets an account.
#pragma once

#include <cstdint>

class Fields;
class PlayerData;

struct ProfileScores
{
    static ProfileScores Of(const PlayerData& player);

    int rank = 0;  // number of the player's characters, in spite of the name
    double hp = 0; // sum of the characters' ratings
    double rp = 0; // average of the characters' ratings
    // Average ratings of men with 1 to 5 stars, of the best five men together, and of men with 6 and with 7 stars.
    double x1 = 0, x2 = 0, x3 = 0, x4 = 0, x5 = 0, x6 = 0, x7 = 0, x9 = 0;
    double x12 = 0; // total money spent
    // Number of women, their average rating, and their averages for 1 to 5 stars.
    double x14 = 0, x15 = 0, x16 = 0, x17 = 0, x18 = 0, x19 = 0, x20 = 0;
    int64_t xp = 0;
    int level = 1;

    void Describe(Fields& f);
};
