// How far a save has come, as far as its sections tell it at a glance: for choosing between two.
#pragma once

struct SavedProgress
{
    int level = 0, wrestlers = 0;
    double gold = 0.0, earned = 0.0; // what he has, and all gold and cash that he has ever got

    /// Whoever went on with this save in place of that one would have lost something.
    bool IsMuchLessThan(const SavedProgress& other) const;
};
