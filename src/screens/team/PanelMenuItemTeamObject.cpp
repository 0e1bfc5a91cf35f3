#include "screens/team/PanelMenuItemTeamObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Consumables.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuItemTeamObject);

void PanelMenuItemTeamObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, objSquad, barHealth, barHealed, spriteSelected, &PanelMenuItemTeamObject::OnButton_Select);
    SKIPPED(f, OnSelect, m_character, m_card);
}

void PanelMenuItemTeamObject::EnableTeam(const CharacterDetails* character)
{
    m_character = character;
    Object().SetActive(character != nullptr);
    if (!character) return;
    if (!m_card)
        m_card = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadSmallObject",
                                                           *objSquad, 1, "Squad")
                     .front();
    m_card->InitSquad(character->m_eNames, character->m_characterRarity, true);
    m_card->EnableSquadSelect(*character, nullptr);
    m_card->OnSelect = [this] { OnButton_Select(); };
    RefreshTeam({}, 0);
}

void PanelMenuItemTeamObject::SelectTeam(bool select, bool instant)
{
    TweenAlpha::Begin(spriteSelected->Object(), instant ? 0.0f : 0.125f, select ? 1.0f : 0.0f);
}

float PanelMenuItemTeamObject::HealthAfter(const CharacterDetails& character, const ItemInfo& kit, int amount)
{
    const bool isDown = character.m_CurrentHealth <= 0.0f;
    if (amount < 1 || isDown != HealReviveKit::GetHealKitRevive(static_cast<eHealKitType>(kit.Subtype1)))
        return character.m_CurrentHealth;
    const bool isPart = kit.Subtype2 == static_cast<int>(eHealKitValueType::HEALTH_PERCENTAGE);
    const float given = static_cast<float>(amount * kit.Value) * (isPart ? character.m_Health / 100.0f : 1.0f);
    return std::min(std::max(character.m_CurrentHealth, 0.0f) + given, character.m_Health);
}

void PanelMenuItemTeamObject::RefreshTeam(const ItemInfo& kit, int amount)
{
    if (!m_character) return;
    const auto part = [&](float health) { return std::clamp(health / m_character->m_Health, 0.0f, 1.0f); };
    barHealth->SetValue(part(m_character->m_CurrentHealth));
    barHealed->SetValue(part(HealthAfter(*m_character, kit, amount)));
}

void PanelMenuItemTeamObject::OnButton_Select()
{
    if (OnSelect) OnSelect();
}
