/*
 * Gives these AbilityBase methods empty bodies, so calling them changes nothing, and
 * RemoveAbilityStacks reports false for any number.
 */
#include "fight/abilities/AbilityBase.h"

// At rest: abilities don't begin yet.
void AbilityBase::CheckForAbilityTrigger(int) {}
void AbilityBase::DoFixedUpdate() {}
void AbilityBase::StartAbilityForced(int) {}
void AbilityBase::AbilityEffectOnStart(bool) {}
void AbilityBase::StopAbility(bool) {}
void AbilityBase::ResetAbility() {}
bool AbilityBase::RemoveAbilityStacks(int) { return false; }
