// Runs a piece of work that stands for itself: an absent reference ends only that, with a line in the log.
#pragma once

#include "engine/base/Log.h"
#include "engine/base/Missing.h"

/// The function tells where it was; it is asked only then.
template <class Work, class Where> void Guarded(Work work, Where where)
{
    try {
        work();
    } catch (const Missing& missing) {
        Log::Exception(missing.what(), where());
    }
}
