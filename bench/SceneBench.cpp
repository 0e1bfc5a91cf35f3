#include "engine/Engine.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/arena/ArenaScene.h"
#include "game/arena/FightScene.h"
#include "game/arena/Pairing.h"
#include "screens/UiFramework.h"
#include "ui/shared/MenuManager.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace {

/// Draws off screen during its lifetime, if OpenGL is available.
class Drawing
{
public:
    explicit Drawing(benchmark::State& state)
    {
        EngineOptions options{.screenshotPath = "off screen"};
        if (!Window::Open(options)) state.SkipWithError("there is no OpenGL here");
    }
    ~Drawing()
    {
        Scenes::UnloadAll();
        Loop::Frame(0.0f);
        Renderer::End();
        Window::Close();
        Renderer::Start();
    }
};

void AddCamera(Vec3 from, Vec3 to)
{
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.Object().SetPosition(from);
    camera.Object().LookAt(to);
}

struct Turning : Component
{
    void OnFrame() override { Object().SetLocalRotation(Object().LocalRotation() * FromEuler({0.0f, 2.0f, 0.0f})); }
};

/// Tetrahedra in rows, each of which rotates.
void Add1000Objects()
{
    std::vector<MeshVertex> corners(4);
    for (size_t i = 1; i < 4; ++i) corners[i].position[static_cast<int>(i - 1)] = 0.6f;
    std::shared_ptr<Mesh> mesh = Mesh::Create(std::move(corners), {0, 1, 2, 0, 3, 1, 0, 2, 3, 1, 3, 2});
    auto material = std::make_shared<Material>();
    for (int i = 0; i < 1000; ++i) {
        SceneObject& object = SceneObject::Create("object");
        object.SetPosition(Vec3(i % 40 - 20, 0.0f, i / 40));
        object.Add<Turning>();
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.materials = {material};
    }
    AddCamera(Vec3(0.0f, 8.0f, -12.0f), Vec3(0.0f, 0.0f, 10.0f));
}

double ThreadSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

void RunFrames(benchmark::State& state)
{
    for (int i = 0; i < 5; ++i) Loop::Frame(1.0f / 60.0f); // not measured: the first frames compile shaders
    double before = ThreadSeconds();
    for (auto _ : state) {
        Loop::Frame(1.0f / 60.0f);
        Window::Present();
    }
    state.counters["main_thread"] = benchmark::Counter(ThreadSeconds() - before, benchmark::Counter::kAvgIterations);
}

}

static void SceneOf1000ObjectsHeadless(benchmark::State& state)
{
    Add1000Objects();
    RunFrames(state);
    Scenes::UnloadAll();
    Loop::Frame(0.0f);
}
BENCHMARK(SceneOf1000ObjectsHeadless)->Unit(benchmark::kMicrosecond);

static void SceneOf1000ObjectsDrawn(benchmark::State& state)
{
    Drawing drawing(state);
    Add1000Objects();
    RunFrames(state);
}
BENCHMARK(SceneOf1000ObjectsDrawn)->Unit(benchmark::kMillisecond)->UseRealTime();

/// The game's first scene: the hall with its crowd, two fighters and the title, at 1280x720.
static void ArenaDrawn(benchmark::State& state)
{
    Drawing drawing(state);
    if (!Window::CanDraw()) return;
    UiFramework::Start();
    RegisterArenaScene();
    Scenes::Load("Arena");
    RunFrames(state);
}
// Measures the processor time of all threads: with a software driver, the drawing threads use most of it.
BENCHMARK(ArenaDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

/// A match with its health bars and buttons, which the computer plays on both sides, at 1280x720.
static void MatchDrawn(benchmark::State& state)
{
    Drawing drawing(state);
    if (!Window::CanDraw()) return;
    UiFramework::Start();
    RegisterArenaScene();
    RegisterFightScene();
    Pairing::wanted = {{{"Falcon"}, {"Titan"}}};
    Random::Start(1);
    Scenes::Load("Fight");
    for (int i = 0; i < 150; ++i) Loop::Frame(0.1f); // not measured: the wrestlers come in before the match begins
    RunFrames(state);
}
BENCHMARK(MatchDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

/// The room behind the vault's door, where loot cases are opened.
static void VaultDrawn(benchmark::State& state)
{
    Drawing drawing(state);
    if (!Window::CanDraw()) return;
    UiFramework::Start();
    RegisterArenaScene();
    Scenes::Load("_MenuBackground");
    Loop::Frame(0.0f);
    MenuManager::OnCameraTransitionEvent(MenuManager::CameraState::LOOT_INNER);
    RunFrames(state);
}
BENCHMARK(VaultDrawn)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
