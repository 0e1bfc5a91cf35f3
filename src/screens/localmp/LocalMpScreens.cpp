#include "localmp/transports/DiscoveredPeer.h"
#include "screens/localmp/PanelPopupJoinRequests.h"
#include "screens/localmp/PanelPopupMultiplayerStatus.h"
#include "screens/localmp/PanelPopupSelectDevice.h"
#include "ui/framework/Popups.h"

class PanelPopupSelectDeviceObject;

static void ShowDevices()
{
    DiscoveredPeer ready{.DeviceName = "Maria", .SessionId = "1", .ProfileIcon = "c:Falcon:3"};
    DiscoveredPeer older{.DeviceName = "Old device", .SessionId = "2", .CarriesPeerVersion = true};
    if (auto popup = Popups::Open<PanelPopupSelectDevice>([](const DiscoveredPeer&) {}, [] {}))
        popup->SetDevices({ready, older});
}

static void ShowRequests()
{
    if (auto popup = Popups::Open<PanelPopupJoinRequests>([](const std::string&) {}))
        popup->SetRequests({{.Id = "1", .DisplayName = "Maria", .ProfileIcon = "p:Profile_03"}, {.Id = "2"}});
}

void LocalMpScreens()
{
    ComponentTypes::RegisterListed<PanelPopupSelectDeviceObject>();
    Popups::List<PanelPopupMultiplayerStatus>(
        [] { Popups::Open<PanelPopupMultiplayerStatus>("Title", "Somebody is waited for."); });
    Popups::List<PanelPopupSelectDevice>(ShowDevices);
    Popups::List<PanelPopupJoinRequests>(ShowRequests);
}
