// What a character's abilities do in a fight: when they begin, which questions the fight asks of them, and when they
// end. `playerNum` is the player whose fighter has them.
#pragma once

#include "roster/CharacterDetails.h"

class ControlsScript;

namespace CharacterAbilities {

using Abilities = CharacterDetails::Abilities;

/// Lets characters get their abilities from the functions in this folder. Called when the game starts.
void Install();

/// A copy of the character as it stands in its team, with its wounds and the changes by node and episode. Changes to
/// the copy during the fight don't last.
std::shared_ptr<CharacterDetails> ForFight(const CharacterDetails& character);
// Changes one ability of a character: by an enhancement of the fight, and by the team's synergy, which affects all
// abilities that don't wait for a sequence.
void Enhance(AbilityBase& ability, const EnhancementData& enhancement);
void AdjustForTeam(AbilityBase& ability, const CharacterDetails& character);
/// Applies one enhancement of the fight to the character's factors and abilities.
void EnhanceAbilities_Revamp(CharacterDetails& character, const EnhancementData& enhancement);
/// Applies the team's synergy to the character's abilities.
void AdjustAbilitiesForSynergy_Revamp(CharacterDetails& character);
/// Sets up all of the character's abilities anew; those stolen from others are removed.
void RefreshCharAbilities_Revamp(CharacterDetails& character);

// --- The signature that the character has taken over

void SetStealSignatureAbility(CharacterDetails& character, const SignatureMoveAbility& signature);
SignatureMoveAbility GetSignatureAbilityByButton(const CharacterDetails& character, eMyButton button);
void removeStolenAbility(CharacterDetails& character);

// --- Beginning

/// Begins the character's abilities that wait for this trigger. With `oppSuccess`, the opponent has done the action. A
/// duration of -1 keeps each ability's own.
void CheckForAbilityTriggers(CharacterDetails& character, int playerNum, eAbilityTriggerType trigger,
                             bool oppSuccess = false, float duration = -1.0f, bool atReverseWindow = false,
                             eCharacterAbility stackType = eCharacterAbility::NONE, int stacks = 0);
void CheckSignatureMoveAbilityTrigger(CharacterDetails& character, int playerNum, eMyButton move, bool atStart,
                                      bool atReverseWindow, float duration);
// Updates abilities that grow with the difficulty or with the number of the fight.
void CheckForPowerEpisodeIndex(CharacterDetails& character, eGameMode mode, int index);
void CheckForPowerFightIndex(CharacterDetails& character, eGameMode mode, int index);
/// Whether one of the character's abilities resists an ability of that kind.
bool didAbilityResist_Revamp(CharacterDetails& character, eAbilityCategoryType oppAbilityType, int playerNum);
/// Updates the character's abilities. Called in each fixed step.
void AbilitiesUpdate_Revamp(CharacterDetails& character, int playerNum);
/// Uses up stacks of the player's fighter. If there are fewer, none is removed and the result is false.
bool ConsumeAbilityStacks(eCharacterAbility ability, int stacks, int playerNum);

// --- Questions

// The character's abilities of a kind, without those of signature moves. The kind may also be the stun or the taunt
// that every fighter has.
Abilities GetAbilitiesByKey_Revamp(const CharacterDetails& character, eCharacterAbility key);
Abilities GetActiveAbilitiesByKey_Revamp(const CharacterDetails& character, eCharacterAbility key);
Abilities GetAbilitiesByKeyList(const CharacterDetails& character, std::span<const eCharacterAbility> keys);
bool GetAbilityActive(const CharacterDetails& character, eCharacterAbility key);
/// Whether the character's definition has the ability.
bool HasAbility(const CharacterDetails& character, eCharacterAbility kind);
/// The running abilities of the category. Fills a list that the caller keeps, so that nothing is allocated.
void GetAbilitiesByCategory_Revamp(const CharacterDetails& character, eAbilityCategoryType category, Abilities& results,
                                   bool skipPaused);
/// Whether an ability of the category has an effect now. In training, always false for abilities that prevent
/// reversals.
bool HasRunningAbility(const CharacterDetails& character, eAbilityCategoryType category);
/// The first running ability of the category, even if it is paused at the moment.
Ptr<AbilityBase> GetRunningAbilityByCategory(const CharacterDetails& character, eAbilityCategoryType category);
/// Whether abilities of this category have no effect in training, which teaches reversals: abilities can't prevent them
/// there.
bool IsReversalBlockDisabledInTraining(eAbilityCategoryType category);
Abilities GetAllAbilities(const CharacterDetails& character);
Abilities GetDynamicAbilities_Revamp(const CharacterDetails& character);
Abilities GetManagerAbilities_Revamp(const CharacterDetails& character);
Abilities GetSharedAbilities_Revamp(const CharacterDetails& character);
Abilities GetSigMoveAbilites_Revamp(const CharacterDetails& character);
Ptr<AbilityBase> GetDefaultPowerAbility_Revamp(const CharacterDetails& character);
Ptr<AbilityBase> GetDefaultPassiveAbility_Revamp(const CharacterDetails& character);
// How many of the character's abilities run, without counting the ability `without`.
int getNumActiveAbilities(const CharacterDetails& character, const AbilityBase* without);
int getNumActiveBuffAbilities(const CharacterDetails& character, const AbilityBase* without);
int getNumActiveDeBuffAbilities(const CharacterDetails& character, const AbilityBase* without);
// getDeckAbility returns the category of the ability that changes the character's own deck, and getDeckAbilityOpp that
// of the ability that changes the opponent's deck. The other two return the moves that start the character's abilities.
eAbilityCategoryType getDeckAbility(const CharacterDetails& character);
eAbilityCategoryType getDeckAbilityOpp(const CharacterDetails& character);
eMoveType getMoveTriggerPref(const CharacterDetails& character);
eMoveType getMoveTriggerPrefOpp(const CharacterDetails& character);
bool getHasTimeIntervalAbility(const CharacterDetails& character);

// --- Ending

/// Ends the character's abilities when the fighter leaves the ring. The buffs are remembered for the partner.
void CancelAllAbilitiesOnTagOut(CharacterDetails& character);
void CancelAllAbilities(CharacterDetails& character);
/// Ends the character's abilities that harm the opponent, who is leaving the ring.
void CancelDebuffAbilitiesOnTagOut(CharacterDetails& character);
// This function and those below end abilities, and show a notice about it on the player's side.
void CancelSpecificAbility(CharacterDetails& character, int playerNum, eAbilityCategoryType category);
void CancelSpecificAnyAbility(CharacterDetails& character, int playerNum, eAbilityCategoryType category);
void CancelPassiveAbility(CharacterDetails& character, int playerNum, eAbilityCategoryType category);

// --- Particular abilities

/// Tries to stun the opponent, whose health is gone; false if the opponent resists.
bool attemptTriggerStunAbility(CharacterDetails& character, int playerNum);
void TriggerTauntEnergyGainAbility(CharacterDetails& character, int playerNum);
void ResetPityValueForAbilities(CharacterDetails& character);
/// Reduces the character's critical damage for some seconds, because of a talent of player 1 or 2 (`seat`). Several
/// reductions add up.
void StartCritDamageTalentReduction(CharacterDetails& character, ControlsScript& fighter, float seconds, int seat);
void EndCritDamageTalentReduction(CharacterDetails& character, int seat, float taken);
/// Ends all reductions of the character's critical damage by the talent of the player at `seat`.
void StopCritDamageTalentReduction(CharacterDetails& character, int seat);

// --- What they remember of the moves and hits of both fighters: the player is the one who made them

bool CheckLastMoveWasAerial(int playerNum);
void UpdateHighLowStatus(int playerNum);
void ResetHighLowStatus(int playerNum);
void UpdateComboMoveBonusStatus(eMoveType move, int playerNum);
void updateNextMoveCount(int playerNum);
void updateActiveModifierMoveCount(eMoveType move, int playerNum);
void updateActiveModifierMoveHitCount(eMoveType move, int playerNum);

}
