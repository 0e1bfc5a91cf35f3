// At rest: what a fighter can't do yet.
#include "engine/base/Fields.h"
#include "fight/cards/Card.h"
#include "fight/combat/CustomEventParam.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"

bool ControlsScript::getPinChance() { return false; }
void ControlsScript::SetPinAbilityVariables(eAbilityCategoryType category) {}
void ControlsScript::ResetPinAbilityVariables(eAbilityCategoryType category) {}
void ControlsScript::PlayAbilityVFXAtTrigger(eAbilityTriggerType trigger, int checkAbilityOnPlayerNum) {}
void ControlsScript::PlayAbilityVFX(const AbilityVFX& effect) {}
void ControlsScript::CheckForAbilityTriggersAtMoveEnd() {}
void ControlsScript::CheckForAutoTagAbilityTrigger() {}
void ControlsScript::AutoTag() {}
void ControlsScript::GameplayQVAData() {}
void ControlsScript::GameplayMovesLog() {}
void ControlsScript::GamePlayQVABlockData() {}
void ControlsScript::GameplayQVADmgData() {}
void ControlsScript::GameplayDamageLogs() {}
void ControlsScript::UpdateEnergyQVA(int index, int count) {}
float ControlsScript::GetCurrentRoundTime() const { return 0.0f; }
