#include "fight/flow/Reversals.h"

#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MoveRelation.h"
#include "fight/hands/Presses.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eCharacterAbility.h"

#include <algorithm>

namespace {

/// The buttons for the dearest possible special down to the cheapest that is sufficient.
std::vector<eButton> ButtonsBetween(eCardTier dearest, eCardTier enough)
{
    std::vector<eButton> buttons;
    for (const eButton button : specialButtons)
        if (const eCardTier tier = MoveMapBase::TierOf(button); tier == dearest || (tier < dearest && tier >= enough))
            buttons.push_back(button);
    return buttons;
}

}

bool Reversals::AreForbiddenBy(const ControlsScript& attacker)
{
    using enum eCharacterAbility;
    return std::ranges::any_of(std::initializer_list{STUN, STUN_LOW_HEALTH, STUN_OPP_CLASS}, [&](auto kind) {
        return !CharacterAbilities::GetActiveAbilitiesByKey_Revamp(*attacker.m_CharacterDetailsRef, kind).empty();
    });
}

/// Whether and how the fighter can reverse this special of the opponent, as far as energy and abilities are concerned.
static Reversals::Chance ChanceAgainst(const ControlsScript& fighter, const Ptr<Card>& special)
{
    using Reversals::Obstacle;
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    const LevelManager* level = LevelManager::_instance.Get();
    const EnergySystem* energy = fighter.MyEnergySystem();
    if (!moves || !level || !energy) return {.obstacle = Obstacle::NoWindow};
    if (Reversals::AreForbiddenBy(*fighter.opControlsScript)) return {.obstacle = Obstacle::Stun};
    const Ptr<Card> answer = special ? MoveRelation::GetReversalCardFor(*moves, special, fighter) : nullptr;
    if (!answer) return {.obstacle = Obstacle::NoSpecial};
    const eCardTier enough = MoveRelation::GetReversalTierFor(special->m_specialTier);
    if (energy->m_energy < answer->m_cost * level->GetReversalCostMultiplier(enough))
        return {.obstacle = Obstacle::Energy};
    std::vector<eButton> buttons = ButtonsBetween(answer->m_specialTier, enough);
    std::erase_if(buttons,
                  [&](eButton button) { return !moves->GetCard(button) || Presses::ForbiddenBy(fighter, button); });
    return {buttons.empty() ? Obstacle::NoSpecial : Obstacle::None, buttons};
}

Reversals::Chance Reversals::ChanceOf(const ControlsScript& fighter)
{
    const ControlsScript* attacker = fighter.opControlsScript.Get();
    if (!attacker || !attacker->myMoveSetScript->IsReversible()) return {.obstacle = Obstacle::NoWindow};
    // the special has been reversed already, though the time window for reversals may still be open
    if (attacker->special.m_reversalResult == eReversalResult::REVERSE) return {.obstacle = Obstacle::NoWindow};
    return ChanceAgainst(fighter, attacker->GetCurrentCard());
}

bool Reversals::CouldReverse(const ControlsScript& fighter, const Ptr<Card>& special)
{
    return ChanceAgainst(fighter, special).obstacle == Obstacle::None;
}

std::vector<eButton> Reversals::Offered(const ControlsScript& fighter) { return ChanceOf(fighter).buttons; }

bool Reversals::Answer(ControlsScript& fighter, eButton button)
{
    if (std::ranges::count(Offered(fighter), button) == 0) return false;
    ControlsScript& attacker = *fighter.opControlsScript;
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    const Ptr<Card> answer = moves->GetCard(button);
    attacker.SetFlowToReverse();
    fighter.special.SetReverseResultCard(answer);
    moves->Decide(answer);
    if (attacker.currentMove) attacker.myMoveSetScript->ExitLoopIfAllSet(attacker.currentMove);
    return true;
}
