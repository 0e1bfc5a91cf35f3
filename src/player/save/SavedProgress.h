// How far the player has come in a save, for choosing between two saves. Has only the values that can be read without
// loading the whole save.
#pragma once

struct SavedProgress
{
    int level = 0, wrestlers = 0;
    double gold = 0.0, earned = 0.0; // gold in the wallet; total gold and cash ever earned

    /// Whether a player who continued with this save, not with the other one, would lose much.
    bool IsMuchLessThan(const SavedProgress& other) const;
    bool operator==(const SavedProgress&) const = default;
};
