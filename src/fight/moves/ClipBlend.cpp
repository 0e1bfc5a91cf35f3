#include "fight/moves/ClipBlend.h"

#include "engine/anim/Clip.h"
#include "engine/base/Fields.h"

#include <algorithm>

void ClipBlend::Begin(Ptr<AnimationData> from, bool isMirrored, float duration)
{
    m_from = from;
    m_isFromMirrored = isMirrored;
    m_duration = duration;
    m_elapsed = m_elapsedBefore = 0.0f;
    m_fromStart = from->clip->Length() * std::clamp(from->normalizedTime, 0.0f, 1.0f);
}

void ClipBlend::Step(float seconds)
{
    if (!m_from) return;
    if (m_elapsed >= m_duration) return End();
    m_elapsedBefore = m_elapsed;
    m_elapsed += seconds;
}

float ClipBlend::Weight() const { return m_duration <= 0.0f ? 1.0f : std::clamp(m_elapsed / m_duration, 0.0f, 1.0f); }

void ClipBlend::Describe(Fields& f)
{
    MEMBERS(f, m_from, m_isFromMirrored, m_duration, m_elapsed, m_elapsedBefore, m_fromStart);
}
