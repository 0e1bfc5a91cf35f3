/*
 * Makes the screens and dialogs of the local match known to the menu system. Each screen is tied
 * to the menu state that shows it. Each dialog comes with a function that opens it by itself,
 * filled with made-up content, so no second device is needed to look at it.
 */
#include "localmp/notices/PanelPopupMultiplayerStatus.h"
#include "localmp/transports/DiscoveredPeer.h"
#include "screens/localmp/PanelPopupJoinRequests.h"
#include "screens/localmp/PanelPopupSelectDevice.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

class PanelMenuLocalMpPreFight;
class PanelMenuMultiplayer;
class PanelMenuMultiplayerHostJoin;
class PanelPopupSelectDeviceObject;

// The first device carries no version, so SetDevices lists it as available without a check. The
// second one has to pass the version gate.
static void ShowDevices()
{
    DiscoveredPeer ready{.DeviceName = "Maria", .SessionId = "1", .ProfileIcon = "c:Falcon:3"};
    DiscoveredPeer older{.DeviceName = "Old device", .SessionId = "2", .CarriesPeerVersion = true};
    if (auto popup = Popups::Open<PanelPopupSelectDevice>([](const DiscoveredPeer&) {}, [] {}))
        popup->SetDevices({ready, older});
}

// The second request has only an id, which shows how a row looks without a name and a picture.
static void ShowRequests()
{
    if (auto popup = Popups::Open<PanelPopupJoinRequests>([](const std::string&) {}))
        popup->SetRequests({{.Id = "1", .DisplayName = "Maria", .ProfileIcon = "p:Profile_03"}, {.Id = "2"}});
}

void LocalMpScreens()
{
    ComponentTypes::RegisterListed<PanelPopupSelectDeviceObject>();
    using enum UIManager::MenuState;
    MenuScreens::List<PanelMenuMultiplayer>({.state = LOCAL_MULTIPLAYER});
    MenuScreens::List<PanelMenuMultiplayerHostJoin>({.state = LOCAL_MULTIPLAYER_HOST_JOIN});
    // Both states share one panel. The step of the lobby, not the menu state, decides what the
    // panel shows.
    for (UIManager::MenuState state : {LOCAL_MULTIPLAYER_CHARACTER_SELECT, LOCAL_MULTIPLAYER_PREFIGHT})
        MenuScreens::List<PanelMenuLocalMpPreFight>({.state = state});
    Popups::List<PanelPopupMultiplayerStatus>([] {
        Popups::Open<PanelPopupMultiplayerStatus>(PanelPopupMultiplayerStatus::Message{
            .title = "Title", .text = "Somebody is waited for.", .isWaiting = true});
    });
    Popups::List<PanelPopupSelectDevice>(ShowDevices);
    Popups::List<PanelPopupJoinRequests>(ShowRequests);
}
