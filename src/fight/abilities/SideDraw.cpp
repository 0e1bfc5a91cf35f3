#include "fight/abilities/SideDraw.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "determinism/services/Pcg32RandomSource.h"

int RandomBelow(int count)
{
    if (!DeterminismMode::IsActive) return Det::Rng().Range(0, count);
    constexpr uint64_t stream = 77;
    const auto frame = static_cast<uint64_t>(Det::Clock().FixedFrame());
    return Pcg32RandomSource(DeterminismMode::Seed + frame * Pcg32RandomSource::Multiplier, stream).Range(0, count);
}
