#include "fight/combat/HealthManager.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hud/PanelGameNotification.h"
#include "fight/hud/PanelGamePlayer.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityTriggerType.h"

#include <algorithm>

void HealthManager::SetCharacterControllers(ControlsScript& own) { m_myControlScript = own; }

void HealthManager::InitHealth(int tagTeamIndex)
{
    const CharacterDetails& character = *m_myControlScript->m_CharacterDetailsRef;
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    m_FullHealth = character.m_HealthClassBonus;
    m_CurrentHealth = m_FullHealth * character.m_CurrentHealthFactor;
    m_charBlockPercent = std::lerp(variables.blockPreventMin, variables.blockPreventMax,
                                   std::clamp(character.m_BlockPreventClassBonus, 0.0f, 1.0f));
    m_DamageInFight = m_totalCritDamage = 0.0f;
    m_totalNoOfCrits = 0;
    TagTeamIndex = tagTeamIndex;
}

void HealthManager::ApplyDirectDamage(float amount, bool isDrain, bool isCriticalValid, bool showDamage)
{
    m_TotalDamage = amount;
    LowerHealth();
    Show(showDamage && (!isDrain || isCriticalValid));
}

void HealthManager::LowerHealth()
{
    m_CurrentHealth = std::clamp(m_CurrentHealth - m_TotalDamage, 0.0f, m_FullHealth);
    m_DamageInFight += m_TotalDamage;
    if (FactorHealth() > GameVariables::Instance().GameplayVariables.PIN_HEALTH_QTE) return;
    ControlsScript& attacker = *m_myControlScript->opControlsScript;
    if (KRN::IsInSpecial()) {
        attacker.m_eSavedTriggerForHealth = true;
        return;
    }
    m_myControlScript->m_CharacterDetailsRef->CheckForAbilityTriggers(m_myControlScript->playerNum,
                                                                      eAbilityTriggerType::LOW_HEALTH);
    attacker.m_CharacterDetailsRef->CheckForAbilityTriggers(attacker.playerNum, eAbilityTriggerType::LOW_HEALTH, true);
}

void HealthManager::Show(bool withNumber) const
{
    const int side = m_myControlScript->playerNum, damage = static_cast<int>(m_TotalDamage);
    PanelGamePlayer::OnHealthDamageEvent(side == 1, TagTeamIndex, damage, FactorHealth(), 0.0f);
    if (withNumber) PanelGameNotification::OnUpdateDamageEvent(side, -damage, critDamageDone > 0.0f);
}

void HealthManager::Describe(Fields& f)
{
    MEMBERS(f, m_CurrentHealth, m_FullHealth, m_charBlockPercent, m_QTEDamageBarMult, m_ftueMultiplier, TagTeamIndex,
            m_TotalDamage, critDamageDone, blockDamagePrevented, m_isCriticalDmg, m_DamageInFight, m_totalCritDamage,
            m_totalNoOfCrits, m_myControlScript);
}
