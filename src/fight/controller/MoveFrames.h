// What happens on the frames of a move. Each function is called once a step, in the order of MoveRead.cpp.
#pragma once

class ControlsScript;
class MoveInfo;

namespace MoveFrames {

void StartReadMove(ControlsScript& fighter, MoveInfo& move);
void HandleFrameData(ControlsScript& fighter, MoveInfo& move);
void ChooseChargeClip(ControlsScript& fighter, MoveInfo& move);
void CheckSpeedKeyFrames(ControlsScript& fighter, MoveInfo& move);
void CheckParticleEffects(ControlsScript& fighter, MoveInfo& move);
void CheckAppliedForces(ControlsScript& fighter, MoveInfo& move);
void CheckSlowMoEffects(ControlsScript& fighter, MoveInfo& move);
void CheckSoundEffects(ControlsScript& fighter, MoveInfo& move);
void CheckVoiceOverEffects(ControlsScript& fighter, MoveInfo& move, bool isSubmission, bool shouldSubmissionPlay);
/// Ends the special for both fighters.
void EndSpecial(ControlsScript& fighter);
void HandleSpecificMoveConditions(ControlsScript& fighter, MoveInfo& move);
void CheckOpponentOverride(ControlsScript& fighter, MoveInfo& move);
void CheckFrameLinks(ControlsScript& fighter, MoveInfo& move);
void CheckForModifiers(ControlsScript& fighter, MoveInfo& move);
void CheckForRopes(ControlsScript& fighter, MoveInfo& move);

}
