#include "fight/combat/HealthManager.h"

#include "engine/base/Fields.h"
#include "fight/controller/ControlsScript.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

void HealthManager::SetCharacterControllers(ControlsScript& own) { m_myControlScript = own; }

void HealthManager::InitHealth(int tagTeamIndex)
{
    const CharacterDetails& character = *m_myControlScript->m_CharacterDetailsRef;
    m_FullHealth = character.m_HealthClassBonus;
    m_CurrentHealth = m_FullHealth * character.m_CurrentHealthFactor;
    TagTeamIndex = tagTeamIndex;
}

void HealthManager::DamageMe(float& damage, Ptr<MoveInfo>, Ptr<Hit>, bool, bool, bool, bool)
{
    m_TotalDamage = std::exchange(damage, 0.0f);
    ApplyDirectDamage(m_TotalDamage, false, false, true);
}

void HealthManager::ApplyDirectDamage(float amount, bool, bool, bool, float)
{
    m_DamageInFight += amount;
    m_CurrentHealth = std::clamp(m_CurrentHealth - amount, 0.0f, m_FullHealth);
}

void HealthManager::Describe(Fields& f)
{
    MEMBERS(f, m_CurrentHealth, m_FullHealth, m_TotalDamage, m_DamageInFight, m_QTEDamageBarMult, m_isCriticalDmg,
            TagTeamIndex, m_myControlScript);
}
