// What abilities with modifiers remember of both fighters' moves and hits. Each report names the player who made the
// move.
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Kind = eAbilityModifierTypes;

/// Calls `use` for all running abilities with modifiers of one fighter.
void ForEachModifier(int playerNum, auto use)
{
    // Nothing is called when the fighter or its character details are missing, so callers need no
    // check of their own. An ability is passed once for each of its modifiers, not once in all.
    const ControlsScript* fighter = KRN::GetControlsScript(playerNum);
    if (!fighter || !fighter->m_CharacterDetailsRef) return;
    for (const Ptr<AbilityBase>& ability : fighter->m_CharacterDetailsRef->m_MyCharAdvAbilities)
        if (ability->IsActive())
            for (AbilityModifier& modifier : ability->AbilityModifierList) use(*ability, modifier);
}
void ForEachModifier(int playerNum, Kind kind, auto use)
{
    ForEachModifier(playerNum, [&](AbilityBase& ability, AbilityModifier& modifier) {
        if (modifier.modifierType == kind) use(ability, modifier);
    });
}

/// Calls `use` for the abilities that reward a ground move after an aerial one.
void ForEachHighLow(int playerNum, auto use)
{
    ForEachModifier(playerNum, Kind::INCREASE_PARAM_ON_HIGHLOW,
                    [&](AbilityBase& ability, const AbilityModifier& modifier) {
                        if (modifier.Has(eModifierAttribute::PARAM_VALUE)) use(ability);
                    });
}

bool IsAerialNow(int playerNum)
{
    // The fighter isn't checked for null here. UpdateHighLowStatus calls this from inside
    // ForEachHighLow, which has already found the fighter; a caller from elsewhere must check
    // first.
    const Ptr<Card> card = KRN::GetControlsScript(playerNum)->GetCurrentCard();
    return card && card->m_icon == eCardIcon::AERIAL;
}

bool TookCriticalHit(int playerNum)
{
    const ControlsScript* fighter = KRN::GetControlsScript(playerNum);
    return fighter && fighter->m_healthManager && fighter->m_healthManager->m_isCriticalDmg;
}

/// Searches the combination's first `count` moves for one of this kind that hasn't been made yet. Returns its index;
/// `count` if there is none.
size_t OpenStep(const AbilityModifier& combo, eMoveType move, size_t count)
{
    // The steps needn't be made in order, and a kind that occurs twice needs two moves: for TAP,
    // TAP, SWIPE with the first step made, another TAP gives 1.
    size_t step = 0;
    while (step < count && (combo.comboMoveStatus[step] || combo.comboMoveMappings[step].moveType != move)) ++step;
    return step;
}

}

// --- From the air to the ground

bool CharacterAbilities::CheckLastMoveWasAerial(int playerNum)
{
    // The first ability found gives the answer, and later ones are passed over. Without such an
    // ability, the answer is false.
    bool wasAerial = false, isFirst = true;
    ForEachHighLow(playerNum, [&](const AbilityBase& ability) {
        if (std::exchange(isFirst, false)) wasAerial = ability.memory.lastMoveWasAerial;
    });
    return wasAerial;
}

void CharacterAbilities::UpdateHighLowStatus(int playerNum)
{
    ForEachHighLow(playerNum, [&](AbilityBase& ability) {
        const bool isAerial = IsAerialNow(playerNum);
        // This compares the previous move with the current one, so lastMoveWasAerial may only be
        // overwritten at the end. An aerial move followed by two ground moves gives false, true,
        // false, and the count rises once.
        ability.memory.m_ActivateHighFly_Bonus = ability.memory.lastMoveWasAerial && !isAerial;
        if (ability.memory.m_ActivateHighFly_Bonus) ++ability.memory.m_HighLowBonusCount;
        ability.memory.lastMoveWasAerial = isAerial;
    });
}

