// Each start of an ability adds a stack with its own time; the ability runs as long as one stack is left.
#include "core/balancing/GameVariables.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/AbilityEvents.h"
#include "services/logging/GameLog.h"

bool AbilityBase::IsStun() const
{
    return m_eAbility == eCharacterAbility::STUN || m_eAbility == eCharacterAbility::STUN_LOW_HEALTH ||
           m_eAbility == eCharacterAbility::STUN_OPP_CLASS;
}

/// If this ability is a buff or a stun, applies the talents that change how long it lasts: once, for any number of
/// stacks.
void AbilityBase::ApplyDurationTalents()
{
    const bool isBuff = GetIsBuff() && !isPassive;
    if (isDurationReductionTalentActive || (!isBuff && !IsStun())) return;
    durationBeforeTalentApplication = m_durationLerped;
    isDurationReductionTalentActive = true;
    m_durationLerped = DurationWithTalents(m_PlayerNum, m_durationLerped);
    if (isBuff)
        Talents::ShowNotice(m_PlayerNum == 1 ? 2 : 1, eTalentType::REDUCE_ACTIVE_BUFF_DURATION,
                            eTalentNotification::TALENT_ACTIVE_BUFF_REDUCE_TIME);
}

void AbilityBase::AddStack()
{
    ApplyDurationTalents();
    if (m_eAbility == eCharacterAbility::PIN_NO_LAST_CHANCE)
        m_durationLerped = Duration() + GameVariables::Instance().AbilityVariables.PIN_ABILITY_DURATION_EXT;
    m_ActiveTimers.emplace_back(Duration());
    m_IsActive = true;
}

/// Counts down the time of all stacks. When one has run out, the next one moves into its place and isn't counted down
/// in this step. That has to stay so, or recorded fights would end differently.
void AbilityBase::StepTimers(float step)
{
    for (size_t i = 0; i < m_ActiveTimers.size(); ++i) {
        if (m_ActiveTimers[i].Step(step)) continue;
        m_ActiveTimers.erase(m_ActiveTimers.begin() + static_cast<std::ptrdiff_t>(i));
        if (m_ActiveTimers.empty()) StopAbility(false);
        AbilityEvents::OnActiveAbilityUpdateEvent(m_PlayerNum, this);
    }
}

bool AbilityBase::RemoveAbilityStacks(int count)
{
    if (count < 0 || m_ActiveTimers.size() < static_cast<size_t>(count)) {
        GameLog::Error("INCORRECT REQUEST TO REMOVE ABILITY STACKS");
        return false;
    }
    m_ActiveTimers.resize(m_ActiveTimers.size() - static_cast<size_t>(count));
    if (m_ActiveTimers.empty()) StopAbility(false);
    AbilityEvents::OnActiveAbilityUpdateEvent(m_PlayerNum, this);
    return true;
}

/// Triggers abilities that wait until this one has a certain number of stacks.
void AbilityBase::CheckAbilityStacks()
{
    if (m_bIsAdvanceAbility) return;
    const int stacks = CountStacks(*Owner().m_CharacterDetailsRef, m_eAbility);
    if (stacks == 0) return;
    for (int player : {1, 2})
        CharacterAbilities::CheckForAbilityTriggers(*FighterOf(player).m_CharacterDetailsRef, player,
                                                    eAbilityTriggerType::STACKS, player == 2, -1.0f, false, m_eAbility,
                                                    stacks);
    AdvanceAbility::OnCapturedStackEvent(eAdvanceAbilityTriggerType::STACKS, 1, m_eAbility, stacks);
    AdvanceAbility::OnCapturedStackEvent(eAdvanceAbilityTriggerType::OPP_STACKS, 2, m_eAbility, stacks);
}
