// Describes an ability in a sentence with its numbers.
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/texts/AbilityRows.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eCharStatTypeID.h"
#include "roster/stats/InFight.h"

#include <cmath>

using namespace GameTexts;

namespace {

/// Formats a number by the letters that are explained in AbilityRows.h.
std::string Number(const AbilityView& view, char how)
{
    const CharacterDetails& character = view.character;
    const AbilityNumbers numbers(view);
    const float strength = numbers.Strength();
    const bool showValue = view.showValue;
    // Readable is given percentages, so a part is multiplied by 100 before and divided afterwards:
    // 0.25 goes in as 25.
    const auto readable = [](float part) { return AbilityNumbers::Readable(100.0f * part) / 100.0f; };
    switch (how) {
    case 'S':
        // Shows the number even if the view asks for none, unlike the other cases.
        return GetGameplayAbilityValue(readable(strength), true);
    case 'L':
        // Gives what is missing to the whole: a strength of 0.8 is shown as 0.2.
        return GetGameplayAbilityValue(readable(1.0f - strength), showValue);
    // Comes from the game's variables and doesn't depend on the ability's strength.
    case 'N':
        return GetGameplayAbilityValue(GameVariables::Instance().AbilityVariables.ABILITY_PIN_EARLY_THRESHOLD,
                                       showValue);
    // Both give the same duration; they differ in ColoredNumber, which leaves 'U' without colour.
    case 'T':
    case 'U':
        return GetGameplayAbilityDuration(numbers.Seconds(), showValue);
    case 'B':
    case 'R':
        return GetGameplayAbilityValueHealth(character.m_DamageClassBonus, strength, how == 'B', showValue);
    case 'M':
        // Rounds up to a whole number of points: a bonus of 1005 with a strength of 0.1 gives
        // 100.5 and is shown as 101. If values are hidden, zeros are passed, since they don't
        // matter then.
        return showValue ? Texts::Fill("{0:n0}", std::ceil(character.m_HealthClassBonus * strength))
                         : GetGameplayAbilityValueHealth(0.0f, 0.0f, false, showValue);
    case 'C':
        return GetGameplayAbilityChance(strength, showValue);
    // Shows what the strength adds to this character's critical damage, not the strength itself.
    case 'K':
        return GetGameplayAbilityValue(readable(InFight::GainOf(character, eCharStatTypeID::CriticalDamage, strength)),
                                       showValue);
    // The strength is a factor here, and the part above 1 is shown: 1.25 becomes 0.25.
    case 'P':
        return GetGameplayAbilityValue(readable(strength - 1.0f), showValue);
    // Also serves 'V', which GetAbilityEffectiveValue passes for abilities without a row.
    default:
        return GetGameplayAbilityValue(readable(strength), showValue);
    }
}

std::string ColoredNumber(const AbilityView& view, char how)
{
    std::string number = Number(view, how);
    return how == 'U' ? number : GetGameplayAbilityColor(view.ability.m_eAbilityType, number);
}

/// Names the abilities that one of the character's abilities may hide behind it, as behind a mask.
std::string MaskDesc(const CharacterDetails& character)
{
    // A later list that isn't empty replaces an earlier one, so the last one found counts.
    std::vector<AbilityMapping> mapped;
    for (const AdvanceAbilityData& design : character.m_AdvanceAbilityData)
        for (const AbilityModifier& modifier : design.m_AdvAbilityModifiers)
            if (!modifier.abilityMappings.empty()) mapped = modifier.abilityMappings;
    // The text names three abilities. A shorter list is filled up with default entries, so the
    // three accesses below stay within it, and a longer one is cut.
    mapped.resize(3);
    return Texts::Format("k_ABILITY_MASK_DESC", GetGameplayAbilityName(mapped[0].ability),
                         GetGameplayAbilityName(mapped[1].ability), GetGameplayAbilityName(mapped[2].ability));
}

/// Describes an ability by the text whose key ends with `ending`. If there is none, uses the one with `otherEnding`,
/// since some kinds of abilities have only one text for several cases.
std::string Describe(const AbilityView& view, const AbilityTable& rows, eCharacterAbility kind, const char* ending,
                     const char* otherEnding)
{
    if (kind == eCharacterAbility::MASK) return MaskDesc(view.character);
    const AbilityTable::Entry* row = rows.Find(kind);
    // An ability without a row in this table has no description, and the result is empty.
    if (!row) return {};
    std::string name = row->name.empty() ? GetGameplayAbilityKey(kind) : row->name;
    // The other ending is chosen only if its text exists and the preferred one doesn't. If
    // "_PASSIVE_DESC" is missing but "_DESC" is there, "_DESC" is used; if both are missing, the
    // key keeps the preferred ending.
    std::string key = name + (Texts::Has(name + ending) || !Texts::Has(name + otherEnding) ? ending : otherEnding);
    // Without a text, the key itself is returned, so the gap can be seen and traced.
    if (!Texts::Has(key)) return key;
    std::vector<std::string> numbers;
    // The row lists its letters separated by spaces, and "S T" gives a strength and a duration.
    // Empty pieces are left out, so there is a first letter to read.
    for (const std::string& how : Text::SplitWithoutEmpty(row->value, " "))
        numbers.push_back(ColoredNumber(view, how.front()));
    // The text is given two numbers in any case: missing ones become empty strings, and further
    // ones are dropped.
    numbers.resize(2);
    return Texts::Format(key, numbers[0], numbers[1]);
}

}

