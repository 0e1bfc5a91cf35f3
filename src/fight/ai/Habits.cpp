#include "fight/ai/Habits.h"

#include <algorithm>
#include <set>

static constexpr size_t remembered = 4;
static constexpr float surest = 2.0f; // so many repetitions among the remembered attacks make the next one certain

void Habits::Remember(eMoveType attack)
{
    m_attacks.push_back(attack);
    if (m_attacks.size() > remembered) m_attacks.erase(m_attacks.begin());
}

float Habits::Strength() const
{
    if (m_attacks.empty() || std::ranges::count(m_attacks, m_attacks.back()) == 1) return 0.0f;
    const size_t kinds = std::set(m_attacks.begin(), m_attacks.end()).size();
    return std::min(static_cast<float>(m_attacks.size() - kinds) / surest, 1.0f);
}
