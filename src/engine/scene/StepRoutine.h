// Routines that survive being saved and put back: their place and everything that outlives a wait are fields.
//
//     Wait FlashThenRise::Step()
//     {
//         ROUTINE_BEGIN;
//         for (flashes = 0; flashes < 3; ++flashes) ROUTINE_WAIT(Seconds(0.2f));
//         ROUTINE_WAIT_UNTIL(fighter->IsOnGround());
//         ROUTINE_RUN(heap.Make<Taunt>(fighter));
//         fighter->StandUp();
//         ROUTINE_END;
//     }
//
// No wait stands inside an inner switch.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/program/Log.h"
#include "engine/scene/Routine.h"

class StepRoutine : public HeapObject, public Resumable
{
public:
    virtual Wait Step() = 0;
    /// Whether the routine has begun and will be resumed.
    bool IsGoingOn() const { return m_resumePoint > 0; }
    /// A routine that this one waits for runs first, and returns here within the same step.
    Wait Resume() final;
    void Describe(Fields& f) override;

protected:
    int m_resumePoint = 0;
    Ptr<StepRoutine> m_inner;
};

#define ROUTINE_BEGIN                                                                                                  \
    switch (m_resumePoint) {                                                                                           \
    case 0:
#define ROUTINE_WAIT(wait)                                                                                             \
    do {                                                                                                               \
        m_resumePoint = __LINE__;                                                                                      \
        return (wait);                                                                                                 \
    case __LINE__:;                                                                                                    \
    } while (false)
/// Waits until the condition is true. It is tested after each step, from the next one on.
#define ROUTINE_WAIT_UNTIL(condition)                                                                                  \
    do {                                                                                                               \
        ROUTINE_WAIT(FixedStep());                                                                                     \
        if (!(condition)) return FixedStep();                                                                          \
    } while (false)
/// Runs another step routine to its end, which may be at once.
#define ROUTINE_RUN(routine)                                                                                           \
    do {                                                                                                               \
        m_inner = (routine);                                                                                           \
        ROUTINE_WAIT(Wait::Done());                                                                                    \
    } while (false)
#define ROUTINE_END                                                                                                    \
    break;                                                                                                             \
    default:                                                                                                           \
        ASSERT(m_resumePoint == -1, "a routine was resumed at a point it doesn't have");                               \
        }                                                                                                              \
        m_resumePoint = -1;                                                                                            \
        return Wait::Done()
