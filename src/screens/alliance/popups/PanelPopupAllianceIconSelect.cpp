/*
 * Shows the crests in a grid, remembers the number of the marked one and hands it to a callback
 * when the player confirms. Taps on the cells arrive in OnIconSelect, which moves the mark or, for
 * the crest already marked, confirms it as the button does.
 */
#include "screens/alliance/popups/PanelPopupAllianceIconSelect.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "online/AsyncAlliance.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/popups/PanelPopupAllianceIconSelectObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupAllianceIconSelect);

void PanelPopupAllianceIconSelect::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridIcons, &PanelPopupAllianceIconSelect::OnButton_Select);
    SKIPPED(f, _callback, iconIndex, m_crests);
}

void PanelPopupAllianceIconSelect::ShowPopup(int index, IconCallback callback)
{
    constexpr float window = 496.0f;
    _callback = std::move(callback);
    iconIndex = index;
    // The lambda reads iconIndex at each call instead of keeping a copy, so a cell filled after
    // the player has marked another crest shows the current mark.
    Rows::Wrap<PanelPopupAllianceIconSelectObject>(
        *gridIcons, "03_UI_Assets/Prefabs/Popup/PanelPopupAllianceIconSelectObject", window, AsyncAlliance::iconCount,
        [this](PanelPopupAllianceIconSelectObject& cell, int icon) { cell.EnableIcon(icon, icon == iconIndex); });
    StartRoutine(LoadCrests());
}

/// Loads the crests one after another, so that they are ready before the player scrolls to them.
Routine PanelPopupAllianceIconSelect::LoadCrests()
{
    for (int i = 0; i < AsyncAlliance::iconCount; ++i) {
        // The popup holds on to the textures, so they stay loaded for as long as it keeps this
        // list.
        m_crests.push_back(AlliancePictures::Crest(AlliancePictures::CrestName(i)));
        co_await NextFrame();
    }
}

void PanelPopupAllianceIconSelect::OnIconSelect(int index)
{
    if (index == iconIndex) return OnButton_Select();
    iconIndex = index;
    for (auto* cell : gridIcons->Object().GetAllInChildren<PanelPopupAllianceIconSelectObject>(true))
        cell->SelectIcon(cell->Index() == index, false);
}

void PanelPopupAllianceIconSelect::OnButton_Select()
{
    // A negative number means that no crest is marked; the popup then stays open.
    if (iconIndex < 0) return;
    if (_callback) _callback(iconIndex, AlliancePictures::CrestName(iconIndex));
    ClosePopup(true);
}
