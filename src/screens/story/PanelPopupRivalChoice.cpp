#include "screens/story/PanelPopupRivalChoice.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "roster/Warehouse.h"
#include "screens/story/PanelPopupRivalChoiceObject.h"

LISTED_COMPONENT(PanelPopupRivalChoice);

void PanelPopupRivalChoice::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridRivals);
    SKIPPED(f, m_only);
}

/// Lists the rivals. Those whom the roster doesn't know are left out.
void PanelPopupRivalChoice::ShowPopup(const std::vector<SquadInfo>& rivals)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    std::vector<int> known;
    for (int i = 0; i < static_cast<int>(rivals.size()); ++i)
        if (roster.MakeCharacter(rivals[static_cast<size_t>(i)].ID, rivals[static_cast<size_t>(i)].Rarity))
            known.push_back(i);
    const std::string layout = "03_UI_Assets/Prefabs/Popup/PanelPopupRivalChoice";
    for (const int i : known) {
        const bool isLast = i == known.back();
        const auto row = Templates::Make<PanelPopupRivalChoiceObject>(layout + (isLast ? "LastObject" : "Object"),
                                                                      gridRivals->Object());
        row->Init(rivals[static_cast<size_t>(i)], isLast, [this, i] { OnSelectRival(i); });
    }
    gridRivals->Reposition();
    if (known.size() < 2) m_only = known.empty() ? -1 : known.front();
}

/// Chooses the rival at once if there is only one. The player isn't asked then.
void PanelPopupRivalChoice::OnOpened()
{
    if (m_only) OnSelectRival(*m_only);
}

void PanelPopupRivalChoice::OnSelectRival(int index)
{
    callbackTag = std::to_string(index);
    OnButton_Center();
}
