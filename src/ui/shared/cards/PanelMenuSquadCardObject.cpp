#include "ui/shared/cards/PanelMenuSquadCardObject.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/ProfilePicture.h"

LISTED_COMPONENT(PanelMenuSquadCardObject);

void PanelMenuSquadCardObject::Describe(Fields& f)
{
    FightCard::Describe(f);
    MEMBERS(f, spriteAdvantageUp, spriteAdvantageDown, objCustomIcon, customProfileIcon, spriteHealth, barHealth,
            barHeal, labelHealth);
    SKIPPED(f, _heal, _advantage);
}

void PanelMenuSquadCardObject::RefreshSquad(const CharacterDetails* details, bool isMine, const std::string& icon)
{
    if (details) {
        FitPlate(GetInfoHeight(details->m_characterRarity, IsTag()));
        ShowHealth(*details);
        if (customProfileIcon) ShowIcon(isMine ? PlayerData::Current().m_customProfileIcon : icon);
    }
    PanelMenuSquadObject::RefreshSquad(details, isMine, icon);
}

void PanelMenuSquadCardObject::ShowIcon(const std::string& icon)
{
    customProfileIcon->SetTexture(ProfilePicture::Called(icon));
    widgetCard->SetActive(icon.empty());
    objCustomIcon->SetActive(!icon.empty());
}

void PanelMenuSquadCardObject::ShowClassAdvantageOnPreFight(const CharacterDetails& details,
                                                            const OpponentData* opponent)
{
    _advantage = opponent ? details.m_ClassBonus : 0;
    const bool isShown = State() == eSquadState::SELECT && GameManager::Mode() != eGameMode::VEXHOLD;
    spriteAdvantageUp->SetEnabled(isShown && _advantage > 0);
    spriteAdvantageDown->SetEnabled(isShown && _advantage < 0);
}

void PanelMenuSquadCardObject::EnableSquadInactive(bool inactive)
{
    PanelMenuSquadObject::EnableSquadInactive(inactive);
    const float light = inactive ? 0.5f : 1.0f;
    const Ref<Widget> dimmed[] = {spriteHealth, barHealth->foreground, barHealth->Get<Widget>()};
    for (const Ref<Widget>& widget : dimmed)
        if (widget) widget->SetColor({light, light, light, 1.0f});
}

// --- Health

void PanelMenuSquadCardObject::ShowHealth(const CharacterDetails& details)
{
    barHealth->SetValue(details.m_CurrentHealthFactor);
    barHeal->SetValue(details.m_Health > 0.0f ? _heal / details.m_Health : 0.0f);
    labelHealth->SetText(details.m_CurrentHealth > 0.0f ? "" : Texts::Get("k_INGAME_KO"));
}

void PanelMenuSquadCardObject::UpdateHeal(float heal)
{
    constexpr Color cyan{0.0f, 1.0f, 1.0f, 1.0f};
    _heal = heal;
    barHeal->SetValue(heal, false);
    labelHealth->SetColor(heal > 0.0f ? cyan : Color());
    labelHealth->SetText(heal > 0.0f || barHealth->Value() > 0.0f ? "" : Texts::Get("k_INGAME_KO"));
}
