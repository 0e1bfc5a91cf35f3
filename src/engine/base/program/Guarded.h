// Runs a piece of work that stands for itself: a failure in it ends only that, with a line in the log. Absent
// references are what it is for; a mistake that throws something else costs the player no more.
#pragma once

#include "engine/base/program/Log.h"

#include <exception>

/// The function tells where it was; it is asked only then.
template <class Work, class Where> void Guarded(Work work, Where where)
{
    try {
        work();
    } catch (const std::exception& failure) {
        Log::Exception(failure.what(), where());
    }
}
