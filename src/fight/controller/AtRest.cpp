// At rest: what abilities add to a fighter.
#include "fight/controller/ControlsScript.h"

bool ControlsScript::getPinChance() { return false; }
void ControlsScript::SetPinAbilityVariables(eAbilityCategoryType category) {}
void ControlsScript::ResetPinAbilityVariables(eAbilityCategoryType category) {}
void ControlsScript::PlayAbilityVFXAtTrigger(eAbilityTriggerType trigger, int checkAbilityOnPlayerNum) {}
void ControlsScript::PlayAbilityVFX(const AbilityVFX& effect) {}
void ControlsScript::AutoTag() {}
