#include "engine/Engine.h"
#include "support/TemporaryFolder.h"

#include <benchmark/benchmark.h>

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    TemporaryFolder data; // the player's own saves stay untouched
    if (!Engine::Start({.isHeadless = true, .dataFolder = data.Path()})) return 1;
    benchmark::RunSpecifiedBenchmarks();
    Engine::End();
    return 0;
}
