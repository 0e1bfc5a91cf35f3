/*
 * Measures one animation step of two figures that are built in code, without any asset files.
 * MakeFighter creates a tree of objects from the joint list and gives its animator two looping
 * clips over the same joints. The benchmark then starts a very long cross-fade and calls Step
 * itself, counting allocations as well as time.
 */
#include "Allocations.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

constexpr int jointCount = 29;

/// A spine with four long limbs, which has as many joints as a fighter.
Joints FighterJoints()
{
    Joints joints = {{"Root", -1}, {"Hips", 0}, {"Spine", 1}, {"Chest", 2}, {"Head", 3}};
    // Joints 5 to 8 hang from the chest (3), and each later one from the joint four places before
    // it. So 13 hangs from 9, and 9 from 5, which makes four chains of six joints.
    for (int i = 5; i < jointCount; ++i) joints.push_back({"Limb" + std::to_string(i), i < 9 ? 3 : i - 4});
    return joints;
}

std::shared_ptr<Clip> MakeClip(float phase)
{
    static const auto joints = std::make_shared<const Joints>(FighterJoints());
    ClipTracks tracks{.joints = joints, .frames = 61, .length = 2.0f, .movers = {0, 1}};
    for (int frame = 0; frame < tracks.frames; ++frame) {
        for (int joint = 0; joint < jointCount; ++joint) {
            float swing = std::sin(phase + static_cast<float>(frame + joint) * 0.1f);
            tracks.rotations.push_back(glm::normalize(Quat(1.0f, swing * 0.3f, 0.1f, swing * 0.2f)));
        }
        // Each frame adds one position for each of the two movers, in their order: joint 0
        // advances by 1.2 in total over the 61 frames, and joint 1 stays at height 1.
        tracks.positions.push_back({0, 0, static_cast<float>(frame) * 0.02f});
        tracks.positions.push_back({0, 1, 0});
    }
    auto clip = std::make_shared<Clip>(std::move(tracks));
    clip->wrapMode = WrapMode::Loop;
    return clip;
}

Animator& MakeFighter()
{
    SceneObject& fighter = SceneObject::Create("Fighter");
    std::vector<SceneObject*> made;
    for (const Joint& joint : FighterJoints()) {
        // Works only because the list names each parent before its children.
        SceneObject* parent = joint.parent < 0 ? &fighter : made[static_cast<size_t>(joint.parent)];
        made.push_back(&SceneObject::Create(joint.name, parent));
    }
    Animator& animator = fighter.Add<Animator>();
    animator.SetEnabled(false);
    auto controller = *AnimatorController::Read(R"({"layers": [{"states": [{"name": "A"}, {"name": "B"}]}]})");
    controller->SetClip("A", MakeClip(0.0f));
    controller->SetClip("B", MakeClip(2.0f));
    animator.SetController(controller);
    return animator;
}

}

/// Two fighters in the middle of a cross-fade, for one fixed step.
static void AnimateTwoFighters(benchmark::State& state)
{
    Animator& one = MakeFighter();
    Animator& other = MakeFighter();
    // At 1/60 of a second per step, this fade takes 60 million steps to finish.
    for (Animator* animator : {&one, &other}) animator->CrossFadeSeconds("B", 1e6f);
    auto step = [&] {
        one.Step(1.0f / 60.0f);
        other.Step(1.0f / 60.0f);
    };
    step(); // not measured: the first step searches for the figures' joints
    long before = CountAllocations();
    for (auto _ : state) step();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
    one.Object().DestroyNow();
    other.Object().DestroyNow();
}
BENCHMARK(AnimateTwoFighters)->Unit(benchmark::kMicrosecond);
