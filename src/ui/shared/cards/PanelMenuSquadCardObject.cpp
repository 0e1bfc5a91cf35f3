/*
 * Adds the remaining health and the arrows for a class advantage to a wrestler's card before a
 * fight. Health is drawn again with each refresh that has a wrestler. The arrows depend on
 * State(), so the state has to change before they are set, as EnableSquadSelect does. A null is
 * left to the shared refresh, which logs it.
 */
#include "ui/shared/cards/PanelMenuSquadCardObject.h"

#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

LISTED_COMPONENT(PanelMenuSquadCardObject);

void PanelMenuSquadCardObject::Describe(Fields& f)
{
    FightCard::Describe(f);
    MEMBERS(f, spriteAdvantageUp, spriteAdvantageDown, spriteHealth, barHealth, labelHealth);
    SKIPPED(f, _advantage);
}

void PanelMenuSquadCardObject::RefreshSquad(const CharacterDetails* details)
{
    if (details) {
        FitPlate(GetInfoHeight(details->m_characterRarity, IsTag()));
        ShowHealth(*details);
    }
    PanelMenuSquadObject::RefreshSquad(details);
}

void PanelMenuSquadCardObject::ShowClassAdvantageOnPreFight(const CharacterDetails& details,
                                                            const OpponentData* opponent)
{
    // Without an opponent the bonus counts as 0, and both arrows go out. In SELECT, a bonus of 2
    // shows the up arrow and -1 the down arrow.
    _advantage = opponent ? details.m_ClassBonus : 0;
    const bool isShown = State() == eSquadState::SELECT && GameManager::Mode() != eGameMode::VEXHOLD;
    spriteAdvantageUp->SetEnabled(isShown && _advantage > 0);
    spriteAdvantageDown->SetEnabled(isShown && _advantage < 0);
}

void PanelMenuSquadCardObject::EnableSquadInactive(bool inactive)
{
    PanelMenuSquadObject::EnableSquadInactive(inactive);
    // The list may contain empty references, which the loop skips, but barHealth itself has to
    // exist.
    const Ref<Widget> dimmed[] = {spriteHealth, barHealth->foreground, barHealth->Get<Widget>()};
    for (const Ref<Widget>& widget : dimmed)
        if (widget) widget->SetLight(inactive ? 0.5f : 1.0f);
}

// --- Health

void PanelMenuSquadCardObject::ShowHealth(const CharacterDetails& details)
{
    barHealth->SetValue(details.m_CurrentHealthFactor);
    labelHealth->SetText(details.m_CurrentHealth > 0.0f ? "" : Texts::Get("k_INGAME_KO"));
}
