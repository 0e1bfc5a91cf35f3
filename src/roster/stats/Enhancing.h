// An enhancement is a factor on a number of an ability, such as its duration. These functions combine several
// enhancements in one fight.
#pragma once

#include "game/GameManager.h"

namespace Enhancing {

/// Whether all enhancements of the same number count: then their factors are multiplied. Otherwise, only the last one
/// counts.
inline bool CountsAll() { return GameManager::m_instance && GameManager::m_instance->m_IsEnhancementAdditive; }

inline void Combine(float& factor, float with) { factor = CountsAll() ? factor * with : with; }

}
