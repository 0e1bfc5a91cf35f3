#include "engine/base/Random.h"

#include "engine/base/program/Log.h"

#include <atomic>
#include <random>
#include <unistd.h>

static std::mt19937_64& Source()
{
    static std::mt19937_64 source(std::random_device{}());
    return source;
}

// the last seed that Start or NewSeed has set; 0: Start was never called, so seeds are random
static std::atomic<uint64_t> s_lastSeed = 0;

void Random::Start(uint64_t seed)
{
    Source().seed(seed);
    s_lastSeed = seed + 1;
}

/// Fills at most 256 bytes with the system's random numbers. std::random_device may wait for those of the processor,
/// which take a hundred times as long.
static void FillAtRandom(void* to, size_t bytes)
{
    ASSERT(getentropy(to, bytes) == 0, "the system gives no random numbers");
}

uint64_t Random::NewSeed()
{
    if (s_lastSeed != 0) return ++s_lastSeed;
    uint64_t seed = 0;
    FillAtRandom(&seed, sizeof seed);
    return seed;
}

void Random::Repeat(uint64_t seed, const std::function<void()>& draws)
{
    struct Held
    {
        std::mt19937_64 before = Source();
        ~Held() { Source() = before; }
    } const held;
    Source().seed(seed);
    draws();
}

int Random::Range(int from, int below)
{
    if (below <= from) return from;
    return std::uniform_int_distribution<int>(from, below - 1)(Source());
}

std::string Random::Secret(size_t bytes)
{
    std::string secret(bytes, '\0');
    FillAtRandom(secret.data(), bytes);
    return secret;
}

float Random::Value() { return static_cast<float>(Source()() >> 40) * 0x1p-24f; }
float Random::Range(float from, float to)
{
    return from + (to - from) * (static_cast<float>(Source()() >> 40) / static_cast<float>((1 << 24) - 1));
}
