// The random numbers of a fight. Each call counts as one draw, and the count is part of every step's hash.
#pragma once

#include "engine/base/Heap.h"

/// A heap object, since it is saved and rewound with the fight.
class IRandomSource : public HeapObject
{
public:
    /// A number from the first one to below the second; the first if the range is empty.
    virtual int Range(int minInclusive, int maxExclusive) = 0;
    /// A number between the two, both included.
    virtual float Range(float minInclusive, float maxInclusive) = 0;
    /// 0 or more, less than 1.
    virtual float Value() = 0;

    /// Returns the number of draws since the last reset.
    virtual int64_t DrawCount() const = 0;
    virtual void Reset(uint64_t seed) = 0;
};
