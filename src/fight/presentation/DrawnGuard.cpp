#include "fight/presentation/DrawnGuard.h"

#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

namespace {

bool IsWaiting(const ControlsScript& fighter)
{
    return !fighter.currentMove && !fighter.m_isInStunAnim && fighter.myMoveSetScript->IsAnimationPlaying("idle");
}

}

std::shared_ptr<Clip> DrawnGuard::ClipOf(eCharacterColors kind)
{
    return Resources::Load<Clip>("animations/guards/" + std::string(EnumText(kind)));
}

void DrawnGuard::BelongTo(const ControlsScript& fighter)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_figure == &control.Object()) return;
    *this = {};
    m_figure = &control.Object();
    const auto& skeleton = control.animator->FigureSkeleton();
    if (!skeleton || !fighter.m_CharacterDetailsRef) return;
    m_clip = ClipOf(fighter.m_CharacterDetailsRef->m_characterColors);
    m_poser.Bind(control.Object(), skeleton);
    for (const Joint& joint : skeleton->AllJoints())
        if (SceneObject* object = control.Object().FindDeep(joint.name)) m_joints.emplace_back(object);
}

void DrawnGuard::Draw(const ControlsScript& fighter, float seconds)
{
    BelongTo(fighter);
    if (!m_clip) return;
    constexpr float secondsToTake = 0.3f, secondsToLeave = 0.12f;
    const bool isWaiting = IsWaiting(fighter);
    m_share = std::clamp(m_share + (isWaiting ? seconds / secondsToTake : -seconds / secondsToLeave), 0.0f, 1.0f);
    if (m_share <= 0.0f) return;
    m_seconds = std::fmod(m_seconds + seconds, m_clip->Length());

    std::vector<Pose> posed;
    for (const Ref<SceneObject>& joint : m_joints) posed.push_back(joint->LocalPose());
    m_poser.Begin();
    m_poser.Lay({.clip = *m_clip,
                 .place = m_seconds / m_clip->Length(),
                 .isMirrored = fighter.myMoveSetScript->animatorControl->currentMirror,
                 .isRootHeld = true},
                1.0f);
    m_poser.Write();
    const float share = m_share * m_share * (3.0f - 2.0f * m_share);
    for (size_t i = 0; i < m_joints.size(); ++i) {
        SceneObject& joint = *m_joints[i];
        if (joint.Name() == "Root")
            joint.SetLocalPose(posed[i]); // the way that the fight moves the figure
        else if (share < 1.0f)
            joint.SetLocalPose(Blend(posed[i], joint.LocalPose(), share));
    }
}
