/*
 * Measures a frame of many nested, moving objects, and the raising of an event that has four
 * handlers.
 */
#include "engine/base/Event.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

#include <benchmark/benchmark.h>

/// A frame of 1,000 objects in trees ten deep, each with a component that moves it and everything below.
static void FrameOf1000Objects(benchmark::State& state)
{
    struct Swing : Component
    {
        float angle = 0.0f;
        void OnFrame() override { Object().SetLocalRotation(FromEuler({0.0f, angle += 1.0f, 0.0f})); }
        void OnLateFrame() override { benchmark::DoNotOptimize(Object().LocalToWorld()); }
    };
    SceneObject* parent = nullptr;
    for (int i = 0; i < 1000; ++i) {
        // Each tenth object starts a new tree and the others hang from the one before, which makes
        // 100 chains. Object 10 is a root, and 19 is the deepest below it.
        SceneObject& object = SceneObject::Create("object", i % 10 ? parent : nullptr);
        object.Add<Swing>();
        parent = &object;
    }
    for (auto _ : state) Loop::Frame(1.0f / 60.0f);
    Scenes::UnloadAll();
    Loop::Frame(0.0f);
}
BENCHMARK(FrameOf1000Objects)->Unit(benchmark::kMicrosecond);

static void RaiseAnEventWithFourHandlers(benchmark::State& state)
{
    Event<int> event;
    int sum = 0;
    // Declared after the event and the sum, so the connections are destroyed before both.
    Connection connections[4];
    for (Connection& connection : connections) connection = event.Connect([&](int value) { sum += value; });
    for (auto _ : state) event.Raise(1);
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(RaiseAnEventWithFourHandlers);
