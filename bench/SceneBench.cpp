#include "engine/Engine.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/Crowd.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Model.h"
#include "engine/render/Renderer.h"
#include "engine/render/StageLights.h"
#include "engine/render/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"

#include <benchmark/benchmark.h>

namespace {

/// Draws off screen while it lives, where OpenGL exists.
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
    camera.LookAt(to);
}

struct Turning : Component
{
    void OnFrame() override { Object().SetLocalRotation(Object().LocalRotation() * FromEuler({0.0f, 2.0f, 0.0f})); }
};

/// Tetrahedra in rows, each turning by itself.
void Add1000Objects()
{
    std::vector<MeshVertex> corners(4);
    for (size_t i = 1; i < 4; ++i) corners[i].position[static_cast<int>(i - 1)] = 0.6f;
    std::shared_ptr<Mesh> mesh = Mesh::Create(std::move(corners), {0, 2, 1, 0, 1, 3, 0, 3, 2, 1, 2, 3});
    auto material = std::make_shared<Material>();
    for (int i = 0; i < 1000; ++i) {
        SceneObject& object = SceneObject::Create("object");
        object.SetPosition(Vec3(i % 40 - 20, 0.0f, -i / 40));
        object.Add<Turning>();
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.materials = {material};
    }
    AddCamera(Vec3(0.0f, 8.0f, 12.0f), Vec3(0.0f, 0.0f, -10.0f));
}

void RunFrames(benchmark::State& state)
{
    for (int i = 0; i < 5; ++i) Loop::Frame(1.0f / 60.0f); // the first ones build shaders
    for (auto _ : state) {
        Loop::Frame(1.0f / 60.0f);
        Window::Present();
    }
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

/// What the game shows in a fight: the hall, its crowd and two figures, at 1280x720.
static void ArenaDrawn(benchmark::State& state)
{
    Drawing drawing(state);
    auto arena = Resources::Load<Model>("arenas/Arena");
    if (!arena || !Window::CanDraw()) return state.SkipWithError("the arena is missing");
    StageLights::Add(arena->Instantiate());
    Crowd& crowd = SceneObject::Create("Crowd").Add<Crowd>();
    if (!crowd.Load("arenas/Crowd")) return state.SkipWithError("the crowd is missing");
    auto figure = Resources::Load<Model>("characters/Titan");
    for (float x : {-0.8f, 0.8f})
        if (figure) figure->Instantiate().SetPosition(Vec3(x, 0.0f, 0.0f));
    AddCamera(Vec3(0.2f, 1.5f, 3.4f), Vec3(0.0f, 1.05f, 0.0f));
    RunFrames(state);
}
BENCHMARK(ArenaDrawn)->Unit(benchmark::kMillisecond)->UseRealTime();
