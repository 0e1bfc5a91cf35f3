#include "determinism/run/DeterminismArmFile.h"
#include "determinism/tables/BakeRig.h"
#include "determinism/tables/TableFile.h"
#include "engine/anim/Animator.h"
#include "engine/data/Resources.h"
#include "engine/render/models/Model.h"
#include "engine/scene/Loop.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/tables/DeterminismRootMotionTable.h"

#include <benchmark/benchmark.h>

namespace {

const std::vector<std::string> bones = {
    "Root/Hips",
    "Root/Hips/Spine/Chest",
    "Root/Hips/Spine/Chest/Neck/Head",
    "Root/Hips/Spine/Chest/ShoulderL/ArmL/ForearmL/HandL",
    "Root/Hips/Spine/Chest/ShoulderR/ArmR/ForearmR/HandR",
    "Root/Hips/ThighL/ShinL/FootL",
    "Root/Hips/ThighR/ShinR/FootR",
};

/// A fighter in the ring with one hit box for each bone, and motion tables switched on.
struct Fighter
{
    SceneObject& model = Resources::Load<Model>("characters/Titan")->Instantiate();
    Animator& animator = model.Add<Animator>();
    AnimatorControl& control = model.Add<AnimatorControl>();
    HitBoxesScript& hitBoxes = model.Add<HitBoxesScript>();
    ControlsScript& controls = model.Add<ControlsScript>();
    Heap heap;

    Fighter()
    {
        DeterminismArmFile arm;
        arm.rootMotionTable = true;
        DeterminismRootMotionTable::Configure(&arm, nullptr);
        control.overrideAnimatorUpdate = true;
        control.SetDefaultClip(Resources::Load<Clip>("animations/WalkForward"), "walk", 1.0f, WrapMode::Loop);
        for (const std::string& bone : bones) {
            hitBoxes.hitBoxes.push_back(heap.Make<HitBox>());
            hitBoxes.hitBoxes.back()->position = model.Find(bone);
        }
        controls.myHitBoxesScript = hitBoxes;
        KRN::p1ControlsScript = controls;
        Loop::Frame(0.0f);
    }
    ~Fighter()
    {
        DeterminismRootMotionTable::Reset();
        model.DestroyNow();
    }
};

}

/// What a fixed step reads from the tables for one fighter: the fighter's movement, and the positions of seven hit
/// boxes.
static void ReadMotionTables(benchmark::State& state)
{
    Fighter fighter;
    fighter.control.DoFixedUpdate();
    auto read = [&] {
        benchmark::DoNotOptimize(fighter.control.GetDeltaPosition());
        for (Ptr<HitBox> box : fighter.hitBoxes.hitBoxes)
            benchmark::DoNotOptimize(DeterminismRootMotionTable::HitBoxPosition(*box->position));
    };
    read(); // not measured: the first call creates the tables
    for (auto _ : state) read();
}
BENCHMARK(ReadMotionTables);

/// Creates a clip's root motion table and its hit box table. The counter says how many seconds of motion are processed
/// in one second.
static void BakeClip(benchmark::State& state, const char* name)
{
    Fighter fighter;
    auto clip = Resources::Load<Clip>(std::string("animations/") + name);
    BakeRig rig(fighter.animator);
    ClipTable way(clip->Length());
    BoneTable places(clip->Length(), static_cast<int>(bones.size()));
    for (auto _ : state) {
        rig.Bake(way, fighter.control.controller.get(), clip);
        rig.BakeBones(places, fighter.control.controller.get(), clip, false, true, bones);
    }
    state.counters["seconds"] = benchmark::Counter(clip->Length(), benchmark::Counter::kIsIterationInvariantRate);
}
BENCHMARK_CAPTURE(BakeClip, Jab, "Jab")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(BakeClip, IdleHeavy, "IdleHeavy")->Unit(benchmark::kMicrosecond);

/// Measures reading a motion table from the bytes that the disk keeps and that linked devices send each other.
static void UnpackMotionTable(benchmark::State& state)
{
    Fighter fighter;
    auto clip = Resources::Load<Clip>("animations/IdleHeavy");
    BoneTable places(clip->Length(), static_cast<int>(bones.size()));
    BakeRig(fighter.animator).BakeBones(places, fighter.control.controller.get(), clip, false, true, bones);
    std::string file = TableFile::CacheEncode("key", places);
    for (auto _ : state)
        if (!TableFile::CacheDecode(file, "key", places)) state.SkipWithError("damaged");
    state.counters["bytes"] = static_cast<double>(file.size());
}
BENCHMARK(UnpackMotionTable)->Unit(benchmark::kMicrosecond);
