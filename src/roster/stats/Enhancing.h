// How several enhancements of the same fight are combined.
#pragma once

#include "game/GameManager.h"

namespace Enhancing {

/// Whether several enhancements of the same number are multiplied; otherwise, only the last one counts.
inline bool CountsAll() { return GameManager::m_instance && GameManager::m_instance->m_IsEnhancementAdditive; }

inline void Combine(float& factor, float with) { factor = CountsAll() ? factor * with : with; }

}
