/*
 * Draws from m_left, a copy of the names that loses each drawn one and is refilled when empty. The
 * last name of one round can therefore also be the first of the next.
 */
#include "core/components/RandomSelector.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"

void RandomSelector::Describe(Fields& f)
{
    MEMBERS(f, names, current, &RandomSelector::RandomizeControlSet, &RandomSelector::SetCurrent);
    SKIPPED(f, m_left);
}

void RandomSelector::RandomizeControlSet()
{
    if (names.empty()) return;
    if (m_left.empty()) m_left = names;
    auto drawn = m_left.begin() + Random::Range(0, static_cast<int>(m_left.size()));
    current = *drawn;
    m_left.erase(drawn);
}
