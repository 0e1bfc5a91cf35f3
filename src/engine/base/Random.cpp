#include "engine/base/Random.h"

#include <atomic>
#include <random>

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

uint64_t Random::NewSeed()
{
    if (s_lastSeed != 0) return ++s_lastSeed;
    std::random_device device;
    return uint64_t{device()} << 32 | device();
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
    std::random_device device;
    std::string secret(bytes, '\0');
    for (char& byte : secret) byte = static_cast<char>(device());
    return secret;
}

float Random::Value() { return static_cast<float>(Source()() >> 40) * 0x1p-24f; }
float Random::Range(float from, float to)
{
    return from + (to - from) * (static_cast<float>(Source()() >> 40) / static_cast<float>((1 << 24) - 1));
}
