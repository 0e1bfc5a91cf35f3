#include "screens/team/popups/PanelPopupClassAdvantage.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/texts/GameNames.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupClassAdvantage);
LISTED_COMPONENT(PanelPopupClassAdvantageObject);

void PanelPopupClassAdvantage::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridClasses);
}
void PanelPopupClassAdvantageObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, spriteClass, spriteBeaten, labelClass, labelBeaten);
}

void PanelPopupClassAdvantage::ShowPopup()
{
    std::vector<std::pair<eCharacterColors, eCharacterColors>> pairs;
    for (int own = 1; own < static_cast<int>(eCharacterColors::MAX); ++own)
        for (int other = 1; other < static_cast<int>(eCharacterColors::MAX); ++other)
            if (const std::pair pair{static_cast<eCharacterColors>(own), static_cast<eCharacterColors>(other)};
                CharacterDetails::checkClassBonus(pair.first, pair.second) > 0)
                pairs.push_back(pair);
    const auto rows = Templates::MakeMany<PanelPopupClassAdvantageObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupClassAdvantageObject", gridClasses->Object(), pairs.size(), "Class_{0}");
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto& [own, beaten] = pairs[i];
        rows[i]->spriteClass->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(own));
        rows[i]->labelClass->SetText(GameTexts::GetClassName(own));
        rows[i]->spriteBeaten->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(beaten));
        rows[i]->labelBeaten->SetText(GameTexts::GetClassName(beaten));
    }
    gridClasses->Reposition();
}
