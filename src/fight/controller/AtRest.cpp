// At rest: what abilities add to a fighter.
#include "fight/controller/ControlsScript.h"

void ControlsScript::PlayAbilityVFXAtTrigger(eAbilityTriggerType trigger, int checkAbilityOnPlayerNum) {}
void ControlsScript::PlayAbilityVFX(const AbilityVFX& effect) {}
