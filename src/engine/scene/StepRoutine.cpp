#include "engine/scene/StepRoutine.h"

#include "engine/base/Fields.h"

void StepRoutine::Describe(Fields& f) { MEMBERS(f, m_resumePoint, m_inner); }

Wait StepRoutine::Resume()
{
    for (;;) {
        if (m_inner) {
            Wait wait = m_inner->Resume();
            if (wait.kind != Wait::Kind::Done) return wait;
            m_inner = nullptr;
        }
        Wait wait = Step();
        if (!m_inner) return wait;
    }
}
