// Runs a piece of work whose failure should end only that work, with a line in the log. It is meant for absent
// references, but other exceptions end there, too.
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
