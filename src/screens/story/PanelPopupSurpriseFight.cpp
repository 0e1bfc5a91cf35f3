#include "screens/story/PanelPopupSurpriseFight.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/CharacterDetails.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupSurpriseFight);

void PanelPopupSurpriseFight::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, objCharacter, labelDesc);
}

void PanelPopupSurpriseFight::ShowPopup(const CharacterDetails& details)
{
    constexpr int lines = 3;
    objCharacter->InitSquad(details, false);
    objCharacter->EnableSquadInfo(details);
    labelDesc->SetText(
        Texts::Format("k_POP_SURPRISE_DESC_" + std::to_string(Random::Range(1, lines + 1)), details.GetNameDisplay()));
}
