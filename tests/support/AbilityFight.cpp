/*
 * Builds a fight with known numbers in which tests can give abilities to fighters, fire triggers
 * and measure blows. The constructor runs the fight up to the bell and then overwrites the
 * fighters' values, so that expected damage can be worked out by hand. A test then typically calls
 * Give, GiveDesign or GiveSequence, sets off a trigger with Fire and reads the effect from Strike,
 * HealthOf or EnergyOf. Players are numbered 1 and 2 throughout.
 */
#include "support/AbilityFight.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/PanelBase.h"

#include <cstdlib>

AbilityFight::AbilityFight(const Team& players, const Team& opponents) : RealFight(players, opponents)
{
    // Without the bell, no result of a test would mean anything, so the whole run ends here.
    if (!RunToBell()) std::abort();
    for (int player : {1, 2}) {
        CharacterDetails& character = *Fighter(player).m_CharacterDetailsRef;
        character.m_HealthClassBonus = 2000.0f;
        character.m_DamageClassBonus = character.m_Damage = 100.0f;
        character.m_BlockPreventClassBonus = 0.5f;
        character.m_CritDamageClassBonus = 1.0f;
        // Comes after the bonuses, so that the health is set up from the 2000 above.
        HealthOf(player).InitHealth(0);
    }
}

HealthManager& AbilityFight::HealthOf(int player) const { return *Fighter(player).m_healthManager; }
EnergySystem& AbilityFight::EnergyOf(int player) const { return *Fighter(player).MyEnergySystem(); }

// Adds an ability that is sure to happen. It is registered with the fighter's own list, so
// triggers find it like any other, and the returned reference lets a test adjust it further.
AbilityBase& AbilityFight::Give(ControlsScript& fighter, eCharacterAbility kind)
{
    CharacterDetails& character = *fighter.m_CharacterDetailsRef;
    const Ptr<AbilityBase> ability = AbilityCollection::Current().GetAbility(kind, character.AbilityHeap());
    if (ability->m_eTriggerType == eAbilityTriggerType::PASSIVE) ability->SetVariablesPassiveAbility_Revamp(true);
    ability->Init(character);
    ability->m_PlayerNum = fighter.playerNum;
    // Set after Init, so that nothing that Init works out can replace the certain 100 percent.
    ability->m_probabilityLerped = 100.0f;
    character.m_MyCharAbilities.push_back(ability);
    return *ability;
}

AdvanceAbility& AbilityFight::GiveDesign(ControlsScript& fighter, const AdvanceAbilityData& design)
{
    CharacterDetails& character = *fighter.m_CharacterDetailsRef;
    // Only the first ability of the design decides the definition, so the list must not be empty.
    const auto ability = character.AbilityHeap().Make<AdvanceAbility>(
        design, 0u, *AbilityCollection::Current().GetDefinition(design.m_AdvAbilityList.front()));
    ability->Init(character);
    ability->SetAdvanceProbabilities();
    character.m_MyCharAdvAbilities.push_back(ability);
    return *ability;
}

AdvanceAbility& AbilityFight::GiveSequence(ControlsScript& fighter)
{
    // Wants a block and then a tap. Each minimum equals its maximum, so the result is the same
    // wherever between them a value is taken: 100 percent, 5 seconds and 0.5. Being static, the
    // design outlives the abilities made from it.
    static const AdvanceAbilityData design{
        .requiredMoveSequence = {eAdvanceAbilityTriggerType::BLOCK, eAdvanceAbilityTriggerType::TAP},
        .m_AdvAbilityList = {eCharacterAbility::DAMAGE},
        .m_probability = 100.0f,
        .m_probabilityMax = 100.0f,
        .m_DurationSecsMin = 5.0f,
        .m_DurationSecsMax = 5.0f,
        .m_Param1Min = {0.5f},
        .m_Param1Max = {0.5f}};
    return GiveDesign(fighter, design);
}

void AbilityFight::Fire(int player, eAbilityTriggerType trigger) const
{
    CharacterAbilities::CheckForAbilityTriggers(*Fighter(player).m_CharacterDetailsRef, player, trigger);
}

// Lets the other fighter hit the victim once and returns the health that it cost. The result is
// measured, not taken from the damage passed in, so it includes whatever abilities and blocking
// did to the blow. It is negative if the victim ends up with more health than before.
float AbilityFight::Strike(eMoveType type, bool isBlocking, eCardTier tier, int victim)
{
    const Ptr<Card> card = m_heap.Make<Card>();
    card->m_type = type;
    card->m_specialTier = tier;
    // The attacker is the other player: 3 - 2 = 1 and 3 - 1 = 2. The card must be in place before
    // the blow, as it carries the type and the tier.
    Fighter(3 - victim).m_currentCard = card;
    const Ptr<MoveInfo> move = m_heap.Make<MoveInfo>();
    move->m_basicType = type == eMoveType::TAP     ? eBasicMoveType::T2T_ATTACK_TAP
                        : type == eMoveType::SWIPE ? eBasicMoveType::T2T_ATTACK_SWIPE
                                                   : eBasicMoveType::NONE;
    HealthManager& health = HealthOf(victim);
    // Temporary health counts too. Otherwise a blow that it absorbs would look as if it had done
    // nothing.
    const float before = health.m_CurrentHealth + health.m_AbilityTemporaryCurrentHealth;
    float damage = 1.0f;
    health.DamageMe(damage, move, nullptr, isBlocking, true, false, false);
    return before - health.m_CurrentHealth - health.m_AbilityTemporaryCurrentHealth;
}

// Makes a panel from its template, named relative to the folder of the game's prefabs. It is
// initialized before it is enabled, so it is ready for use when the caller gets it.
PanelBase& AbilityFight::Open(const std::string& name)
{
    PanelBase& panel = *Templates::Make<PanelBase>("03_UI_Assets/Prefabs/Game/" + name, UiRoot::Get().Object());
    panel.Initialize(true);
    panel.Enable(true);
    return panel;
}
