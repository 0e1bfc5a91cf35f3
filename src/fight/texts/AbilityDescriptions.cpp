// What an ability does, in a sentence with its numbers.
#include "engine/data/Texts.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/texts/AbilityRows.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"

using namespace GameTexts;

namespace {

/// "V:Param*Damage"
std::string Number(const AbilityView& view, const std::string& row)
{
    const CharacterDetails& him = view.character;
    bool showValue = view.showValue;
    float value = AbilityNumbers(view).Product(std::string_view(row).substr(2));
    switch (row[0]) {
    case 'S':
        return GetGameplayAbilityValue(value, true);
    case 'T':
    case 'U':
        return GetGameplayAbilityDuration(value, showValue);
    case 'B':
    case 'R':
        return GetGameplayAbilityValueHealth(him.m_DamageClassBonus, value, row[0] == 'B', showValue);
    case 'M':
    case 'G':
        return GetGameplayAbilityValueHealth(him.m_HealthClassBonus, value, row[0] == 'M', showValue);
    case 'C':
        return GetGameplayAbilityChance(value, showValue);
    case 'P':
        return GetGameplayAbilityValuePercent(value, showValue);
    default:
        return GetGameplayAbilityValue(value, showValue);
    }
}

std::string ColoredNumber(const AbilityView& view, const std::string& row)
{
    std::string number = Number(view, row);
    return row[0] == 'U' ? number : GetGameplayAbilityColor(view.ability.m_eAbilityType, number);
}

/// The abilities that it may hide behind.
std::string MaskDesc(const CharacterDetails& character)
{
    std::vector<AbilityMapping> mapped;
    for (const AdvanceAbilityData& design : character.m_AdvanceAbilityData)
        for (const AbilityModifier& modifier : design.m_AdvAbilityModifiers)
            if (!modifier.abilityMappings.empty()) mapped = modifier.abilityMappings;
    mapped.resize(3);
    return Texts::Format("k_ABILITY_MASK_DESC", GetGameplayAbilityName(mapped[0].ability),
                         GetGameplayAbilityName(mapped[1].ability), GetGameplayAbilityName(mapped[2].ability));
}

/// Some kinds have one text for several of their sentences: the second ending then.
std::string Describe(const AbilityView& view, const AbilityTable& rows, eCharacterAbility kind, const char* ending,
                     const char* otherEnding)
{
    if (kind == eCharacterAbility::MASK) return MaskDesc(view.character);
    const AbilityTable::Entry* row = rows.Find(kind);
    if (!row) return {};
    std::string name = row->name.empty() ? GetGameplayAbilityKey(kind) : row->name;
    std::string key = name + (Texts::Has(name + ending) || !Texts::Has(name + otherEnding) ? ending : otherEnding);
    if (!Texts::Has(key)) return key;
    std::vector<std::string> numbers;
    for (const std::string& number : Text::SplitWithoutEmpty(row->value, " "))
        numbers.push_back(ColoredNumber(view, number));
    numbers.resize(2);
    return Texts::Format(key, numbers[0], numbers[1]);
}

}

std::string GameTexts::GetGameplayAbilityDesc(const AbilityView& view, bool triggerAtStart)
{
    eCharacterAbility kind = view.ability.m_eAbility;
    if (triggerAtStart) return Describe(view, AbilityRows::AtStart(), kind, "_DURING_DESC", "_DESC");
    if (view.typeRandom != eCharacterAbility::NONE) kind = view.typeRandom;
    return Describe(view, AbilityRows::Running(), kind, "_DESC", "_PASSIVE_DESC");
}

std::string GameTexts::GetGameplayAbilityPassiveDesc(const AbilityView& view)
{
    AbilityView always = view;
    always.useTalents = false;
    return Describe(always, AbilityRows::Passive(), view.ability.m_eAbility, "_PASSIVE_DESC", "_DESC");
}

std::string GameTexts::GetAbilityEffectiveValue(const AbilityView& view)
{
    const AbilityTable::Entry* row = AbilityRows::Values().Find(view.ability.m_eAbility);
    return Number(view, row ? row->value : "V:OwnParam");
}
std::string GameTexts::GetAbilityEffectiveDurationValue(const AbilityView& view)
{
    const AbilityTable::Entry* row = AbilityRows::Times().Find(view.ability.m_eAbility);
    return Number(view, row ? row->value : "T:LongTime");
}
