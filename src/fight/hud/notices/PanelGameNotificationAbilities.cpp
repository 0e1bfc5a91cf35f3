#include "fight/hud/notices/PanelGameNotificationAbilities.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

using Category = eAbilityCategoryType;

namespace {

constexpr float removalSeconds = 4.0f;

bool IsDebuff(const AbilityBase& ability) { return AbilityBase::GetIsDeBuff(ability.m_eAbilityType); }

/// Returns the ability's name in colour. If it is a debuff, the name of the character who has caused it is added.
/// STUN_LOW_HEALTH has no such name: it dazes fighters because their health is used up, not because of an opponent.
std::string ColoredName(eCharacterNames owner, const AbilityBase& ability)
{
    std::string name = ability.m_isManagerAbility ? GameTexts::GetGameplayAbilityName(ability)
                                                  : GameTexts::GetOwnAbilityName(ability, owner);
    const bool isInflicted = IsDebuff(ability) && ability.m_eAbility != eCharacterAbility::STUN_LOW_HEALTH;
    if (isInflicted && ability.a_charRef && !ability.m_isManagerAbility)
        name = Texts::Format("k_DEBUFF_BY", name, ability.a_charRef->GetNameDisplay());
    const auto* advance = dynamic_cast<const AdvanceAbility*>(&ability);
    if (!advance || !advance->HasOwnIcon()) return GameTexts::GetGameplayAbilityColor(ability.m_eAbilityType, name);
    return "[" + advance->Design().m_OverrideIconColor.ToHex().substr(0, 6) + "]" + name + "[-]";
}

std::string RemovalText(Category category)
{
    const char* key = category == Category::MAX    ? "k_BUFFS_REMOVED"
                      : category == Category::NONE ? "k_DEBUFFS_REMOVED"
                                                   : "k_ABILITY_REMOVED";
    const Category colored = category == Category::NONE ? Category::NO_DEBUFFS : category;
    return GameTexts::GetGameplayAbilityColor(colored, Texts::Get(key));
}

}

void PanelGameNotificationAbilities::Describe(Fields& f) { SKIPPED(f, m_lines, m_notices, m_told); }

void PanelGameNotificationAbilities::Show(eCharacterNames owner, const AbilityBase& ability, float seconds)
{
    Notices notices = Standing();
    const auto known = std::ranges::find(notices, ability.m_eAbility, &Notice::ability);
    const bool isDebuff = IsDebuff(ability);
    if (known != notices.end())
        known->seconds = seconds;
    else
        notices.push_back(
            {ability.m_eAbility, ability.m_eAbilityType, ColoredName(owner, ability), seconds, !isDebuff, isDebuff});
    m_told.Set(std::move(notices));
}

void PanelGameNotificationAbilities::Remove(Category category)
{
    const auto isMeant = [&](const Notice& notice) {
        return category == Category::MAX    ? notice.isBuff
               : category == Category::NONE ? notice.isDebuff
                                            : notice.category == category;
    };
    Notices notices = Standing();
    if (std::erase_if(notices, isMeant) == 0) return;
    notices.push_back({.category = category, .text = RemovalText(category), .seconds = removalSeconds});
    m_told.Set(std::move(notices));
}

void PanelGameNotificationAbilities::Clear() { m_told.Set({}); }

/// Counts down the visible notices, and removes those whose time is over. True if any were removed.
bool PanelGameNotificationAbilities::CountDown(Notices& notices, float seconds) const
{
    for (size_t i = 0; i < std::min(notices.size(), m_lines.size()); ++i) notices[i].seconds -= seconds;
    return std::erase_if(notices, [](const Notice& notice) { return notice.seconds <= 0.0f; }) > 0;
}

PanelGameNotificationAbilities::Notices PanelGameNotificationAbilities::NoticesStillShown() const
{
    Notices notices = m_told.Now();
    CountDown(notices, m_told.Age());
    return notices;
}

/// The notices at this point of the fight. While steps run again after a rewind, these aren't the notices on the
/// screen, but those that the repeated steps have made so far.
PanelGameNotificationAbilities::Notices PanelGameNotificationAbilities::Standing() const
{
    return DeterminismMode::IsResimulating() ? NoticesStillShown() : m_notices;
}

void PanelGameNotificationAbilities::OnFrame()
{
    if (CountDown(m_notices, Time::Delta())) m_told.Set(m_notices);
}

void PanelGameNotificationAbilities::Refresh()
{
    if (m_lines.empty())
        for (Label* line : Object().GetAllInChildren<Label>(true)) m_lines.push_back(line);
    for (size_t i = 0; i < m_lines.size(); ++i) {
        m_lines[i]->Object().Parent()->SetActive(i < m_notices.size()); // also hides the plate behind the text
        m_lines[i]->SetText(i < m_notices.size() ? m_notices[i].text : "");
    }
}
