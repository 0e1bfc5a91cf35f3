// Handles failures around a run: the fight goes on, with the run or without it.
#pragma once

#include "determinism/run/DeterminismMode.h"
#include "services/logging/GameLog.h"

#include <stdexcept>

/// Thrown when a run can't begin as its arm file demands. (An arm file says how to run the fight.)
struct InvalidOperation : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

template <class Work> void EndRunOnFailure(const char* what, Work work)
{
    try {
        work();
    } catch (const std::exception& failure) {
        DeterminismMode::Disable(what, &failure);
    }
}

/// Calls `work`. If it throws, this is only logged. For the end of a run, after which the fight must go on in any case.
template <class Work> void GoOnAfterFailure(const std::string& what, Work work)
{
    try {
        work();
    } catch (const std::exception& failure) {
        GameLog::Error("[DET] " + what + " threw: " + failure.what());
    }
}
