/*
 * Poses both figures some seconds further along their current clips, so that joints can be read as
 * they will be. Each joint is remembered first, which lets PutBack undo it.
 */
#include "fight/camera/ComingPoses.h"

#include "engine/anim/ClipCourse.h"
#include "engine/anim/Turns.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"

void ComingPoses::Remember(SceneObject& joint)
{
    m_poses.Remember(joint);
    for (int i = 0; i < joint.ChildCount(); ++i) Remember(joint.Child(i));
}

void ComingPoses::Show(const std::array<const ControlsScript*, 2>& fighters, float seconds)
{
    for (size_t i = 0; i < fighters.size(); ++i) {
        const AnimatorControl& control = *fighters[i]->myMoveSetScript->animatorControl;
        // A fighter without a clip stays as posed, and isn't remembered either.
        if (!control.currentAnimationData || !control.currentAnimationData->clip) continue;
        const Clip& clip = *control.currentAnimationData->clip;
        SceneObject& figure = control.Object();
        Remember(figure);
        m_layers[i].BelongTo(figure, control.animator->FigureSkeleton());
        const ClipCourse course(clip, clip.wrapMode);
        const float now = control.GetCurrentClipPosition(), soon = course.MoveOn(now, seconds);
        Pose way = course.Travel(now, soon);
        if (control.currentMirror) way = {Mirrored(way.position), Mirrored(way.rotation), way.scale};
        // The way is in the figure's own directions, so it is turned by the old rotation; the
        // position must therefore change before the rotation does.
        figure.SetPosition(figure.Position() + figure.Rotation() * way.position);
        figure.SetRotation(figure.Rotation() * way.rotation);
        m_layers[i].BlendTowards(clip, course.PlaceAt(soon), control.currentMirror, 1.0f);
    }
    m_poses.Settle();
}
