#include "core/audio/AudioChance.h"

#include "engine/base/Random.h"

#include <random>

static std::minstd_rand& Source()
{
    static std::minstd_rand source(static_cast<uint32_t>(Random::NewSeed()));
    return source;
}

int AudioChance::Pick(int count) { return std::uniform_int_distribution<int>(0, count - 1)(Source()); }
float AudioChance::Between(float from, float to) { return std::uniform_real_distribution<float>(from, to)(Source()); }
bool AudioChance::Happens(int percent) { return Pick(100) <= percent; }
