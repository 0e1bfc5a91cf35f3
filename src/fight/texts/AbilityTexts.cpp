/*
 * Turns abilities into the strings that players read. Most functions build a text key from an
 * enum's name, look it up and fill in numbers and coloured names, so renaming an enum value also
 * changes the keys that are looked up. Names come in layers: the key, the kind's name, the name
 * that the ability's design may replace, and the name in a running fight. Trigger descriptions
 * join a chance, a name and a trigger name; apart from those of power abilities, they take the
 * chance from AbilityNumbers and so include enhancements.
 */
#include "fight/texts/AbilityTexts.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/cards/CardCollection.h"
#include "fight/texts/AbilityTable.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eSynergyMultiplierType.h"

#include <algorithm>
#include <cmath>

using enum eAbilityTriggerType;

// --- Names

std::string GameTexts::GetGameplayAbilityKey(eCharacterAbility kind)
{
    // Holds the kinds whose key can't be derived from their enum name. The first column is the
    // complete key, and several kinds may share it, as the three START_ENERGY kinds do. The table
    // is built once, on the first call.
    static const AbilityTable names{
        {"k_ABILITY_DAMAGE", "DAMAGE_P"},
        {"k_ABILITY_ENERGY_STEAL", "ENERGY_STEAL_P"},
        {"k_ABILITY_REDUCE_DAMAGE", "REDUCE_DAMAGE_P"},
        {"k_ABILITY_HEALTH_REGEN", "HEALTH_REGEN_L"},
        {"k_ABILITY_HEALTH_REGEN_SIG", "HEALTH_REGEN_SIGNATURE"},
        {"k_ABILITY_STUN_HEALTH_ZERO", "STUN_LOW_HEALTH"},
        {"k_ABILITY_AUTO_REVERSE", "AUTO_REVERSE_ALL"},
        {"k_ABILITY_START_ENERGY", "START_ENERGY_1 START_ENERGY_2 START_ENERGY_3"},
        {"k_NO_ENERGY_GAIN_MANAGER", "NO_ENERGY_GAIN_MANAGER"},
        {"k_REDUCE_TAUNT_ENERGY_GAIN_MANAGER", "REDUCE_TAUNT_ENERGY_GAIN_MANAGER"},
        {"k_ABILITY_REDUCE_CRITICAL_RATE", "REDUCE_CRITICAL_RATE_MANAGER"},
        {"k_ABILITY_DAMAGE_DOUBLE_TAP", "DAMAGE_DOUBLE_LIGHT"},
        {"k_ABILITY_DAMAGE_DOUBLE_SWIPE", "DAMAGE_DOUBLE_HEAVY"},
        {"k_ABILITY_ENERGY_BLEED", "ENERGY_BLEED_ALL"},
    };
    if (const AbilityTable::Entry* other = names.Find(kind)) return other->value;
    std::string name = EnumText(kind);
    // Keys of DECK_ kinds begin with a capital K, except that of DECK_NO_INCREASE_COST. Keys are
    // matched by their letters, so the prefix has to follow this split.
    return (name.starts_with("DECK_") && kind != eCharacterAbility::DECK_NO_INCREASE_COST ? "K_ABILITY_"
                                                                                          : "k_ABILITY_") +
           name;
}

/// The text, or its key if the text is missing.
static std::string TextOrKey(const std::string& key) { return Texts::Has(key) ? Texts::Get(key) : key; }

std::string GameTexts::GetGameplayAbilityName(eCharacterAbility kind) { return TextOrKey(GetGameplayAbilityKey(kind)); }

std::string GameTexts::GetGameplayAbilityName(const AbilityBase& ability, eCharacterAbility typeRandom)
{
    // The cast gives null for abilities that aren't an AdvanceAbility, and these use the name of
    // their kind. The design's own name counts only if the override flag is set and the icon's
    // name doesn't contain "NA".
    const auto* designed = dynamic_cast<const AdvanceAbility*>(&ability);
    if (designed && designed->Design().m_OverrideIcon && !Text::Contains(designed->Design().m_OverrideIconName, "NA"))
        return TextOrKey(designed->Design().m_OverrideAbilityName);
    // A drawn kind goes before the ability's own kind, but a replaced name from the design goes
    // before both.
    return GetGameplayAbilityName(typeRandom == eCharacterAbility::NONE ? ability.m_eAbility : typeRandom);
}

