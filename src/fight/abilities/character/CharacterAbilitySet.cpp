// The abilities that a character has in a fight: made from the character's definition, and those that nodes, managers
// and opponents add for a while.
#include "engine/data/Texts.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "items/kinds/eTeamManagerName.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/DynamicAbility.h"
#include "roster/abilities/IAbilityMaker.h"
#include "roster/abilities/TeamManagerAbility.h"

#include <algorithm>
#include <cmath>

namespace {

using Abilities = CharacterDetails::Abilities;

/// Calculates the ability's values for the character as it is now.
void Fit(AbilityBase& ability, CharacterDetails& character)
{
    // ModifyAbilityParams isn't handed the character, so Init, which is, runs first.
    ability.Init(character);
    ability.ModifyAbilityParams();
}

void RemoveWhere(Abilities& abilities, auto matches)
{
    // The remaining abilities keep their order, which is also the order in which they are updated
    // and searched.
    std::erase_if(abilities, [&](const Ptr<AbilityBase>& ability) { return matches(*ability); });
}

/// Returns the kind that a copy of an ability gets. A copy of an ability that draws a random kind would draw again, so
/// it gets a fixed kind instead.
eCharacterAbility AsStolen(eCharacterAbility kind)
{
    using enum eCharacterAbility;
    // Kinds not named here are copied as they are: HEALTH_BLEED stays HEALTH_BLEED, while
    // RANDOM_HEALTH becomes HEALTH_BLEED. A new random kind needs a case of its own, or its copy
    // would draw again.
    switch (kind) {
    case RANDOM_BUFF:
    case RANDOM_DAMAGE:
        return DAMAGE;
    case RANDOM_DEBUFF:
    case RANDOM_ENERGY:
        return ENERGY_BLEED;
    case RANDOM_HEALTH:
        return HEALTH_BLEED;
    case RANDOM_CHARGE:
        return DAMAGE_CHARGE;
    case RANDOM_SPECIAL:
        return DAMAGE_SPECIAL;
    case RANDOM_SIGNATURE:
        return DAMAGE_SIGNATURE;
    case RANDOM_NO_REVERSE:
        return NO_REVERSE_SIGNATURE;
    case RANDOM_CRITICAL_NEXT:
        return CRITICAL_NEXT_SIGNATURE;
    case RANDOM_T2T:
        return DAMAGE_T2T;
    case RANDOM_CRITICAL:
        return CRITICAL_RATE;
    default:
        return kind;
    }
}

// Implements the roster's interface for making abilities. It holds no state: what it builds is
// stored in the character that is passed in, so one object serves all characters.
class AbilityMaker final : public IAbilityMaker
{
public:
    static void Install()
    {
        // The object is static because `installed` keeps its address after this function returns.
        // Calling Install again just stores the same address.
        static AbilityMaker fight;
        installed = &fight;
    }

private:
    void InitializeCharAbilities_Revamp(CharacterDetails& character) override;
    void ModifyAbilities(CharacterDetails& character) override;
    void AddDynamicAbility_Revamp(CharacterDetails& character, const DynamicAbilityGroup& group) override;
    void RemoveDynamicAbilities_Revamp(CharacterDetails& character) override;
    void AddManagerAbility_Revamp(CharacterDetails& character, const TeamManagerAbilities& abilities, float rankFactor,
                                  eTeamManagerName manager) override;
    void RemoveManagerAbilities_Revamp(CharacterDetails& character) override;
};

}

void CharacterAbilities::Install() { AbilityMaker::Install(); }

static Ptr<AbilityBase> MakeAbility(CharacterDetails& character, eCharacterAbility kind)
{
    // The ability is made in the character's own heap, which InitializeCharAbilities_Revamp
    // renews. The result can be null, so callers check it before use.
    return AbilityCollection::Current().GetAbility(kind, character.AbilityHeap());
}

// --- Abilities of the character's definition

