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
    const auto rows = Templates::MakeMany<PanelPopupRivalChoiceObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupRivalChoiceObject", gridRivals->Object(), known.size(), "Rival_{0}");
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i]->Init(rivals[static_cast<size_t>(known[i])], i + 1 == rows.size(),
                      [this, index = known[i]] { OnSelectRival(index); });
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
