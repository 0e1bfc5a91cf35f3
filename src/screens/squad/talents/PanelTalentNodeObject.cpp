/*
 * Draws one talent of the tree and opens its popup on a tap. Show derives the look from the
 * place's level and whether it is open, and stores the place for OnButton_Select, so Show has to
 * come before the first tap.
 */
#include "screens/squad/talents/PanelTalentNodeObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/squad/talents/PanelPopupTalentProgression.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelTalentNodeObject);

void PanelTalentNodeObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, bg, IconSprite, NodeNameLabel, labelLevel, progressBar, GoldBorderSprite, SilverBorderGlowSprite,
            objOverlay, NewTag, &PanelTalentNodeObject::OnButton_Select);
    SKIPPED(f, m_place);
}

void PanelTalentNodeObject::Show(const TalentPlace& place, Color category, bool isNew)
{
    constexpr Color closed{0.35f, 0.4f, 0.52f, 1.0f};
    const int level = place.Level(), most = place.MaxLevel();
    m_place = place;
    bg->SetColor(place.IsOpen() ? category : closed);
    IconSprite->SetSpriteName(TalentPlace::IconOf(place.category));
    NodeNameLabel->SetText(place.Title());
    labelLevel->SetText(Text::Format("{0}/{1}", level, most));
    // Level 2 of 5 gives 0.4. Without the casts, integer division would give 0 for each level
    // below the last.
    progressBar->SetValue(static_cast<float>(level) / static_cast<float>(most));
    GoldBorderSprite->SetActive(level == most);
    // Never shown together with the gold border, which needs the last level. A closed talent below
    // its last level has neither.
    SilverBorderGlowSprite->SetActive(place.IsOpen() && level < most);
    objOverlay->SetActive(!place.IsOpen());
    NewTag->SetActive(isNew);
}

void PanelTalentNodeObject::OnButton_Select() { Popups::Open<PanelPopupTalentProgression>(m_place); }