void CharacterAbilities::ResetHighLowStatus(int playerNum)
{
    // m_HighLowBonusCount keeps its value; only the bonus and the remembered move are cleared.
    ForEachHighLow(playerNum, [](AbilityBase& ability) {
        ability.memory.lastMoveWasAerial = ability.memory.m_ActivateHighFly_Bonus = false;
    });
}

// --- Combos

void CharacterAbilities::UpdateComboMoveBonusStatus(eMoveType move, int playerNum)
{
    ForEachModifier(playerNum, Kind::APPLY_COMBO_DAMAGE_BONUS, [&](AbilityBase& ability, AbilityModifier& combo) {
        const size_t steps = std::min(combo.comboMoveMappings.size(), combo.comboMoveStatus.size());
        // Without this check, steps - 1 would wrap around to a huge size_t below, and OpenStep
        // would read past the end of the lists.
        if (steps == 0) return;
        if (ability.memory.m_ActivateComboMoveBonus) {
            // A move that fits no open step leaves the bonus on; one that fits ends it and starts
            // the combination afresh.
            if (OpenStep(combo, move, steps) == steps) return;
            combo.ResetComboMoves();
            ability.memory.m_ActivateComboMoveBonus = false;
        } else if (const size_t step = OpenStep(combo, move, steps - 1); step < steps - 1) {
            // The search leaves out the last step. With TAP, SWIPE, CHARGE, a TAP marks step 0, a
            // SWIPE marks step 1 and turns the bonus on, and a CHARGE then finds step 2 open and
            // ends it.
            combo.comboMoveStatus[step] = true;
            if (step == 1) ability.memory.m_ActivateComboMoveBonus = true;
        }
    });
}

// --- Counts

void CharacterAbilities::updateNextMoveCount(int playerNum)
{
    for (int owner : {1, 2})
        ForEachModifier(owner, Kind::INCREASE_DAMAGE_ON_NEXT_MOVES, [&](AbilityBase& ability, const AbilityModifier&) {
            // The same move is counted from both sides: if player 1 makes it, it goes to `moves`
            // in player 1's abilities and to `oppMoves` in player 2's.
            ++(owner == playerNum ? ability.memory.moves : ability.memory.oppMoves).Any;
        });
}

void CharacterAbilities::updateActiveModifierMoveCount(eMoveType move, int playerNum)
{
    for (int owner : {1, 2})
        ForEachModifier(owner, [&](AbilityBase& ability, const AbilityModifier& modifier) {
            if (!modifier.Has(eModifierAttribute::MOVE_TYPE_LIST)) return;
            MoveTally& tally = owner == playerNum ? ability.memory.moves : ability.memory.oppMoves;
            // A modifier raises either the total or the counter for the kind of move. Charges
            // count only towards the total, and kinds for which CounterOf returns null are
            // skipped.
            if (modifier.HitCountAny)
                ++tally.Any;
            else if (int* count = move == eMoveType::CHARGE ? nullptr : tally.CounterOf(move))
                ++*count;
        });
}

void CharacterAbilities::updateActiveModifierMoveHitCount(eMoveType move, int playerNum)
{
    for (int owner : {1, 2})
        ForEachModifier(owner, [&](AbilityBase& ability, const AbilityModifier& modifier) {
            if (!modifier.Has(eModifierAttribute::MOVE_TYPE_LIST)) return;
            if (!modifier.HitCountAny) {
                // Unlike in the count of moves, charges aren't left out here.
                if (int* count = (owner == playerNum ? ability.memory.hits : ability.memory.oppHits).CounterOf(move))
                    ++*count;
            } else if (!modifier.IsCritical || TookCriticalHit(3 - owner)) {
                // 3 - owner is the other fighter: 2 for 1, and 1 for 2. For a modifier that asks
                // for critical hits, one on the opponent counts as the owner's hit, and one on the
                // owner as the opponent's.
                ++ability.memory.hits.Any;
            } else if (TookCriticalHit(owner)) {
                ++ability.memory.oppHits.Any;
            }
        });
}
