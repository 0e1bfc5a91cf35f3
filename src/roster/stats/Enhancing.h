// How several enhancements of one fight go together.
#pragma once

#include "game/GameManager.h"

namespace Enhancing {

/// All of them count, each as a factor; otherwise only the last one does.
inline bool CountsAll() { return GameManager::m_instance && GameManager::m_instance->m_IsEnhancementAdditive; }

inline void Combine(float& factor, float with) { factor = CountsAll() ? factor * with : with; }

}