static void AddAdvanceAbilities(CharacterDetails& character, const AdvanceAbilityData& design)
{
    // Remembers the ability at place 0, so that the one at place 1 can be linked to it.
    Ptr<AdvanceAbility> first;
    for (size_t place = 0; place < design.m_AdvAbilityList.size(); ++place) {
        const AbilityDefinition* definition =
            AbilityCollection::Current().GetDefinition(design.m_AdvAbilityList[place]);
        // An entry without a definition is skipped, but the places of the others don't move up. If
        // entry 0 is skipped, entry 1 is still made with place 1, and its parent is null.
        if (!definition) continue;
        const Ptr<AdvanceAbility> ability = character.AbilityHeap().Make<AdvanceAbility>(design, place, *definition);
        if (place == 0) first = ability;
        // Only the second ability of a design gets a parent here; the third and later ones are
        // made without this link.
        if (place == 1) ability->m_ParentAbility = first;
        character.m_MyCharAdvAbilities.push_back(ability);
    }
}

void AbilityMaker::InitializeCharAbilities_Revamp(CharacterDetails& character)
{
    // The lists are emptied before the heap is renewed, since their abilities were made in it.
    // This also drops abilities from nodes, episodes and managers, which must be added again after
    // a call.
    character.m_MyCharAbilities.clear();
    character.m_MyCharAdvAbilities.clear();
    character.m_ActiveBuffsOnTagOut.clear();
    character.m_BlockerAbility = nullptr;
    character.RenewAbilityHeap();

    // Configures the ability before it enters the list. A kind for which nothing can be made
    // leaves no entry, so later loops needn't check for null.
    const auto add = [&](eCharacterAbility kind, auto configure) {
        const Ptr<AbilityBase> ability = MakeAbility(character, kind);
        if (!ability) return;
        configure(*ability);
        character.m_MyCharAbilities.push_back(ability);
    };
    add(character.m_SignatureAbility.abilityName, [&](AbilityBase& ability) {
        ability.SetVariablesPowerAbility(character.m_SignatureAbility, character.m_PowerAbilityParam,
                                         character.m_PowerAbilityDuration, character.m_PowerAbilityPowerCountMax);
    });
    // The passive ability needs both the switch and an overdrive level of at least 1; at level 0
    // the character has none.
    if (character.enablePassiveAbilities && character.m_OverDriveLevel > 0)
        add(character.m_PassiveAbility, [](AbilityBase& ability) { ability.SetVariablesPassiveAbility_Revamp(true); });
    for (const SharedAbility* place :
         {&character.m_SharedAbility1, &character.m_SharedAbility2, &character.m_SharedAbility3,
          &character.m_SharedAbility4, &character.m_SharedAbility5})
        add(place->abilityName, [place](AbilityBase& ability) { ability.SetVariables(*place); });
    for (const SignatureMoveAbility* place :
         {&character.m_SigMoveAbility1, &character.m_SigMoveAbility2, &character.m_SigMoveAbility3})
        add(place->abilityName, [place](AbilityBase& ability) {
            ability.SetVariablesSigMove(*place);
            ability.SetSignatureMoveParam(*place);
        });
    for (const AdvanceAbilityData& design : character.m_AdvanceAbilityData) AddAdvanceAbilities(character, design);

    // These two stay out of the lists, so counts and searches by origin don't meet them. They get
    // Init here because the refresh below handles the lists alone.
    character.m_StunAbility = MakeAbility(character, eCharacterAbility::STUN_LOW_HEALTH);
    character.m_TauntAbility = MakeAbility(character, eCharacterAbility::ENERGY_GAIN_TAUNT);
    for (const Ptr<AbilityBase>& ability : {character.m_StunAbility, character.m_TauntAbility})
        if (ability) ability->Init(character);
    // This comes last, because it calculates the values of the abilities that were configured
    // above.
    CharacterAbilities::RefreshCharAbilities_Revamp(character);
}

void CharacterAbilities::RefreshCharAbilities_Revamp(CharacterDetails& character)
{
    // Stolen abilities go first, so that the loop below doesn't calculate values for them. Those
    // from nodes, episodes and managers stay in the list.
    RemoveWhere(character.m_MyCharAbilities, [](const AbilityBase& ability) { return ability.isStolenAbility; });
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities) {
        Fit(*ability, character);
        ability->SetProbabilities(character.m_characterRarity);
    }
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAdvAbilities) {
        ability->Init(character);
        // The cast is unchecked: it relies on this list holding nothing but objects made as
        // AdvanceAbility, as AddAdvanceAbilities does. Their probabilities are set without the
        // character's rarity, unlike those in the main list.
        static_cast<AdvanceAbility&>(*ability).SetAdvanceProbabilities();
    }
}

