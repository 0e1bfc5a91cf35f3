#include "fight/presentation/HoldKeeper.h"

#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/Holds.h"

#include <optional>

namespace {

/// None while he plays a clip that is for himself alone.
std::optional<PlayedClip> PlayedBy(const ControlsScript* fighter)
{
    const AnimatorControl* control =
        fighter && fighter->myMoveSetScript ? fighter->myMoveSetScript->animatorControl.Get() : nullptr;
    if (!control || !control->currentAnimationData || !control->animator->FigureSkeleton()) return std::nullopt;
    const auto& clip = control->currentAnimationData->clip;
    if (!clip || !clip->touches) return std::nullopt;
    const Animator& animator = *control->animator;
    return PlayedClip{.figure = control->Object(),
                      .clip = *clip,
                      .place = control->GetCurrentClipPosition(),
                      .isMirrored = control->currentMirror,
                      .hipHeight = animator.FigureSkeleton()->HipHeight(),
                      .weight = animator.IsInTransition() ? animator.Transition().progress : 1.0f};
}

}

void HoldKeeper::Describe(Fields& f) { SKIPPED(f, m_bent, m_draw, m_drawn); }

void HoldKeeper::OnActivated()
{
    m_drawn = Loop::AfterDraw().Connect([this] { PutBack(); });
}

void HoldKeeper::OnDeactivated()
{
    PutBack();
    m_draw.Disconnect();
    m_drawn.Disconnect();
}

/// Joins the drawing anew each time, to come after everybody who smooths the fighters' motion.
void HoldKeeper::OnLateFrame()
{
    m_draw = Loop::BeforeDraw().Connect([this] { Bend(); });
}

void HoldKeeper::Remember(const SceneObject& figure)
{
    for (const char* name : {"Hips", "ArmL", "ArmR", "ForearmL", "ForearmR", "HandL", "HandR", "ThighL", "ThighR",
                             "ShinL", "ShinR", "FootL", "FootR"})
        if (SceneObject* joint = figure.FindDeep(name)) m_bent.push_back({*joint, joint->LocalPose(), {}});
}

void HoldKeeper::Bend()
{
    const auto one = PlayedBy(KRN::p1ControlsScript.Get()), other = PlayedBy(KRN::p2ControlsScript.Get());
    if (!one || !other) return;
    Remember(one->figure);
    Remember(other->figure);
    const bool isFirstAttacking = one->clip.touches->isAttacker;
    KeepInTouch(isFirstAttacking ? *one : *other, isFirstAttacking ? *other : *one);
    for (Bent& bent : m_bent) bent.drawn = bent.joint->LocalPose();
}

void HoldKeeper::PutBack()
{
    for (const Bent& bent : m_bent) // unless somebody else has done it
        if (SceneObject* joint = bent.joint.Get(); joint && joint->LocalPose() == bent.drawn)
            joint->SetLocalPose(bent.step);
    m_bent.clear();
}
