#include "engine/Engine.h"
#include "engine/data/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <cstdio>

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    if (!std::freopen("/dev/null", "w", stderr)) return 1; // hides the services' many log lines
    TemporaryFolder data;                                  // the benchmarks don't touch the player's own saves
    if (!Engine::Start({.isHeadless = true, .dataFolder = data.Path()})) return 1;
    benchmark::RunSpecifiedBenchmarks();
    Engine::End();
    return 0;
}