std::string GameTexts::GetAbilityDesc(const AbilityView& view)
{
    using enum eAbilityTriggerType;
    const eAbilityTriggerType trigger = view.ability.m_eTriggerType;
    // Comes before the tests of the trigger: for a signature's ability, its own flag decides
    // between the two texts.
    if (view.ability.m_IsSigMoveAbility) return GetGameplayAbilityDesc(view, view.ability.m_TriggerSigMoveStart);
    // This and the test below compare ranges, so they depend on the order of the enum's values. A
    // trigger inserted between the limits would join the group.
    if (trigger == PASSIVE || (trigger >= START_1STAR && trigger <= START_SHOWMAN))
        return GetGameplayAbilityPassiveDesc(view);
    const bool isAtStart =
        (trigger >= INIT_ALL && trigger <= INIT_SIGNATURE) || trigger == INIT_SUPER || trigger == INIT_SUBMISSION;
    return GetGameplayAbilityDesc(view, isAtStart);
}

std::string GameTexts::GetGameplayAbilityDesc(const AbilityView& view, bool triggerAtStart)
{
    eCharacterAbility kind = view.ability.m_eAbility;
    // Returns before the random kind is considered, so that replaces the ability's own kind only
    // in the running text.
    if (triggerAtStart) return Describe(view, AbilityRows::AtStart(), kind, "_DURING_DESC", "_DESC");
    if (view.typeRandom != eCharacterAbility::NONE) kind = view.typeRandom;
    return Describe(view, AbilityRows::Running(), kind, "_DESC", "_PASSIVE_DESC");
}

std::string GameTexts::GetGameplayAbilityPassiveDesc(const AbilityView& view)
{
    // Talents are switched off in a copy, so the numbers are those without talents and the
    // caller's view stays as it was.
    AbilityView always = view;
    always.useTalents = false;
    return Describe(always, AbilityRows::Passive(), view.ability.m_eAbility, "_PASSIVE_DESC", "_DESC");
}

std::string GameTexts::GetAbilityEffectiveValue(const AbilityView& view)
{
    const AbilityTable::Entry* row = AbilityRows::Values().Find(view.ability.m_eAbility);
    // Takes just the first letter of the row and adds no colour, as the result is a bare value and
    // not part of a sentence.
    return Number(view, row ? row->value.front() : 'V');
}
std::string GameTexts::GetAbilityEffectiveDurationValue(const AbilityView& view) { return Number(view, 'T'); }