void AbilityMaker::ModifyAbilities(CharacterDetails& character)
{
    // A lighter pass than RefreshCharAbilities_Revamp: it doesn't call Init, removes nothing and
    // leaves the advance abilities alone.
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities) {
        if (ability->m_isManagerAbility) continue; // keeps the strength that the manager gave it
        ability->ModifyAbilityParams();
        ability->SetProbabilities(character.m_characterRarity);
    }
}

std::shared_ptr<CharacterDetails> CharacterAbilities::ForFight(const CharacterDetails& character)
{
    std::shared_ptr<CharacterDetails> fighter = character.ForQuickMatch();
    // The wound is carried over as a share of the copy's own full health: a factor of 0.5 and a
    // full health of 2000 give 1000.
    fighter->SetCurrentHealth(character.m_CurrentHealthFactor * fighter->m_Health);
    // Abilities from nodes and episodes are made anew in the copy from their kind and trigger,
    // instead of sharing the objects, which live in the original's heap. Whether one was running
    // isn't carried over.
    for (const Ptr<AbilityBase>& ability : character.m_MyCharAbilities)
        if (ability->m_isDynamicAbility)
            fighter->AddDynamicAbility_Revamp({.m_ability = ability->m_eAbility,
                                               .m_abilityTrigger = ability->m_eTriggerType,
                                               .m_onOppSuccess = ability->m_triggerOnOppSuccess});
    return fighter;
}

// --- From a node, an episode or the team's manager

/// Lets the ability run for the whole fight, so that no event needs to begin it.
static void RunAlways(AbilityBase& ability)
{
    // Both durations are cleared, so that no earlier value is left to end the ability. Callers do
    // this before Fit.
    ability.m_duration = ability.m_durationLerped = 0.0f;
    // Here the argument is false; the passive ability of the character's own definition passes
    // true.
    ability.SetVariablesPassiveAbility_Revamp(false);
}

void AbilityMaker::AddDynamicAbility_Revamp(CharacterDetails& character, const DynamicAbilityGroup& group)
{
    const Ptr<AbilityBase> ability = MakeAbility(character, group.m_ability);
    if (!ability) return;
    ability->m_isDynamicAbility = true;
    // The group's trigger replaces the one that the ability was made with. It is set before Fit,
    // so that the calculation already sees it.
    ability->m_eTriggerType = group.m_abilityTrigger;
    ability->m_triggerOnOppSuccess = group.m_onOppSuccess;
    if (group.m_abilityTrigger == eAbilityTriggerType::PASSIVE) RunAlways(*ability);
    Fit(*ability, character);
    ability->SetProbabilities(character.m_characterRarity);
    character.m_MyCharAbilities.push_back(ability);
}

void AbilityMaker::RemoveDynamicAbilities_Revamp(CharacterDetails& character)
{
    RemoveWhere(character.m_MyCharAbilities, [](const AbilityBase& ability) { return ability.m_isDynamicAbility; });
}

void AbilityMaker::AddManagerAbility_Revamp(CharacterDetails& character, const TeamManagerAbilities& abilities,
                                            float rankFactor, eTeamManagerName manager)
{
    // Limits the rank to the range from 0 to 1, so that the interpolations below stay between
    // minimum and maximum: 1.4 counts as 1, and -0.2 as 0.
    const float part = std::clamp(rankFactor, 0.0f, 1.0f);
    for (const TeamManagerAbility& place : abilities.m_TeamManagerAbilityList) {
        const Ptr<AbilityBase> ability = MakeAbility(character, place.m_ability);
        if (!ability) continue;
        ability->m_isManagerAbility = true;
        // The ability is shown under the manager's name, not that of its kind, so several
        // abilities of one manager share a name.
        ability->AbilityName = Texts::Get("k_ABILITY_NAME_" + EnumText(manager));
        ability->m_eTriggerType = place.m_abilityTrigger;
        ability->m_triggerOnOppSuccess = place.m_onOppSuccess;
        // Either the trigger or the flag makes the ability permanent. With the flag alone, its
        // trigger type stays as the manager's data gives it.
        const bool isAlways = place.m_abilityTrigger == eAbilityTriggerType::PASSIVE || place.m_isPassive;
        if (isAlways) RunAlways(*ability);
        Fit(*ability, character);
        // This follows Fit, so that the manager's values have the last word. With a part of 0.25,
        // a duration from 4 to 8 becomes 5. A permanent ability gets 0, in line with RunAlways.
        // The probability comes from the manager's range, so SetProbabilities isn't called.
        ability->SetManagerAbilityValues(isAlways ? 0.0f : std::lerp(place.m_durationMin, place.m_durationMax, part),
                                         std::lerp(place.m_paramterMin, place.m_paramterMax, part),
                                         std::lerp(place.m_probabilityMin, place.m_probabilityMax, part));
        character.m_MyCharAbilities.push_back(ability);
    }
}

