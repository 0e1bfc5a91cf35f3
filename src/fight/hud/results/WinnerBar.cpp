/*
 * Copies the winner's state into the widgets: face and name come from the character's details,
 * numbers and bar from the health manager. The values are read once per call, so a later change of
 * health needs another call of Show.
 */
#include "fight/hud/results/WinnerBar.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>

void WinnerBar::Describe(Fields& f) { MEMBERS(f, textureFace, labelName, labelHealth, barHealth); }

void WinnerBar::Show(const ControlsScript* winner)
{
    Object().SetActive(winner != nullptr);
    if (!winner) return;
    const CharacterDetails& details = *winner->m_CharacterDetailsRef;
    const HealthManager& health = *winner->m_healthManager;
    textureFace->SetTexture(PanelMenuSquadObject::GetCharacterTexture(&details));
    labelName->SetText(details.NameDisplay());
    // Rounding up keeps a last bit of health from reading as 0: 0.4 becomes 1. A negative value is
    // raised to 0 first.
    labelHealth->SetText(Text::Format("{0}: {1:n0} / {2:n0}", Texts::Get("k_HEALTH"),
                                      std::ceil(std::max(health.m_CurrentHealth, 0.0f)),
                                      std::ceil(health.m_FullHealth)));
    barHealth->SetValue(health.FactorHealth(), false);
}
