#include "engine/Engine.h"

#include <benchmark/benchmark.h>

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    if (!Engine::Start({.isHeadless = true})) return 1;
    benchmark::RunSpecifiedBenchmarks();
    Engine::End();
    return 0;
}
