// What a character's abilities do in a fight: when they begin, what they are asked, and when they end. A player's
// number says whose they are.
#pragma once

#include "roster/CharacterDetails.h"

class ControlsScript;

namespace CharacterAbilities {

using Abilities = CharacterDetails::Abilities;

/// Characters get their abilities from here on.
void Install();

/// A copy of him as he stands in his team: with his wounds, and what node and episode have given him. Nothing that
/// happens to it in the fight lasts.
std::shared_ptr<CharacterDetails> ForFight(const CharacterDetails& character);
// On one of his abilities: an enhancement of a fight, and what his team gives to all that don't wait for a sequence.
void Enhance(AbilityBase& ability, const EnhancementData& enhancement);
void AdjustForTeam(AbilityBase& ability, const CharacterDetails& character);
/// One enhancement of a fight, on his factors and his abilities.
void EnhanceAbilities_Revamp(CharacterDetails& character, const EnhancementData& enhancement);
/// What his team gives to his abilities.
void AdjustAbilitiesForSynergy_Revamp(CharacterDetails& character);
/// Stops all of them and fits them to him again.
void RefreshCharAbilities_Revamp(CharacterDetails& character);

// --- The signature that he took over

void SetStealSignatureAbility(CharacterDetails& character, const SignatureMoveAbility& signature);
SignatureMoveAbility GetSignatureAbilityByButton(const CharacterDetails& character, eMyButton button);
void removeStolenAbility(CharacterDetails& character);

// --- When they begin

/// Lets those begin that wait for it; also for what the opponent has done. A duration of -1 leaves theirs.
void CheckForAbilityTriggers(CharacterDetails& character, int playerNum, eAbilityTriggerType trigger,
                             bool oppSuccess = false, float duration = -1.0f, bool atReverseWindow = false,
                             eCharacterAbility stackType = eCharacterAbility::NONE, int stacks = 0);
void CheckSignatureMoveAbilityTrigger(CharacterDetails& character, int playerNum, eMyButton move, bool atStart,
                                      bool atReverseWindow, float duration);
// What some abilities grow with: the difficulty, and the number of the fight.
void CheckForPowerEpisodeIndex(CharacterDetails& character, eGameMode mode, int index);
void CheckForPowerFightIndex(CharacterDetails& character, eGameMode mode, int index);
/// Whether something of his keeps an ability of that kind off him.
bool didAbilityResist_Revamp(CharacterDetails& character, eAbilityCategoryType oppAbilityType, int playerNum);
/// Once a fixed step.
void AbilitiesUpdate_Revamp(CharacterDetails& character, int playerNum);
/// Of the player's fighter. False where there are fewer; then none is gone.
bool ConsumeAbilityStacks(eCharacterAbility ability, int stacks, int playerNum);

// --- What they are asked

// The stun and the taunt of every fighter are found by their kinds, too.
Abilities GetAbilitiesByKey_Revamp(const CharacterDetails& character, eCharacterAbility key);
Abilities GetActiveAbilitiesByKey_Revamp(const CharacterDetails& character, eCharacterAbility key);
Abilities GetAbilitiesByKeyList(const CharacterDetails& character, std::span<const eCharacterAbility> keys);
bool GetAbilityActive(const CharacterDetails& character, eCharacterAbility key);
/// Whether his definition has it.
bool HasAbility(const CharacterDetails& character, eCharacterAbility kind);
/// The abilities of the category that run. Fills a list that the caller keeps, so that nothing is allocated.
void GetAbilitiesByCategory_Revamp(const CharacterDetails& character, eAbilityCategoryType category, Abilities& results,
                                   bool skipPaused);
/// HasRunning of RunningAbilities.h, but for what keeps a fighter from reversals in training.
bool HasRunningAbility(const CharacterDetails& character, eAbilityCategoryType category);
/// The first one, though it may rest.
Ptr<AbilityBase> GetRunningAbilityByCategory(const CharacterDetails& character, eAbilityCategoryType category);
/// Training shows how to reverse: nothing keeps a fighter from it there.
bool IsReversalBlockDisabledInTraining(eAbilityCategoryType category);
Abilities GetAllAbilities(const CharacterDetails& character);
Abilities GetDynamicAbilities_Revamp(const CharacterDetails& character);
Abilities GetManagerAbilities_Revamp(const CharacterDetails& character);
Abilities GetSharedAbilities_Revamp(const CharacterDetails& character);
Abilities GetSigMoveAbilites_Revamp(const CharacterDetails& character);
Ptr<AbilityBase> GetDefaultPowerAbility_Revamp(const CharacterDetails& character);
Ptr<AbilityBase> GetDefaultPassiveAbility_Revamp(const CharacterDetails& character);
// How many run, one of them left out.
int getNumActiveAbilities(const CharacterDetails& character, const AbilityBase* without);
int getNumActiveBuffAbilities(const CharacterDetails& character, const AbilityBase* without);
int getNumActiveDeBuffAbilities(const CharacterDetails& character, const AbilityBase* without);
// What his abilities do to his deck and to the opponent's, and which move they wait for.
eAbilityCategoryType getDeckAbility(const CharacterDetails& character);
eAbilityCategoryType getDeckAbilityOpp(const CharacterDetails& character);
eMoveType getMoveTriggerPref(const CharacterDetails& character);
eMoveType getMoveTriggerPrefOpp(const CharacterDetails& character);
bool getHasTimeIntervalAbility(const CharacterDetails& character);

// --- When they end

/// The fighter leaves the ring; his buffs are kept in mind for his partner.
void CancelAllAbilitiesOnTagOut(CharacterDetails& character);
void CancelAllAbilities(CharacterDetails& character);
/// The fighter's opponent leaves the ring, and what harms that one ends.
void CancelDebuffAbilitiesOnTagOut(CharacterDetails& character);
// These tell the player's side.
void CancelSpecificAbility(CharacterDetails& character, int playerNum, eAbilityCategoryType category);
void CancelSpecificAnyAbility(CharacterDetails& character, int playerNum, eAbilityCategoryType category);
void CancelPassiveAbility(CharacterDetails& character, int playerNum, eAbilityCategoryType category);

// --- Some of them

/// Whether the opponent is stunned now that his health is gone.
bool attemptTriggerStunAbility(CharacterDetails& character, int playerNum);
void TriggerTauntEnergyGainAbility(CharacterDetails& character, int playerNum);
void ResetPityValueForAbilities(CharacterDetails& character);
/// A talent of that seat's player takes a part of his critical damage for some seconds; parts add up.
void StartCritDamageTalentReduction(CharacterDetails& character, ControlsScript& fighter, float seconds, int seat);
void EndCritDamageTalentReduction(CharacterDetails& character, int seat, float taken);
/// Gives back all of it.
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