std::string GameTexts::GetSignatureMoveAbilityName(eMyButton move)
{
    const Card* card = CardCollection::Get().GetCardBy(move);
    // A move without a card gives an empty name.
    return card ? Text::ToUpper(Texts::Get(card->m_name)) : "";
}

std::string GameTexts::GetPowerAbilityName(eCharacterNames name)
{
    return Texts::Get("k_ABILITY_POWER_" + EnumText(name));
}

std::string GameTexts::GetOwnAbilityName(const AbilityBase& ability, eCharacterNames owner)
{
    // The manager check comes first, so a manager's ability keeps its own name even if it is
    // marked as a power ability too.
    if (ability.m_isManagerAbility) return ability.AbilityName;
    return ability.isPowerAbility ? GetPowerAbilityName(owner) : GetGameplayAbilityName(ability);
}

/// Whether the player may know which ability this one hides: an opponent's is revealed only once it runs.
static bool IsKnown(const AbilityBase& mask)
{
    // The loop doesn't stop at the first match: if several abilities are masked, the last one
    // counts. If none is, the result is false, even for player 1.
    const AbilityBase* hidden = nullptr;
    for (const Ptr<AbilityBase>& ability : mask.a_charRef->m_MyCharAbilities)
        if (ability->m_IsAbilityMasked) hidden = ability.Get();
    return hidden && (hidden->IsActive() || mask.m_PlayerNum == 1);
}

std::string GameTexts::GetRunningAbilityName(const AbilityBase& ability)
{
    using enum eCharacterAbility;
    // This reads the character through a_charRef, so the ability must already belong to one.
    const std::string name = GetOwnAbilityName(ability, ability.a_charRef->m_eNames);
    const eCharacterAbility kind = ability.m_eAbility;
    if (ability.m_isManagerAbility) return name + ": " + GetGameplayAbilityName(ability);
    // Until a kind has been drawn there is nothing to add to the name.
    if (ability.randomType == NONE) return name;
    const bool isMask = kind == MASK, isCopy = kind == RANDOM_oBUFF_STEAL || kind == RANDOM_COPY;
    // Abilities that steal or copy keep their target in randomAbilityStealRef, while MASK and
    // RANDOM_NO_oBUFF keep it in randomAbilityRef. For other random kinds the pointer stays null,
    // and the last return names the drawn kind instead.
    const AbilityBase* meant = isCopy                              ? ability.randomAbilityStealRef.Get()
                               : isMask || kind == RANDOM_NO_oBUFF ? ability.randomAbilityRef.Get()
                                                                   : nullptr;
    // Leaves out the addition, so that the text doesn't give away what the mask hides.
    if (isMask && meant && !IsKnown(ability)) return name;
    // The addition has the colour of the drawn category, not that of the random ability itself.
    if (meant) return name + ": " + GetGameplayAbilityColor(ability.randomCategoryType, GetGameplayAbilityName(*meant));
    // Here the order is reversed: the drawn kind comes first, and the random ability's own kind
    // follows in capitals and in its category's colour.
    return GetGameplayAbilityName(ability, ability.randomType) + ": " +
           GetGameplayAbilityColor(ability.m_eAbilityType, Text::ToUpper(GetGameplayAbilityName(kind)));
}

std::string GameTexts::GetGameplayAbilityColor(eAbilityCategoryType category, const std::string& text,
                                               eCharacterAbility typeRandom)
{
    // A drawn kind brings its own category, which replaces the one passed in.
    if (typeRandom != eCharacterAbility::NONE) category = AbilityCollection::Current().GetCategoryType(typeRandom);
    const AbilityCategoryParams* record = AbilityCategoryDetails::Current().Find(category);
    return record ? Text::Format(AbilityCategoryDetails::GetColorString(record->abilityColor), text) : text;
}

// --- Numbers

static std::string LowerCaseText(const char* key) { return Text::ToLower(Texts::Get(key)); }

