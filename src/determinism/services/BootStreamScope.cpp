#include "determinism/services/BootStreamScope.h"

#include "determinism/services/DeterminismMode.h"

BootStreamScope::~BootStreamScope()
{
    if (_saved) DeterminismMode::Rng = std::move(_saved);
}
