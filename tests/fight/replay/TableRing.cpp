/*
 * Builds two fighters from the packaged figures and clips and switches on, bakes and resets the
 * motion tables that are tested with them. A fighter loads its model, adds its components and
 * registers its clips, and the ring then enters both in KRN and runs one frame. The clips are
 * loaded during construction, so a skew has to be set before the ring is made. The tables' state
 * is static and shared by both fighters.
 */
#include "fight/replay/TableRing.h"

#include "determinism/run/DeterminismArmFile.h"
#include "engine/data/Resources.h"
#include "engine/render/models/Model.h"
#include "engine/scene/Loop.h"
#include "fight/engine/KRN.h"
#include "fight/replay/FightInRuns.h"
#include "fight/tables/DeterminismRootMotionTable.h"

static SceneObject& MakeFigure(const std::string& figure)
{
    return Resources::Load<Model>("characters/" + figure)->Instantiate();
}

const std::vector<std::string>& RingClips()
{
    static const std::vector<std::string> names{"IdleHeavy", "IdleHeavyLook", "IdleLight",  "Jab",      "Stagger",
                                                "Taunt",     "TauntHeavy",    "TauntLight", "WalkBack", "WalkForward"};
    return names;
}

static std::shared_ptr<Clip> LoadClip(const std::string& name)
{
    auto clip = Resources::Load<Clip>("animations/" + name);
    if (TableRing::skew == 0.0f) return clip;
    ClipTracks tracks = clip->Tracks();
    // A skew of 0.01 turns each key by 0.01 radians about the joint's own x axis and lengthens the
    // positions by 1%.
    for (Quat& turn : tracks.rotations) turn = turn * glm::angleAxis(TableRing::skew, Vec3(1, 0, 0));
    for (Vec3& place : tracks.positions) place *= 1.0f + TableRing::skew;
    auto bent = std::make_shared<Clip>(std::move(tracks));
    bent->SetName(name);
    return bent;
}

RingFighter::RingFighter(const std::string& figure, int playerNum)
    : model(MakeFigure(figure)), animator(model.Add<Animator>()), control(model.Add<AnimatorControl>()),
      hitBoxes(model.Add<HitBoxesScript>()), controls(model.Add<ControlsScript>())
{
    control.overrideAnimatorUpdate = true;
    control.overrideRootMotion = true;
    // IdleHeavy is loaded twice, as the looping default and as a named clip that plays once, which
    // makes 1 + 10 = 11 animations per fighter.
    control.SetDefaultClip(LoadClip("IdleHeavy"), "default", 1.0f, WrapMode::Loop);
    control.defaultAnimation->applyRootMotion = true;
    for (const std::string& name : RingClips()) {
        control.AddClip(LoadClip(name), name, 1.0f, WrapMode::Once);
        // This relies on AddClip() having put the new animation at the end.
        control.animations.back()->applyRootMotion = true;
    }
    for (const char* bone : {"Head", "Chest", "HandL", "HandR", "ForearmL", "FootL", "FootR", "ShinR"}) {
        hitBoxes.hitBoxes.push_back(heap.Make<HitBox>());
        hitBoxes.hitBoxes.back()->position = model.FindDeep(bone);
    }
    controls.playerNum = playerNum;
    controls.myHitBoxesScript = hitBoxes;
    controls.myMoveSetScript = model.Add<MoveSetScript>();
    controls.myMoveSetScript->animatorControl = control;
}

TableRing::TableRing(const std::string& firstFigure, const std::string& secondFigure)
    : first(firstFigure, 1), second(secondFigure, 2)
{
    FightInRuns::Install();
    KRN::p1ControlsScript = first.controls;
    KRN::p2ControlsScript = second.controls;
    Loop::Frame(0.0f); // starts the components
}

TableRing::~TableRing() { DeterminismRootMotionTable::Reset(); }

void TableRing::SwitchTablesOn()
{
    DeterminismArmFile arm;
    arm.rootMotionTable = true;
    DeterminismRootMotionTable::Configure(&arm, nullptr);
}

void TableRing::Prebake()
{
    // Ticks once before it asks, so a call does some work even if an earlier bake is done.
    do DeterminismRootMotionTable::PrebakeTick();
    while (!DeterminismRootMotionTable::PrebakeDone());
}
