/*
 * Swaps DeterminismMode::Rng for a team's stream and back.
 */
#include "determinism/services/BootStreamScope.h"

#include "determinism/run/DeterminismMode.h"

#include <utility>

BootStreamScope::BootStreamScope(std::shared_ptr<IRandomSource> stream)
    : _stream(std::move(stream)), _saved(std::exchange(DeterminismMode::Rng, _stream))
{}

BootStreamScope::~BootStreamScope()
{
    // A default or moved-from scope has no saved source and so restores nothing.
    if (_saved && DeterminismMode::Rng == _stream) DeterminismMode::Rng = std::move(_saved);
}
