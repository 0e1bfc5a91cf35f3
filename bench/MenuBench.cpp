#include "Allocations.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "fight/flow/TutorialManager.h"
#include "game/Game.h"
#include "game/GameScenes.h"
#include "screens/home/HomeGreetings.h"
#include "ui/framework/UIManager.h"

#include <benchmark/benchmark.h>
#include <thread>

/// A frame of the home screen in which nothing happens, including its stage and both bars, without the drawing itself.
static void FrameOfTheHomeScreen(benchmark::State& state)
{
    TutorialManager::teaches = HomeGreetings::greets = false;
    Game::Start();
    Preferences::SetInt("EulaAccepted", 1);
    UIManager::SetIntroComplete(true);
    Scenes::Load(firstScene);
    while (UIManager::GetStateMenu() != UIManager::MenuState::HOME) {
        Loop::Frame(0.016f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    for (int i = 0; i < 120; ++i) Loop::Frame(0.016f); // runs frames until all widgets have slid in
    long before = CountAllocations();
    for (auto _ : state) Loop::Frame(0.016f);
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameOfTheHomeScreen)->Unit(benchmark::kMicrosecond)->Iterations(600);
