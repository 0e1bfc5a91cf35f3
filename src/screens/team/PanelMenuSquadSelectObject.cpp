/*
 * Fills one slot with a wrestler's card and passes a tap on to OnSelect only while there is no
 * refusal. EnableSelect shows or hides the slot, stores the eligibility and links the card's tap
 * to OnButton_Select, which checks that eligibility again. HighlightSelect animates the slot
 * independently of this.
 */
#include "screens/team/PanelMenuSquadSelectObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelMenuSquadSelectObject);

void PanelMenuSquadSelectObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, objSquad, spriteSelected, objRefusal, labelRefusal, &PanelMenuSquadSelectObject::OnButton_Select);
    SKIPPED(f, OnSelect, m_card, m_isEligible);
}

void PanelMenuSquadSelectObject::EnableSelect(const CharacterDetails* details, const OpponentData* opponent,
                                              const std::string& refusal)
{
    Object().SetActive(details != nullptr);
    m_isEligible = refusal.empty();
    if (!details) return;
    // The card is built for the first wrestler only; later calls refill the same one instead of
    // stacking another under objSquad.
    if (!m_card)
        m_card = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadCardObject",
                                                           *objSquad, 1, "Squad")
                     .front();
    m_card->InitSquad(details->m_eNames, details->m_characterRarity, true);
    m_card->EnableSquadSelect(*details, opponent);
    m_card->EnableSquadInactive(!m_isEligible);
    objRefusal->SetActive(!m_isEligible);
    labelRefusal->SetText(refusal);
    m_card->OnSelect = [this] { OnButton_Select(); };
}

void PanelMenuSquadSelectObject::HighlightSelect(bool highlight, bool instant)
{
    constexpr float seconds = 0.125f, larger = 1.08f;
    // With `instant`, both tweens last zero seconds. Otherwise scale 1.08 and alpha 1 are reached
    // together after 0.125 seconds.
    TweenScale::Begin(Object(), instant ? 0.0f : seconds, Vec3(highlight ? larger : 1.0f));
    TweenAlpha::Begin(spriteSelected->Object(), instant ? 0.0f : seconds, highlight ? 1.0f : 0.0f);
}

void PanelMenuSquadSelectObject::OnButton_Select()
{
    if (m_isEligible && OnSelect) OnSelect();
}