std::string GameTexts::GetGameplayAbilityValue(float value, bool showValue)
{
    return showValue ? Texts::Fill("{0:0.#}%", value * 100.0f) : LowerCaseText("k_SPECIFIC_TEXT") + " %";
}
std::string GameTexts::GetGameplayAbilityValuePercent(float value, bool showValue)
{
    // A factor below one gives a negative percentage: 0.8 becomes "-20%".
    return GetGameplayAbilityValue(value - 1.0f, showValue);
}
std::string GameTexts::GetGameplayAbilityDuration(float seconds, bool showValue)
{
    return showValue ? Texts::Fill("{0:0.#}", seconds) : LowerCaseText("k_FEW_TEXT");
}
std::string GameTexts::GetGameplayAbilityChance(float percent, bool showValue)
{
    // The value is already in percent and isn't multiplied by 100, unlike in
    // GetGameplayAbilityValue: 45 gives "45%".
    return showValue ? Texts::Fill("{0:0.#}%", percent) : Texts::Get("k_SPECIFIC_TEXT");
}
std::string GameTexts::GetGameplayAbilityValueHealth(float multiplier, float value, bool isBleed, bool showValue)
{
    if (!showValue) return LowerCaseText("k_SPECIFIC_VALUE_TEXT");
    const CARD_DAMAGE_DATA& balancing = GameVariables::Instance().CardDamageVariables;
    // Bleeding and recovery have separate balancing factors, so the same strength can give
    // different points for each.
    float scale = isBleed ? balancing.DAMAGE_ABILITY_BLEED : balancing.DAMAGE_ABILITY_REGEN;
    // Rounding up keeps a small positive effect from being shown as 0: 0.2 points become 1, and
    // 1234.1 become 1235.
    return Texts::Fill("{0:n0}", std::ceil(scale * multiplier * value));
}

// --- Triggers

static bool IsStartOfKind(eAbilityTriggerType trigger) { return trigger >= START_1STAR && trigger <= START_SHOWMAN; }

std::string GameTexts::GetGameplayAbilityTriggerName(eAbilityTriggerType trigger, bool onOpponent, eMyButton move)
{
    struct Named
    {
        eAbilityTriggerType trigger;
        const char* name; // key of the name; empty: no name
    };
    // Lists the triggers whose key differs from "TRIGGER_" plus their enum name, or that have no
    // name at all. Several triggers share one name, such as the three for taps and swipes.
    static constexpr Named names[] = {
        {NONE, ""},
        {DO_NOT_USE, ""},
        {STACKS, ""},
        {MAX, ""},
        {ALL, "ALL"},
        {PASSIVE, "PASSIVE"},
        {BLOCK_SUCCESS, "TRIGGER_BLOCK"},
        {TAP_SWIPE_SUCCESS, "TRIGGER_TAP"},
        {TAP_SUCCESS, "TRIGGER_TAP"},
        {SWIPE_SUCCESS, "TRIGGER_TAP"},
        {SPECIAL_SUCCESS, "TRIGGER_SPECIAL"},
        {SHARED_SP_SUCCESS, "TRIGGER_SPECIAL"},
        {CHARGE_SUCESS, "TRIGGER_CHARGE"},
        {SIGNATURE_SUCCESS, "TRIGGER_SIG"},
        {REVERSE_SUCCESS, "TRIGGER_REVERSAL"},
        {COMBO_NUMBER, "TRIGGER_COMBO"},
        {COMBO_NUMBER_FIVE, "TRIGGER_COMBO"},
        {LOW_HEALTH, "TRIGGER_HEALTH_LOW"},
        {FULL_ENERGY, "TRIGGER_ENERGY_FULL"},
        {SUBMISSION_SUCCESS, "TRIGGER_SUBMISSION"},
        {TAUNT_SUCCESS, "TRIGGER_TAUNT"},
        {PARRY_SUCCESS, "TRIGGER_PARRY"},
        {DODGE_SUCCESS, "TRIGGER_DODGE"},
        {HIT_SUCCESS, "TRIGGER_HIT"},
        {CRITICAL_HIT_SUCCESS, "TRIGGER_CRITICAL"},
        {INIT_SHARED_SP, "TRIGGER_INIT_SPECIAL"},
        {NODQ_SUCCESS, "TRIGGER_NODQ"},
        {TAG_SUCCESS, "TRIGGER_TAG"},
        {ALL_SP_SUCCESS, "TRIGGER_ALL_SP_SUCCESS "}, // the key really ends with a space
    };
    // A given move replaces the trigger's name entirely, so neither the table nor the "_OPP"
    // ending matters then.
    if (move != eMyButton::NONE) return GetSignatureMoveAbilityName(move);
    auto other = std::ranges::find(names, trigger, &Named::trigger);
    std::string name = other != std::end(names) ? other->name : "TRIGGER_" + EnumText(trigger);
    // An empty name has to leave here, or the prefix below would turn it into the key
    // "k_ABILITY_".
    if (name.empty()) return name;

    // These triggers keep the same text whichever side sets them off, so they get no "_OPP"
    // ending.
    bool isForBoth = trigger == SPECIFIC_MOVE || trigger == START_MATCH || trigger == START_MATCH_LOWHEALTH ||
                     trigger == TIME_INTERVAL || trigger == DAMAGE_THRESHOLD || trigger == BLOODLUST ||
                     trigger == ALL_SP_SUCCESS;
    // Triggers in the start range get the ending even if onOpponent is false. BLOCK_SUCCESS by the
    // opponent gives "k_ABILITY_TRIGGER_BLOCK_OPP". The range test relies on the order in which
    // the enum declares its values.
    if (IsStartOfKind(trigger) || (onOpponent && !isForBoth)) name += "_OPP";
    // The time interval is passed along for whichever trigger is named, not just for
    // TIME_INTERVAL.
    return Texts::Format("k_ABILITY_" + name, GameVariables::Instance().AbilityVariables.ABILITY_TIME_INTERVAL);
}

