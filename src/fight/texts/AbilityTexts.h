// Texts about abilities: their names, when they begin and how likely that is, and their effects. Numbers have the
// colour of the ability's category.
#pragma once

#include "fight/texts/AbilityNumbers.h"

#include <string>

enum class eAbilityCategoryType : int;
enum class eAbilityTriggerType : int;
enum class eCharacterNames : int;
enum class eMyButton : int;

namespace GameTexts {

// --- Names

std::string GetGameplayAbilityName(eCharacterAbility kind);
std::string GetGameplayAbilityKey(eCharacterAbility kind); // Returns the beginning of the keys of the ability's texts.
/// Returns the ability's displayed name, which its record in the tables may replace. A random ability has the name of
/// `typeRandom`, the kind that was drawn for it.
std::string GetGameplayAbilityName(const AbilityBase& ability, eCharacterAbility typeRandom = eCharacterAbility::NONE);
std::string GetSignatureMoveAbilityName(eMyButton move);
std::string GetPowerAbilityName(eCharacterNames name);
/// Returns the ability's name in a fight. Abilities of managers have names of their own, and so have power abilities,
/// whose strength follows a value of the fight.
std::string GetOwnAbilityName(const AbilityBase& ability, eCharacterNames owner);
/// Like GetOwnAbilityName, but two kinds of abilities get an addition. After the name of a manager's ability stands its
/// kind. After that of a random ability stands what it has become, or which of the opponent's abilities it has taken.
std::string GetRunningAbilityName(const AbilityBase& ability);
/// The text in the category's colour; unchanged if the category has none.
std::string GetGameplayAbilityColor(eAbilityCategoryType category, const std::string& text,
                                    eCharacterAbility typeRandom = eCharacterAbility::NONE);

// --- Numbers, or vague words in their place

// Formats a value as a percentage: 0.125 as "12.5%".
std::string GetGameplayAbilityValue(float value, bool showValue);
// Formats a factor as a percentage: 1.2 as "20%".
std::string GetGameplayAbilityValuePercent(float value, bool showValue);
std::string GetGameplayAbilityDuration(float seconds, bool showValue);
std::string GetGameplayAbilityChance(float percent, bool showValue);
std::string GetGameplayAbilityValueHealth(float multiplier, float value, bool isBleed, bool showValue);

// --- Triggers

/// The name of the event that begins the ability; with a move, the name of that move.
std::string GetGameplayAbilityTriggerName(eAbilityTriggerType trigger, bool onOpponent, eMyButton move);
/// Says how likely the ability is, and what sets it off. `withName` is false below a title that is the ability's name.
std::string GetGameplayAbilityTriggerDesc(const AbilityView& view, bool withName = true);
std::string GetSignatureMoveAbilityTriggerDesc(const AbilityView& view, eMyButton move, bool triggerDuring);
std::string GetGameplayPowerAbilityTriggerDesc(const AbilityView& view);
/// Describes which value of the fight makes a power ability stronger, such as a fighter's health.
std::string GetPowerAbilityTrigger(const AbilityBase& ability);

// --- Effects

/// Describes the ability's effect, whatever its trigger is.
std::string GetAbilityDesc(const AbilityView& view);
/// Describes the effect of an active ability. `triggerAtStart` is true for abilities that last as long as their move,
/// or for the whole match.
std::string GetGameplayAbilityDesc(const AbilityView& view, bool triggerAtStart);
/// The effect of passive abilities.
std::string GetGameplayAbilityPassiveDesc(const AbilityView& view);
/// These return only a number from the ability's description: how strong the ability is, and how long it lasts.
std::string GetAbilityEffectiveValue(const AbilityView& view);
std::string GetAbilityEffectiveDurationValue(const AbilityView& view);

}
