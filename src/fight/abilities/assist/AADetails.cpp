#include "fight/abilities/assist/AADetails.h"

#include "engine/base/Fields.h"
#include "fight/abilities/assist/AssistAbilityCard.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/teams/TagPlayer.h"

#include <algorithm>

bool AADetails::IsPlayer() const { return TagPlayerRef->m_isPlayer; }

const AssistAbility* AADetails::GetAbility(AssistAbility::eCategory category, AssistAbility::eSubType subType) const
{
    const auto found = std::ranges::find_if(AAList, [&](const AssistAbility& ability) {
        return ability.m_Category == category && ability.m_SubType == subType;
    });
    return found == AAList.end() || !found->IsValid() ? nullptr : &*found;
}

void AADetails::AddBarUnits(float part)
{
    AABarProgress = std::clamp(AABarProgress + part, 0.0f, 1.0f);
    AssistAbilityManager::OnAABarUnitsChanged(*this);
}

void AADetails::ResetBar()
{
    AABarProgress = 0.0f;
    AssistAbilityManager::OnAABarUnitsChanged(*this);
}

void AADetails::Describe(Fields& f) { MEMBERS(f, TagPlayerRef, AAList, m_eAABarFillRate, AABarProgress, nextCheck); }