void AbilityMaker::RemoveManagerAbilities_Revamp(CharacterDetails& character)
{
    RemoveWhere(character.m_MyCharAbilities, [](const AbilityBase& ability) { return ability.m_isManagerAbility; });
}

// --- From the opponent

SignatureMoveAbility CharacterAbilities::GetSignatureAbilityByButton(const CharacterDetails& character,
                                                                     eMyButton button)
{
    // This reads the character's definition, not the abilities of the fight. The first place with
    // this button wins; if none has it, the result is a default SignatureMoveAbility.
    for (const SignatureMoveAbility* place :
         {&character.m_SigMoveAbility1, &character.m_SigMoveAbility2, &character.m_SigMoveAbility3})
        if (place->abilityMove == button) return *place;
    return {};
}

void CharacterAbilities::SetStealSignatureAbility(CharacterDetails& character, const SignatureMoveAbility& signature)
{
    // The record on the character is updated even if no ability is added below. Just these three
    // fields are taken over; the others keep their values.
    character.m_StealSigMoveAbility.abilityName = AsStolen(signature.abilityName);
    character.m_StealSigMoveAbility.abilityMove = signature.abilityMove;
    character.m_StealSigMoveAbility.triggerAtStart = signature.triggerAtStart;
    // A button that already belongs to one of the character's abilities isn't given a second one,
    // so the ability is then not even made.
    const bool isTaken = std::ranges::any_of(character.m_MyCharAbilities, [&](const Ptr<AbilityBase>& ability) {
        return ability->m_SigMoveAbilityBtn == signature.abilityMove;
    });
    const Ptr<AbilityBase> ability =
        isTaken ? nullptr : MakeAbility(character, character.m_StealSigMoveAbility.abilityName);
    if (!ability) return;
    // The move's data must be in place before Fit calculates values from the ability.
    ability->SetVariablesSigMove(character.m_StealSigMoveAbility);
    Fit(*ability, character);
    ability->SetProbabilities(character.m_characterRarity);
    character.m_MyCharAbilities.push_back(ability);
}

void CharacterAbilities::removeStolenAbility(CharacterDetails& character)
{
    // Both marks are needed: a stolen ability stays until forceRemove is set.
    // RefreshCharAbilities_Revamp, in contrast, removes stolen abilities without asking for that
    // mark.
    RemoveWhere(character.m_MyCharAbilities,
                [](const AbilityBase& ability) { return ability.isStolenAbility && ability.forceRemove; });
}

// --- Stacks

bool CharacterAbilities::ConsumeAbilityStacks(eCharacterAbility kind, int stacks, int playerNum)
{
    const ControlsScript* fighter = KRN::GetControlsScript(playerNum);
    if (!fighter || !fighter->m_CharacterDetailsRef) return false;
    const Abilities abilities = CharacterAbilities::GetAbilitiesByKey_Revamp(*fighter->m_CharacterDetailsRef, kind);
    // The stacks of all matching abilities are added up before one is touched, so that a shortage
    // changes nothing: with 2 and 1 running and 4 wanted, the result is false and all 3 remain.
    int running = 0;
    for (const Ptr<AbilityBase>& ability : abilities) running += ability->ActiveCount();
    // The test for an empty list matters if 0 stacks are wanted: 0 < 0 is false, so the comparison
    // alone would let a fighter without the ability pass.
    if (abilities.empty() || running < stacks) return false;

    for (const Ptr<AbilityBase>& ability : abilities) {
        if (ability->m_bIsAdvanceAbility) continue;
        // The count is read once, since removing stacks changes it. A removal counts towards the
        // goal only if it succeeds. With 3 wanted and two abilities at 2 stacks, the first loses
        // both, the second loses one, and the function returns true.
        for (int left = ability->ActiveCount(); left > 0; --left)
            if (ability->RemoveAbilityStacks(1) && --stacks < 1) return true;
    }
    return false;
}