static std::string Green(const std::string& text) { return Text::Format("[6BE38A]{0}[-]", text); }
static std::string Colored(const AbilityBase& ability, const std::string& name,
                           eCharacterAbility typeRandom = eCharacterAbility::NONE)
{
    // The name is put in capitals before it is coloured, so that the colour code around it isn't
    // changed.
    return GameTexts::GetGameplayAbilityColor(ability.m_eAbilityType, Text::ToUpper(name), typeRandom);
}
static std::string TriggerOf(const AbilityBase& ability, eMyButton move = eMyButton::NONE)
{
    return Green(Text::ToUpper(
        GameTexts::GetGameplayAbilityTriggerName(ability.m_eTriggerType, ability.m_triggerOnOppSuccess, move)));
}

/// Describes an ability that uses up stacks: "40% chance of two stacks of ... for three stacks of ..."
static std::string StackDesc(const AbilityBase& ability, const std::string& chance, const std::string& name)
{
    // Numbers below two, including zero, become the word for one; larger ones are written as
    // digits. A count of 1 gives the text of "k_ONE", and 3 gives "3".
    auto count = [](int number, const char* one) { return number < 2 ? Texts::Get(one) : std::to_string(number); };
    auto stacks = [](int number) { return Texts::Get(number > 1 ? "k_STACKS" : "k_STACK"); };
    // The order of these arguments is fixed by the placeholders in the texts: chance, count and
    // stacks of the effect, its name, count and stacks needed, their name, and the trigger. Both
    // descriptions get the same order, so they can share this call.
    return Texts::Format(ability.m_ConsumeStacks ? "k_STACK_CONSUME_DESC" : "k_STACK_TRIGGER_DESC", chance,
                         count(ability.m_TriggerAbilityCount, "k_ONE"), stacks(ability.m_TriggerAbilityCount), name,
                         count(ability.m_StackCount, ability.m_ConsumeStacks ? "k_SINGLE" : "k_ONE"),
                         stacks(ability.m_StackCount),
                         Colored(ability, GameTexts::GetGameplayAbilityName(ability.m_StackType)), TriggerOf(ability));
}

