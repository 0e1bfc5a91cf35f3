/*
 * Draws from the engine's random numbers and counts each draw before making it.
 */
#include "determinism/services/EngineRandomSource.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"

int EngineRandomSource::Range(int minInclusive, int maxExclusive)
{
    ++_draws;
    return Random::Range(minInclusive, maxExclusive);
}
float EngineRandomSource::Range(float minInclusive, float maxInclusive)
{
    ++_draws;
    return Random::Range(minInclusive, maxInclusive);
}
float EngineRandomSource::Value()
{
    ++_draws;
    return Random::Value();
}
// Only the count is listed; the generator's own state is no member of this class.
void EngineRandomSource::Describe(Fields& f) { MEMBERS(f, _draws); }
