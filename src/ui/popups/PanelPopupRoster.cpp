/*
 * Builds a scrolling list with one row for each roster entry. The title and the count are set
 * first, then the rows are made from a template under the grid, and row i is filled from entry i,
 * so the list keeps the order of the entries.
 */
#include "ui/popups/PanelPopupRoster.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/popups/PanelPopupRosterObject.h"

LISTED_COMPONENT(PanelPopupRoster);

void PanelPopupRoster::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelCount, scrollWrestlers, gridWrestlers);
}

void PanelPopupRoster::ShowPopup(const std::string& title, const std::vector<RosterEntry>& entries)
{
    labelTitle->SetText(title);
    labelCount->SetText(Texts::Format("k_ROSTER_COUNT", entries.size()));
    auto rows = Templates::MakeMany<PanelPopupRosterObject>("03_UI_Assets/Prefabs/Popup/PanelPopupRosterObject",
                                                            gridWrestlers->Object(), entries.size(), "Wrestler_{0:D2}");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->ShowEntry(entries[i]);
    // The rows get their places before the scroll view is reset, so that it starts over with the
    // finished list.
    gridWrestlers->Reposition();
    scrollWrestlers->ResetPosition();
}
