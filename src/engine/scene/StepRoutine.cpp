#include "engine/scene/StepRoutine.h"

#include "engine/base/Fields.h"

void StepRoutine::Describe(Fields& f) { MEMBERS(f, m_resumePoint, m_inner); }

/// Runs the routine to its next wait. If it throws an exception, it has ended.
Wait StepRoutine::Resume()
try {
    for (;;) {
        if (m_inner) {
            Wait wait = m_inner->Resume();
            if (wait.kind != Wait::Kind::Done) return wait;
            m_inner = nullptr;
        }
        Wait wait = Step();
        if (!m_inner) return wait;
    }
} catch (...) {
    m_resumePoint = -1;
    throw;
}
