/*
 * Lays a wrestler's own clip over the entrance that the fight plays. Draw chooses the clip anew
 * whenever the layer reports a change of figure, keeps it at the same relative place as the played
 * clip, and fades it out afterwards. Face reads the place and share that Draw left behind.
 */
#include "fight/presentation/DrawnEntrance.h"

#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/Holds.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

static std::string NameOf(const ControlsScript& fighter)
{
    return fighter.m_CharacterDetailsRef ? fighter.m_CharacterDetailsRef->m_charAssetName : std::string();
}

std::shared_ptr<Clip> DrawnEntrance::GestureOf(const ControlsScript& fighter, const std::string& folder)
{
    const std::string name = NameOf(fighter);
    return name.empty() ? nullptr : Resources::Load<Clip>(folder + "/entrances/" + name);
}

std::shared_ptr<Clip> DrawnEntrance::ClipOf(const ControlsScript& fighter, const std::string& folder)
{
    // Only player 2 gives way, so player 1 keeps the gesture when both are the same wrestler.
    // Player 2 needs an opponent here.
    const bool wasSeen = fighter.playerNum == 2 && NameOf(*fighter.opControlsScript) == NameOf(fighter);
    return wasSeen ? nullptr : GestureOf(fighter, folder);
}

void DrawnEntrance::Draw(const ControlsScript& fighter, const PlayedClip& played, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton())) {
        m_clip = ClipOf(fighter, "animations");
        m_share = 0.0f;
    }
    if (!m_clip) return;
    const Ptr<MoveInfo>& move = fighter.currentMove;
    // the clip of a new move begins one step later than the move
    const bool isEntering = move && move->m_reversalType == eReversalResult::INTRO && control.IsPlaying(move->name) &&
                            control.GetCurrentClipPosition() > 0.0f;
    constexpr float secondsToLeave = 0.15f; // if the player cuts the entrance short
    // Once the entrance ends, the place stays put, so the last pose fades.
    if (isEntering) m_place = played.place;
    // Begins at full share, without blending in; with frames of 0.05 s, it fades in about three.
    m_share = isEntering ? 1.0f : std::max(m_share - seconds / secondsToLeave, 0.0f);
    m_layer.BlendTowards(*m_clip, m_place, control.currentMirror, m_share);
}

std::optional<eFace> DrawnEntrance::Face() const
{
    // A share above 0 implies a clip, since Draw raises it only after the check for null.
    return IsShown() ? EnumFrom<eFace>(m_clip->FaceAt(m_place)) : std::nullopt;
}
