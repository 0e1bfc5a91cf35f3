/*
 * Plays a gesture from a fixed point onwards for as long as the view shows the fighter's face.
 * Draw advances the time that Face reads, so Face answers for the gesture only after Draw.
 */
#include "fight/presentation/DrawnAnnouncement.h"

#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnEntrance.h"

#include <algorithm>

static constexpr float handsAway = 1.35f; // seconds into the clip: by then, no hand is in front of the face any more

void DrawnAnnouncement::Draw(const ControlsScript& fighter, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton()))
        m_clip = DrawnEntrance::GestureOf(fighter, "animations");
    if (!m_clip || !ViewKeeper::ShowsFaceOf(fighter.playerNum)) {
        // Lets the next announcement begin at the same point again.
        m_passed = 0.0f;
        return;
    }
    // A clip of 2.7 seconds begins at 0.5 and stays at its end once it is over.
    m_layer.BlendTowards(*m_clip, std::min((handsAway + m_passed) / m_clip->Length(), 1.0f), control.currentMirror,
                         1.0f);
    m_passed += seconds;
}

std::optional<eFace> DrawnAnnouncement::Face() const
{
    // Time above zero also implies that there is a clip, since Draw resets it otherwise.
    return m_passed > 0.0f ? EnumFrom<eFace>(m_clip->FaceAt((handsAway + m_passed) / m_clip->Length())) : std::nullopt;
}
