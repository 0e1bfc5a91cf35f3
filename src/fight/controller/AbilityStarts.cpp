// The triggers for abilities when a match begins, or when a fighter comes into the ring.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/abilities/AbilityModifierRules.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "roster/kinds/eShowType.h"

#include <algorithm>

namespace {

using Trigger = eAbilityTriggerType;

/// Evaluates those of the ability's modifiers for which `isAsked` is true, until one of them says that the others
/// needn't be evaluated.
template <class IsAsked> void ApplyFirstModifier(AbilityBase& ability, IsAsked isAsked)
{
    // The same object goes into each call of Process and is dropped on return, so callers get
    // nothing back through it.
    ModifiedEffect effect;
    // The order of the list matters: if the second of three modifiers makes Process return true,
    // the third is not evaluated. Modifiers that aren't asked for are passed over and can't end
    // the loop.
    for (AbilityModifier& modifier : ability.AbilityModifierList)
        if (isAsked(modifier) && AbilityModifierRules::Process(modifier, ability, effect)) return;
}

void ChooseMaskedAbilities(const CharacterDetails& character)
{
    ForEachRunning(character, eAbilityCategoryType::MASK, [](AbilityBase& ability) {
        ApplyFirstModifier(ability, [](AbilityModifier& modifier) {
            // The condition also has a side effect: it clears the flag just before Process sees
            // the modifier, so that a choice left from an earlier call doesn't count.
            modifier.isMaskedAbilityChosen = false;
            return true;
        });
    });
}

void CheckDamageThresholds(const CharacterDetails& character)
{
    // These abilities aren't picked by category, unlike the masked ones, since the modifier's type
    // alone decides what is evaluated.
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(character))
        ApplyFirstModifier(*ability, [](const AbilityModifier& modifier) {
            return modifier.modifierType == eAbilityModifierTypes::CHECK_DAMAGE_THRESHOLD;
        });
}

Trigger TriggerFor(eRarity rarity)
{
    switch (rarity) {
    case eRarity::STAR_1:
        return Trigger::START_1STAR;
    case eRarity::STAR_2:
        return Trigger::START_2STAR;
    case eRarity::STAR_3:
        return Trigger::START_3STAR;
    case eRarity::STAR_4:
        return Trigger::START_4STAR;
    case eRarity::HERO:
        // in spite of its name, the trigger of abilities against all fighters of the rarity HERO
        return Trigger::START_PLOVAN;
    default:
        // NONE makes StartAbilitiesAgainst pass over this property, so a new rarity sets off
        // nothing until it has a case here.
        return Trigger::NONE;
    }
}

Trigger TriggerFor(eCharacterColors color)
{
    switch (color) {
    case eCharacterColors::BRAWLER:
        return Trigger::START_BRAWLER;
    case eCharacterColors::WILDCARD:
        return Trigger::START_WILDCARD;
    case eCharacterColors::TECHNICAL:
        return Trigger::START_TECHNICIAN;
    case eCharacterColors::POWERHOUSE:
        return Trigger::START_POWERHOUSE;
    case eCharacterColors::HIGHFLYER:
        return Trigger::START_HIGHFLYER;
    case eCharacterColors::SHOWMAN:
        return Trigger::START_SHOWMAN;
    default:
        return Trigger::NONE;
    }
}

Trigger TriggerFor(eShowType show)
{
    switch (show) {
    case eShowType::TORVEL:
    // Free agents have no trigger of their own and count as members of this show.
    case eShowType::FREE_AGENT:
        return Trigger::START_TORVEL;
    case eShowType::SKELDA:
        return Trigger::START_SKELDA;
    case eShowType::ICONS:
        return Trigger::START_ICONS;
    default:
        return Trigger::NONE;
    }
}

/// Starts the opponent's abilities that are meant against the stars, class or show of `character`.
void StartAbilitiesAgainst(const CharacterDetails& character, const ControlsScript& opponent)
{
    // Only the first show in the list counts, and an empty list gives no trigger. A STAR_3 BRAWLER
    // with the shows SKELDA and ICONS sets off START_3STAR, START_BRAWLER and START_SKELDA, in
    // this order, but not START_ICONS.
    const eShowType show = character.m_ShowList.empty() ? eShowType::NONE : character.m_ShowList.front();
    for (Trigger trigger :
         {TriggerFor(character.m_characterRarity), TriggerFor(character.m_characterColors), TriggerFor(show)})
        if (trigger != Trigger::NONE)
            CharacterAbilities::CheckForAbilityTriggers(*opponent.m_CharacterDetailsRef, opponent.playerNum, trigger,
                                                        true);
}

}

// `fromStart` adds what belongs to the beginning of a match, and `fromOpp` leaves out the passive
// abilities and the restart of the interval timer. Masked abilities and damage thresholds are
// evaluated in either case. With `fromStart`, opControlsScript must be set already.
void ControlsScript::checkAbilityStart(bool fromStart, bool fromOpp)
{
    CharacterDetails& character = *m_CharacterDetailsRef;
    // Comes before the masked abilities are chosen, because that step visits only running
    // abilities and would miss one that this trigger has yet to start.
    if (!fromOpp) CharacterAbilities::CheckForAbilityTriggers(character, playerNum, Trigger::PASSIVE);
    ChooseMaskedAbilities(character);
    CheckDamageThresholds(character);
    if (fromStart) {
        CharacterAbilities::CheckForAbilityTriggers(character, playerNum, Trigger::START_MATCH);
        const float lowHealth = GameVariables::Instance().AbilityVariables.ABILITY_START_LOWHEALTH_THRESHOLD;
        // Low health adds a trigger and doesn't replace START_MATCH. With a threshold of 0.3, a
        // fighter at exactly 0.3 gets both, and one at 0.31 only the first.
        if (character.m_CurrentHealthFactor <= lowHealth)
            CharacterAbilities::CheckForAbilityTriggers(character, playerNum, Trigger::START_MATCH_LOWHEALTH);
    }
    // The interval is counted from zero again here; a call with `fromOpp` leaves a count that is
    // under way alone.
    if (!fromOpp && CharacterAbilities::getHasTimeIntervalAbility(character)) {
        abilityTimeIntervalTracker = 0.0f;
        abilityTimeInterval = true;
    }
    if (!fromStart) return;
    timeSinceLevelLoad = Det::Clock().TimeSinceLevelLoad();
    // This starts abilities of the opponent, not of this fighter, so each of the two needs a call
    // with `fromStart` for the abilities of both sides to begin.
    StartAbilitiesAgainst(character, *opControlsScript);
}
