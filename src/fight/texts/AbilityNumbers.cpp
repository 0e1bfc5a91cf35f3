/*
 * Works out the numbers that an ability's texts show. The constructor copies the ability and
 * applies enhancements and team bonuses to the copy, so the original keeps its values; the getters
 * read that copy and add talents where they aren't yet included. The view is held by reference and
 * must outlive this object.
 */
#include "fight/texts/AbilityNumbers.h"

#include "fight/abilities/character/CharacterAbilities.h"

#include <algorithm>
#include <cmath>

AbilityNumbers::AbilityNumbers(const AbilityView& view)
    : m_view(view), m_inFight(static_cast<const AbilityDefinition&>(view.ability))
{
    m_inFight.CopyValuesFrom(view.ability);
    // Without synergy the copy keeps the ability's own values, but Strength and Seconds may still
    // add talents.
    if (!view.useSynergy) return;
    const eEnhancementPlayer side = view.isPlayer ? eEnhancementPlayer::PLAYER : eEnhancementPlayer::AI;
    for (const EnhancementData& enhancement : view.enhancements)
        if (enhancement.IsFor(side)) CharacterAbilities::Enhance(m_inFight, enhancement);
    CharacterAbilities::AdjustForTeam(m_inFight, view.character);
}

// Returns the ability's strength. The values of a running ability already include talents.

float AbilityNumbers::Strength() const
{
    // A factor other than 1 means that talents are already in the value; adding them again would
    // count them twice.
    const bool isDone = !m_view.useTalents || m_view.ability.m_raisedByTalents != 1.0f;
    const float own = m_inFight.Param1();
    return isDone ? own : m_inFight.ParamWithTalents(m_view.isPlayer ? 1 : 2, own);
}

float AbilityNumbers::Seconds() const
{
    const bool isDone = !m_view.useTalents || m_view.ability.isDurationReductionTalentActive;
    const float own = m_inFight.Duration();
    return isDone ? own : m_inFight.DurationWithTalents(m_view.isPlayer ? 1 : 2, own);
}

float AbilityNumbers::Chance() const { return Readable(std::clamp(m_inFight.Probability(), 0.0f, 100.0f)); }

float AbilityNumbers::Readable(float percent)
{
    // 9.5 stays 9.5, while 37.6 becomes 38.
    constexpr float small = 10.0f;
    return std::abs(percent) < small ? percent : std::round(percent);
}
