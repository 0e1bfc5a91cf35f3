/*
 * Opens the same popup for two purposes, each with its own heading: a node's choices, or the
 * enhancements of one side. The rows come from PanelPopUpEnhancementChoicesObject, which also
 * handles taps, so this class only sets the texts and lays out the grid.
 */
#include "screens/nodemap/popups/PanelPopUpEnhancementChoices.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeNode.h"
#include "screens/nodemap/popups/PanelPopUpEnhancementChoicesObject.h"

LISTED_COMPONENT(PanelPopUpEnhancementChoices);

void PanelPopUpEnhancementChoices::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, gridActive);
}

// Both arguments are keys of texts, not the texts themselves.
void PanelPopUpEnhancementChoices::Begin(const char* title, const char* info)
{
    labelTitle->SetText(Texts::Get(title));
    labelInfo->SetText(Texts::Get(info));
}

void PanelPopUpEnhancementChoices::ShowPopup(const std::shared_ptr<EpisodeNode>& node, bool isOpen)
{
    Begin("k_USER_ENHANCE_POPUP_TITLE", "k_USER_ENHANCE_POPUP_INFO");
    PanelPopUpEnhancementChoicesObject::AddChoices(*gridActive, node, isOpen);
    // Only after the rows have been added, so that they are part of the layout.
    gridActive->Reposition();
}

void PanelPopUpEnhancementChoices::ShowPopup(const std::vector<EnhancementData>& ofSide)
{
    Begin("k_MATCH_ENHANCEMENTS_HEADER", "k_MATCH_ENHANCEMENTS_INFO");
    PanelPopUpEnhancementChoicesObject::AddActive(*gridActive, ofSide);
    gridActive->Reposition();
}
