// Routines that survive being saved and put back: their place and everything that outlives a wait are fields.
//
//     Wait FlashThenRise::Step()
//     {
//         ROUTINE_BEGIN;
//         for (flashes = 0; flashes < 3; ++flashes) ROUTINE_WAIT(Seconds(0.2f));
//         fighter->StandUp();
//         ROUTINE_END;
//     }
//
// No wait stands inside an inner switch.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Log.h"
#include "engine/scene/Routine.h"

class StepRoutine : public HeapObject, public Resumable
{
public:
    virtual Wait Step() = 0;
    Wait Resume() final { return Step(); }
    void Describe(Fields& f) override;

protected:
    int m_resumePoint = 0;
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
/// Tested again after every fixed step until it holds.
#define ROUTINE_WAIT_UNTIL(condition)                                                                                  \
    do {                                                                                                               \
        m_resumePoint = __LINE__;                                                                                      \
    case __LINE__:                                                                                                     \
        if (!(condition)) return FixedStep();                                                                          \
    } while (false)
#define ROUTINE_END                                                                                                    \
    break;                                                                                                             \
    default:                                                                                                           \
        ASSERT(m_resumePoint == -1, "a routine was resumed at a point it doesn't have");                               \
        }                                                                                                              \
        m_resumePoint = -1;                                                                                            \
        return Wait::Done()
