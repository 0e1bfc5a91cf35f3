// At rest: what a fighter can't do yet.
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"
#include "fight/combat/CustomEventParam.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"

void ControlsScript::StartReadMove(MoveInfo& move) {}
void ControlsScript::HandleFrameData(MoveInfo& move) {}
void ControlsScript::CheckSpeedKeyFrames(MoveInfo& move) {}
void ControlsScript::CheckParticleEffects(MoveInfo& move) {}
void ControlsScript::CheckAppliedForces(MoveInfo& move) {}
void ControlsScript::CheckSlowMoEffects(MoveInfo& move) {}
void ControlsScript::CheckSoundEffects(MoveInfo& move) {}
void ControlsScript::CheckVoiceOverEffects(MoveInfo& move, bool isSubmission, bool shouldSubmissionPlay) {}
void ControlsScript::HandleSpecificMoveConditions(MoveInfo& move) {}
void ControlsScript::CheckOpponentOverride(MoveInfo& move) {}
void ControlsScript::CheckFrameLinks(MoveInfo& move) {}
void ControlsScript::CheckForRopes(MoveInfo& move) {}
void ControlsScript::CancelCustomDash() {}
void ControlsScript::ToggleHeadLook(bool flag) {}
void ControlsScript::AddGauge(float gaugeGain) {}
void ControlsScript::RemoveGauge(float gaugeLoss) {}
void ControlsScript::PausePlayAnimation(bool pause, float animSpeed) {}
void ControlsScript::CheckHits(MoveInfo& move, bool isSubmission) {}
void ControlsScript::CheckBlockDodgeCollisions(MoveInfo& move) {}
bool ControlsScript::ValidateHit(const Hit& hit) const { return false; }
bool ControlsScript::CanBranchOutOfMoveToBlock(const MoveInfo& move) const { return false; }
void ControlsScript::OnEnterBlock() {}
void ControlsScript::GetHit(Ptr<Hit> hit, int remainingFrames, std::span<const Vec3> location) {}
float ControlsScript::GetHitAnimationSpeed(HitStrengh hitStrength) const { return 0.0f; }
float ControlsScript::GetHitFreezingTime(HitStrengh hitStrength) const { return 0.0f; }
void ControlsScript::HitPause(float animSpeed) {}
void ControlsScript::SetStunState(float stunSeconds) {}
void ControlsScript::ChangeStance(CombatStances targetStance) {}
void ControlsScript::ResetBlendShapes() {}
void ControlsScript::CastNewRound() {}
void ControlsScript::KillCurrentCard(bool stopAFX) {}
bool ControlsScript::TestBlockStances(HitType hitType) const { return false; }
bool ControlsScript::TestParryStances(HitType hitType) const { return false; }
void ControlsScript::GetHitBlocking(Ptr<Hit> hit, int remainingFrames, std::span<const Vec3> location) {}
void ControlsScript::ReturnTimeScale() {}
bool ControlsScript::getPinChance() { return false; }
void ControlsScript::SetPinAbilityVariables(eAbilityCategoryType category) {}
void ControlsScript::ResetPinAbilityVariables(eAbilityCategoryType category) {}
void ControlsScript::PlayAbilityVFXAtTrigger(eAbilityTriggerType trigger, int checkAbilityOnPlayerNum) {}
void ControlsScript::PlayAbilityVFX(const AbilityVFX& effect) {}
void ControlsScript::CheckForAbilityTriggersAtMoveEnd() {}
bool ControlsScript::CurrentMoveContainsActiveChainForPin() const { return false; }
bool ControlsScript::IsInTagTransitionTandemInit1(const MoveInfo& move, const Ptr<Card>& card) const { return false; }
void ControlsScript::ResetMirrorsOnAnimEnd() {}
KRNController* ControlsScript::GetPlayerController(int player) { return nullptr; }
void ControlsScript::CheckForAutoTagAbilityTrigger() {}
void ControlsScript::AutoTag() {}
void ControlsScript::HandleCameraMovement(MoveInfo& move) {}
void ControlsScript::ReleaseCam() {}
void ControlsScript::GameplayQVAData() {}
void ControlsScript::GameplayMovesLog() {}
void ControlsScript::GamePlayQVABlockData() {}
void ControlsScript::GameplayQVADmgData() {}
void ControlsScript::GameplayDamageLogs() {}
void ControlsScript::UpdateEnergyQVA(int index, int count) {}
float ControlsScript::GetCurrentRoundTime() const { return 0.0f; }
