// Abilities that follow a fighter's moves: some begin when the fighter has repeated a special often enough, and an
// ability of the opponent leaves the fighter out of breath after each move.
#include "determinism/services/Det.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/controller/ControlsScript.h"

namespace {

/// Calls `use` for the fighter's abilities that wait for repeated moves, with the modifier that says how many.
template <class Use> void ForEachRepeat(const ControlsScript& fighter, Use use)
{
    const auto& abilities = fighter.m_CharacterDetailsRef->m_MyCharAdvAbilities;
    for (size_t i = 0; i < abilities.size(); ++i) // by index, since an ability that begins may add others to the list
        if (const AbilityModifier* modifier =
                abilities[i]->FindModifier(eAbilityModifierTypes::CHECK_MOVE_REPEAT_CONDITION))
            use(*abilities[i], *modifier);
}

}

void ControlsScript::TriggerAbilities(eAbilityTriggerType done) const
{
    const ControlsScript& opponent = *opControlsScript;
    CharacterAbilities::CheckForAbilityTriggers(*m_CharacterDetailsRef, playerNum, done);
    CharacterAbilities::CheckForAbilityTriggers(*opponent.m_CharacterDetailsRef, opponent.playerNum, done, true);
}

void ControlsScript::CountRepeatedMove(eMoveType move)
{
    ForEachRepeat(*this, [&](AbilityBase& ability, const AbilityModifier& modifier) {
        const std::optional<float> wanted = modifier.ValueOf(eModifierAttribute::MOVE_TYPE_LIST);
        if (wanted && static_cast<int>(*wanted) == static_cast<int>(move)) ++ability.repeatMoveCount;
    });
}

/// Starts abilities for which a move was repeated often enough, and counts anew. Not while another ability of the same
/// category runs.
void ControlsScript::CheckRepeatMoveTrigger()
{
    ForEachRepeat(*this, [&](AbilityBase& ability, const AbilityModifier& modifier) {
        const int wanted = static_cast<int>(modifier.ValueOf(eModifierAttribute::COUNT).value_or(0.0f));
        if (wanted < 1 || ability.repeatMoveCount < wanted ||
            HasRunning(*m_CharacterDetailsRef, ability.m_eAbilityType))
            return;
        ability.repeatMoveCount = 0;
        CharacterAbilities::CheckForAbilityTriggers(*m_CharacterDetailsRef, playerNum,
                                                    eAbilityTriggerType::REPEAT_MOVE);
    });
}

void ControlsScript::PlayIdleMove()
{
    const AbilityBase* ability =
        FindRunning(*opControlsScript->m_CharacterDetailsRef, eAbilityCategoryType::IDLE_AFTER_MOVE);
    if (!ability || ability->Param1() <= 0.0f || std::exchange(isIdleMoveCoroutineRunning, true)) return;
    Det::Scheduler().Schedule(this, "EndIdleMove", {this, &ControlsScript::EndIdleMove}, ability->Param1());
}

void ControlsScript::EndIdleMove()
{
    Det::Scheduler().Cancel(this, "EndIdleMove");
    isIdleMoveCoroutineRunning = false;
}
