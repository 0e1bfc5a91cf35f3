/*
 * Shows one row for each player who asks to join, and reports the id of the row that is chosen.
 * ShowPopup keeps the callback and clears the list, then each SetRequests replaces the whole
 * content.
 */
#include "screens/localmp/PanelPopupJoinRequests.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "localmp/transports/DiscoveredPeer.h"
#include "screens/localmp/PanelPopupSelectDeviceObject.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupJoinRequests);

void PanelPopupJoinRequests::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, scrollDevices, gridDevices);
    SKIPPED(f, m_accept, m_listedCount);
}

void PanelPopupJoinRequests::ShowPopup(std::function<void(const std::string& requestId)> accept)
{
    m_accept = std::move(accept);
    SetRequests({});
}

void PanelPopupJoinRequests::SetRequests(const std::vector<LocalJoinRequest>& requests)
{
    const auto rows = Rows::MakeRows<PanelPopupSelectDeviceObject>(
        *gridDevices, "03_UI_Assets/Prefabs/Popup/PanelPopupSelectDeviceObject", requests.size());
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i]->EnableRequest(requests[i], [this, id = requests[i].Id] { m_accept(id); });
    gridDevices->Reposition();
    // Stores the new count and compares it with the old one. Going from 2 to 3 requests scrolls
    // back to the start, while 2 after 2 keeps the position, even if the players differ.
    if (std::exchange(m_listedCount, requests.size()) != requests.size()) scrollDevices->ResetPosition();
}
