// Saves the state of a fight, and can restore it into the same objects.
#pragma once

#include "determinism/snapshot/IRootCapture.h"

#include <string>
#include <vector>

class IDeterminismSnapshot : public IRootCapture
{
public:
    /// Restores the saved state. Can be called repeatedly.
    virtual void Restore() = 0;

    virtual int NodeCount() const = 0;  // number of saved objects
    virtual int ValueCount() const = 0; // number of saved members in all these objects
    /// Returns the names of what couldn't be saved.
    virtual const std::vector<std::string>& Unrestorable() const = 0;
};
