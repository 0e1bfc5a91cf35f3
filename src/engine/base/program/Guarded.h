// Runs a piece of work. If it throws an exception, mostly because of an empty reference, only this work ends, and the
// log gets a line.
#pragma once

#include "engine/base/program/Log.h"

#include <exception>

/// `where` names the place for the log; it is only called after a failure.
template <class Work, class Where> void Guarded(Work work, Where where)
{
    try {
        work();
    } catch (const std::exception& failure) {
        Log::Exception(failure.what(), where());
    }
}
