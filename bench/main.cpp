#include "engine/Engine.h"

#include <benchmark/benchmark.h>

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    Engine::Start({.isHeadless = true});
    benchmark::RunSpecifiedBenchmarks();
    Engine::End();
    return 0;
}
