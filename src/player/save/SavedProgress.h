// How far a save has come, as far as its sections tell it at a glance: for choosing between two.
#pragma once

struct SavedProgress
{
    int level = 0, wrestlers = 0;
    double gold = 0.0, earned = 0.0; // gold in the wallet; all gold and cash that was ever earned

    /// A player who went on with this save in place of the other one would lose something.
    bool IsMuchLessThan(const SavedProgress& other) const;
};
