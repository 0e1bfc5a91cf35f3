// What a routine returns when it pauses: it tells when the routine wants to be resumed.
#pragma once

#include <cstdint>

struct Wait
{
    enum class Kind : uint8_t
    {
        Done,
        NextFrame,
        EndOfFrame,
        FixedStep,
        Seconds,
        RealSeconds,
        Until,
        Routine
    };

    Kind kind = Kind::Done;
    float seconds = 0.0f;
    uint64_t routine = 0; // for Kind::Routine: the handle of the routine to wait for

    static constexpr Wait Done() { return {}; }
};

constexpr Wait NextFrame() { return {Wait::Kind::NextFrame}; }
/// Resumes after this frame was drawn.
constexpr Wait EndOfFrame() { return {Wait::Kind::EndOfFrame}; }
constexpr Wait FixedStep() { return {Wait::Kind::FixedStep}; }
/// Resumes after this much scaled time, which stands still while the time scale is 0.
constexpr Wait Seconds(float seconds) { return {Wait::Kind::Seconds, seconds}; }
constexpr Wait RealSeconds(float seconds) { return {Wait::Kind::RealSeconds, seconds}; }
