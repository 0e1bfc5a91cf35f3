// The random numbers of a fight. They are counted, and the count is a part of every step's hash.
#pragma once

#include "engine/base/Heap.h"

/// A heap object, since it is saved and rewound with the fight.
class IRandomSource : public HeapObject
{
public:
    /// Returns a number from `minInclusive` to `maxExclusive` - 1; `minInclusive` if the range is empty.
    virtual int Range(int minInclusive, int maxExclusive) = 0;
    /// Returns a number between the two bounds, both included.
    virtual float Range(float minInclusive, float maxInclusive) = 0;
    /// Returns a number from 0 up to 1, but never 1 itself.
    virtual float Value() = 0;

    /// Returns how many random numbers were returned since the last reset.
    virtual int64_t DrawCount() const = 0;
    virtual void Reset(uint64_t seed) = 0;
};
