#include "fight/hud/notices/PanelGameNotificationAbilities.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/texts/AbilityTexts.h"

#include <algorithm>

using Category = eAbilityCategoryType;

namespace {

constexpr float removalSeconds = 4.0f;

std::string ColoredName(eCharacterNames owner, const AbilityBase& ability)
{
    const std::string name = GameTexts::GetOwnAbilityName(ability, owner);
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

void PanelGameNotificationAbilities::Describe(Fields& f) { SKIPPED(f, m_lines, m_notices); }

void PanelGameNotificationAbilities::Show(eCharacterNames owner, const AbilityBase& ability, float seconds)
{
    const auto known = std::ranges::find(m_notices, ability.m_eAbility, &Notice::ability);
    if (known != m_notices.end()) {
        known->seconds = seconds;
        return;
    }
    const bool isDebuff = AbilityBase::GetAbilityPlayer(ability.m_eAbilityType, 1) != 1;
    m_notices.push_back(
        {ability.m_eAbility, ability.m_eAbilityType, ColoredName(owner, ability), seconds, !isDebuff, isDebuff});
    Refresh();
}

void PanelGameNotificationAbilities::Remove(Category category)
{
    const auto isMeant = [&](const Notice& notice) {
        return category == Category::MAX    ? notice.isBuff
               : category == Category::NONE ? notice.isDebuff
                                            : notice.category == category;
    };
    if (std::erase_if(m_notices, isMeant) == 0) return;
    m_notices.push_back({.category = category, .text = RemovalText(category), .seconds = removalSeconds});
    Refresh();
}

void PanelGameNotificationAbilities::Clear()
{
    m_notices.clear();
    Refresh();
}

void PanelGameNotificationAbilities::OnFrame()
{
    for (size_t i = 0; i < std::min(m_notices.size(), m_lines.size()); ++i) m_notices[i].seconds -= Time::Delta();
    if (std::erase_if(m_notices, [](const Notice& notice) { return notice.seconds <= 0.0f; }) > 0) Refresh();
}

void PanelGameNotificationAbilities::Refresh()
{
    if (m_lines.empty())
        for (Label* line : Object().GetAllInChildren<Label>(true)) m_lines.push_back(line);
    for (size_t i = 0; i < m_lines.size(); ++i) {
        m_lines[i]->Object().Parent()->SetActive(i < m_notices.size()); // with the plate behind it
        m_lines[i]->SetText(i < m_notices.size() ? m_notices[i].text : "");
    }
}
