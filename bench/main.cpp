#include "engine/Engine.h"
#include "support/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <cstdio>

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    if (!std::freopen("/dev/null", "w", stderr)) return 1; // the services talk a lot
    TemporaryFolder data; // the player's own saves stay untouched
    if (!Engine::Start({.isHeadless = true, .dataFolder = data.Path()})) return 1;
    benchmark::RunSpecifiedBenchmarks();
    Engine::End();
    return 0;
}
