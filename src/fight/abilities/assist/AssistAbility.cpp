#include "fight/abilities/assist/AssistAbility.h"

#include "determinism/services/Det.h"
#include "engine/base/Fields.h"

#include <algorithm>

bool AssistAbility::IsValid() const
{
    return m_Category > eCategory::None && m_Category < eCategory::Max && m_SubType > eSubType::None &&
           m_SubType < eSubType::Max;
}

float AssistAbility::TimeRemaining() const
{
    if (!IsActivated || !IsTimeBased()) return 0.0f;
    return std::max(m_ImpactDuration - (Det::Clock().Time() - StartTime), 0.0f);
}

float AssistAbility::ImpactOn(float whole) const
{
    return m_ImpactPerc > 0.0f ? whole * m_ImpactPerc / 100.0f : std::max(m_ImpactValue, 0.0f);
}

void AssistAbility::Describe(Fields& f)
{
    MEMBERS(f, m_Category, m_SubType, m_ImpactPerc, m_ImpactValue, m_ImpactDuration, IsActivated, StartTime);
}
