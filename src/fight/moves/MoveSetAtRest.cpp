// At rest: what a move set can't do yet.
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"

void MoveSetScript::ChangeMoveStances(CombatStances newStance) {}
// Null means that no move has this name, so callers must test the result. HasMove gives the
// matching answer, false.
Ptr<MoveInfo> MoveSetScript::GetMoveByName(std::string_view name) const { return nullptr; }
// ConnectGetUp in MovePins.cpp writes to the result at once if `shouldOppOverride` is false, so
// that body needs an InstantiateMove that returns a move.
Ptr<MoveInfo> MoveSetScript::InstantiateMove(Ptr<MoveInfo> move) { return nullptr; }
Ptr<BasicMoveInfo> MoveSetScript::GetBasicAnimationInfo(BasicMoveReference reference) const { return nullptr; }
// No press leads to a move here, and `forceExecution` makes no exception.
Ptr<MoveInfo> MoveSetScript::GetMove(Buttons buttonPress, float charge, Ptr<MoveInfo> currentMove, bool inputUp,
                                     bool forceExecution)
{
    return nullptr;
}
Ptr<MoveInfo> MoveSetScript::TestMoveExecution(Ptr<MoveInfo> move, Ptr<MoveInfo> currentMove,
                                               const Buttons& buttonPress, bool inputUp, bool fromSequence,
                                               bool forceExecution)
{
    return nullptr;
}
// Null also for a running move, so no sequence continues by this path.
Ptr<MoveInfo> MoveSetScript::GetNextMove(Ptr<MoveInfo> currentMove) { return nullptr; }
void MoveSetScript::ClearLastButtonSequence() {}
bool MoveSetScript::HasMove(std::string_view moveName) const { return false; }
// False even if the conditions are empty, so a move without demands is refused like any other.
bool MoveSetScript::ValidateMoveStances(const PlayerConditions& conditions, const ControlsScript& fighter,
                                        bool bypassCrouchStance)
{
    return false;
}
bool MoveSetScript::ValidadeBasicMove(const PlayerConditions& conditions, const ControlsScript& fighter)
{
    return false;
}
bool MoveSetScript::ValidateMoveExecution(const MoveInfo& move) const { return false; }
// False for a need of 0 too, so a move that costs nothing doesn't pass either.
bool MoveSetScript::hasEnoughGauge(int gaugeNeeded) const { return false; }
// No button counts as a block or a parry, ButtonPress::NONE included.
bool MoveSetScript::CompareBlockButtons(ButtonPress button) { return false; }
bool MoveSetScript::CompareParryButtons(ButtonPress button) { return false; }
// The time is ignored and no window opens, so ReversalResponseWindow_End has nothing to close.
void MoveSetScript::OpenReversalWindow(float seconds) {}
void MoveSetScript::OpenReversalLoopWindow(float seconds) {}
void MoveSetScript::ReversalResponseWindow_End() {}
void MoveSetScript::SetFlowToSuccess() {}
void MoveSetScript::SetFlowToReverse() {}
void MoveSetScript::ExitLoopIfAllSet(Ptr<MoveInfo> move) {}
void MoveSetScript::ConnectAppropriateMove() {}
void MoveSetScript::ForceKillFlow() {}
// GetUp and OnPinCheck in MovePins.cpp hand their moves to this function. With this body the moves
// aren't chained.
void MoveSetScript::CreateDynamicChainMove(Ptr<MoveInfo> move, int frames) {}
void MoveSetScript::SetLoopChainMove(Ptr<MoveInfo> move) {}
void MoveSetScript::ReplaceChainLinkMoveAsset(Ptr<MoveInfo> move, eReversalResult linkType) {}
void MoveSetScript::LinkRamdomSPToCurrentMove() {}
// A duration of zero: callers must not divide by it.
float MoveSetScript::GetDamageBarQTEDuration() const { return 0.0f; }
// Doesn't consult MoveLookUpInfo, so the result is null even for a card whose success move is
// known there.
Ptr<MoveInfo> MoveSetScript::GetSuccessMoveForCard(Ptr<Card> card) const { return nullptr; }
void MoveSetScript::ConnectSuccessMoveAfterDamageBarQTE() {}
void MoveSetScript::ResetDamageBarQTEParamsOnSuccessMove() {}
void MoveSetScript::SetForcePinLoopExitCondition(float delay) {}
void MoveSetScript::TimerForPinLoop() {}
// MovePins.cpp defines this function with the same signature, and a program can link only one of
// the two. The same holds for OnPinCheck, PinDownQTE_Start, CheckGameEnd and OnForceGameEnd.
void MoveSetScript::ConnectGetUp(eStandUpType type, bool shouldOppOverride) {}
// The parameter isn't read, so an event has the same result with any content, or with null.
void MoveSetScript::ReversalResponseWindow_Start(Ptr<CustomEventParam> param) {}
void MoveSetScript::ReversalWindow_Reverse_Start(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnReverseEnd() {}
void MoveSetScript::OnPossibleLoopBypass() {}
void MoveSetScript::OnForceConnectSP(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnChargeLoop() {}
void MoveSetScript::OnPinCheck() {}
void MoveSetScript::PinDownQTE_Start() {}
void MoveSetScript::CheckGameEnd() {}
// Doesn't reach EndFightWithVictory, so the match goes on even when its end is forced.
void MoveSetScript::OnForceGameEnd() {}
void MoveSetScript::OnTriggerAbility() {}
void MoveSetScript::OnTauntStart() {}
void MoveSetScript::OnTauntEnd() {}
void MoveSetScript::OnForceTagTandem(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnTagJumbotron() {}
void MoveSetScript::SetRendererVisibility(Ptr<CustomEventParam> param) {}
void MoveSetScript::ApplyCustomStun(Ptr<CustomEventParam> param) {}
// Switching on and off both change nothing, so the events may come in any order or without their
// counterpart.
void MoveSetScript::OnWeaponON(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnWeaponOFF(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnWeaponOFF_ALL() {}
void MoveSetScript::OnMenuOutfitOn() {}
void MoveSetScript::OnMenuOutfitOff() {}
void MoveSetScript::OnCharacterFadeIn(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnCharacterFadeOut(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnCharacterScale1(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnCharacterScale2(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnCharacterScale3(Ptr<CustomEventParam> param) {}
void MoveSetScript::OnCharacterFlatten() {}
void MoveSetScript::OnCharacterUnflatten() {}
void MoveSetScript::OnCharacterOutsideRing() {}
void MoveSetScript::OnCharacterInsideRing() {}
void MoveSetScript::OnBigScreenShatter() {}
void MoveSetScript::OnSlowMotionStart() {}
void MoveSetScript::OnSlowMotionEnd() {}
void MoveSetScript::PlayCrowdSound() {}
bool MoveSetScript::IsAnimationPlaying(std::string_view animationName, float weight) const { return false; }
// Zero goes with AnimationExists, which knows no animation. A caller that turns a time into a
// share of the length must test for zero first.
float MoveSetScript::GetAnimationLengh(std::string_view animationName) const { return 0.0f; }
bool MoveSetScript::AnimationExists(std::string_view animationName) const { return false; }
void MoveSetScript::PlayAnimation(std::string_view animationName, float blendingTime, float normalizedTime) {}
void MoveSetScript::StopAnimation(std::string_view animationName) {}
// The speed isn't stored: after setting 2, GetAnimationSpeed still returns 0, not 2 or a normal
// speed of 1.
void MoveSetScript::SetAnimationSpeed(float speed) {}
void MoveSetScript::SetAnimationSpeed(std::string_view animationName, float speed) {}
void MoveSetScript::SetAnimationNormalizedSpeed(std::string_view animationName, float normalizedSpeed) {}
float MoveSetScript::GetAnimationSpeed() const { return 0.0f; }
float MoveSetScript::GetAnimationSpeed(std::string_view animationName) const { return 0.0f; }
void MoveSetScript::SetAnimationPosition(std::string_view animationName, float normalizedTime) {}
Vec2 MoveSetScript::GetDeltaPosition() { return {}; }
float MoveSetScript::GetCurrentClipPosition() const { return 0.0f; }
void MoveSetScript::SetAnimatorMirror(bool toggle) {}
bool MoveSetScript::IsBasicMovePlaying(const BasicMoveInfo& basicMove) const { return false; }
// Leaves no trace to ask for: IsBasicMovePlaying is false right after this call, as after the
// overload with a blending time.
void MoveSetScript::PlayBasicMove(Ptr<BasicMoveInfo> basicMove, const std::string& clipName, bool replay) {}
void MoveSetScript::PlayBasicMove(Ptr<BasicMoveInfo> basicMove, const std::string& clipName, float blendingTime,
                                  bool replay)
{}
void MoveSetScript::updateCurrentMoveFrames(float speed) {}
void MoveSetScript::RestoreAnimationSpeed() {}
// Frame 30 gives the same time as frame 0, and `move` isn't read, so it may be null.
float MoveSetScript::GetAnimationTime(int animFrame, Ptr<MoveInfo> move) const { return 0.0f; }
float MoveSetScript::GetAnimationNormalizedTime(int animFrame, Ptr<MoveInfo> move) const { return 0.0f; }