std::string GameTexts::GetGameplayAbilityTriggerDesc(const AbilityView& view, bool withName)
{
    const AbilityBase& ability = view.ability;
    eAbilityTriggerType trigger = ability.m_eTriggerType;
    // This chance is already limited to 0 to 100 and rounded for reading, with enhancements and
    // team bonuses included if the view asks for them.
    std::string chance = GetGameplayAbilityChance(AbilityNumbers(view).Chance(), view.showValue);
    std::string name = Colored(ability, GetGameplayAbilityName(ability, view.typeRandom), view.typeRandom);
    std::string key = "k_ABILITY_TRIGGER_DESC";
    // The first match decides. Stacks are checked last, so a passive ability that consumes stacks
    // still gets the passive text. INIT_SUPER is tested by itself, next to the range from INIT_ALL
    // to INIT_SIGNATURE.
    if (IsStartOfKind(trigger))
        key = "k_ABILITY_TRIGGER_START_DESC";
    else if ((trigger >= INIT_ALL && trigger <= INIT_SIGNATURE) || trigger == INIT_SUPER)
        key = "k_ABILITY_TRIGGER_SIG_MOVE_DESC";
    else if (trigger == INIT_SUBMISSION)
        key = "k_ABILITY_TRIGGER_INIT_SUBMISSION_DESC";
    else if (trigger == PASSIVE)
        key = "k_ABILITY_TRIGGER_PASSIVE_DESC";
    else if (trigger == TIME_INTERVAL)
        key = "k_ABILITY_TRIGGER_TIME_DESC";
    else if (ability.m_ConsumeStacks || trigger == STACKS)
        return StackDesc(ability, chance, name);
    // The short text gets the same arguments as the long one, which keeps the placeholder numbers
    // equal in both.
    return Texts::Format(withName ? key : key + "_SHORT", chance, name, TriggerOf(ability));
}

std::string GameTexts::GetSignatureMoveAbilityTriggerDesc(const AbilityView& view, eMyButton move, bool triggerDuring)
{
    // The chance is shown as a number here even if the view asks for vague words. The move's name
    // stands in place of the trigger's.
    return Texts::Format(triggerDuring ? "k_ABILITY_TRIGGER_SIG_MOVE_DESC" : "k_ABILITY_TRIGGER_DESC",
                         GetGameplayAbilityChance(AbilityNumbers(view).Chance(), true),
                         Colored(view.ability, GetGameplayAbilityName(view.ability)), TriggerOf(view.ability, move));
}

std::string GameTexts::GetGameplayPowerAbilityTriggerDesc(const AbilityView& view)
{
    const AbilityBase& ability = view.ability;
    const char* key = IsStartOfKind(ability.m_eTriggerType) ? "k_ABILITY_TRIGGER_START_DESC"
                      : ability.m_eTriggerType == PASSIVE   ? "k_ABILITY_TRIGGER_PASSIVE_DESC"
                                                            : "k_ABILITY_TRIGGER_DESC";
    // The chance comes straight from the ability, without enhancements, team bonuses or rounding
    // to whole numbers: 37.6 is shown as "37.6%", where AbilityNumbers would give 38.
    return Texts::Format(key, GetGameplayAbilityChance(std::clamp(ability.Probability(), 0.0f, 100.0f), true),
                         Colored(ability, GetPowerAbilityName(view.character.m_eNames)), TriggerOf(ability));
}

std::string GameTexts::GetPowerAbilityTrigger(const AbilityBase& ability)
{
    const eAbilityPowerTriggerType kind = ability.m_eAbilityPowerTriggerType;
    const bool isOpponents = kind == eAbilityPowerTriggerType::oppTRIGGER;
    // Kinds other than the two trigger kinds have a text of their own, found by the enum's name.
    // The two trigger kinds go on to name a specific event below, and oppTRIGGER selects the
    // opponent's wording of it.
    if (kind != eAbilityPowerTriggerType::TRIGGER && !isOpponents)
        return Texts::Format("k_ABILITY_POWER_TRIGGER_DESC",
                             "[40FF80]" + Texts::Get("k_ABILITY_POWER_T_" + EnumText(kind)) + "[-]");
    const std::string deed =
        GetGameplayAbilityTriggerName(ability.m_eAbilityPowerSpecificTriggerType, isOpponents, eMyButton::NONE);
    return Texts::Format("k_ABILITY_POWER_SPECIFIC_DESC", GetGameplayAbilityChance(ability.Probability(), true),
                         Colored(ability, deed));
}
