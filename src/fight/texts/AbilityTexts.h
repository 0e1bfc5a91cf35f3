// What the player reads about abilities: their names, when they begin and how likely that is, and what they do. Texts
// with numbers in the colour of the ability's category.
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
std::string GetGameplayAbilityKey(eCharacterAbility kind); // with which the keys of its texts begin
/// As whom it is shown: its design may call it otherwise, and a drawn one stands for its kind.
std::string GetGameplayAbilityName(const AbilityBase& ability, eCharacterAbility typeRandom = eCharacterAbility::NONE);
std::string GetSignatureMoveAbilityName(eMyButton move);
std::string GetPowerAbilityName(eCharacterNames name);
/// Of one that fights: managers and fighters call theirs as they like.
std::string GetOwnAbilityName(const AbilityBase& ability, eCharacterNames owner);
/// The same; a manager's also says what it does, and a drawn one what it has become, or which of the opponent's it is
/// about.
std::string GetRunningAbilityName(const AbilityBase& ability);
/// The text in the category's colour; as it is where that has none.
std::string GetGameplayAbilityColor(eAbilityCategoryType category, const std::string& text,
                                    eCharacterAbility typeRandom = eCharacterAbility::NONE);

// --- Numbers, or vague words in their place

std::string GetGameplayAbilityValue(float value, bool showValue);        // 0.125: "12.5%"
std::string GetGameplayAbilityValuePercent(float value, bool showValue); // 1.2: "20%"
std::string GetGameplayAbilityDuration(float seconds, bool showValue);
std::string GetGameplayAbilityChance(float percent, bool showValue);
std::string GetGameplayAbilityValueHealth(float multiplier, float value, bool isBleed, bool showValue);

// --- When it begins

/// With a move's name, it is that move that counts.
std::string GetGameplayAbilityTriggerName(eAbilityTriggerType trigger, bool onOpponent, eMyButton move);
std::string GetGameplayAbilityTriggerDesc(const AbilityView& view);
std::string GetSignatureMoveAbilityTriggerDesc(const AbilityView& view, eMyButton move, bool triggerDuring);
std::string GetGameplayPowerAbilityTriggerDesc(const AbilityView& view);
/// What a power ability grows with.
std::string GetPowerAbilityTrigger(const AbilityBase& ability);

// --- What it does

/// Whatever makes it begin.
std::string GetAbilityDesc(const AbilityView& view);
/// At start: what it does while its move runs, or for the whole match.
std::string GetGameplayAbilityDesc(const AbilityView& view, bool triggerAtStart);
/// Of those that are always in force.
std::string GetGameplayAbilityPassiveDesc(const AbilityView& view);
/// Only the numbers.
std::string GetAbilityEffectiveValue(const AbilityView& view);
std::string GetAbilityEffectiveDurationValue(const AbilityView& view);

}
