#include "backend/clans/QV_Clan.h"
#include "screens/alliance/MadeUpAlliance.h"
#include "screens/chat/PanelPopupAlliancePrivateChat.h"
#include "ui/framework/popups/Popups.h"

class ChatInput;
class PanelMenuAllianceUserChat;
class PanelMenuAllianceUserChatObject;

void ChatScreens()
{
    ComponentTypes::RegisterListed<ChatInput, PanelMenuAllianceUserChat, PanelMenuAllianceUserChatObject>();
    Popups::List<PanelPopupAlliancePrivateChat>(
        [] { Popups::Open<PanelPopupAlliancePrivateChat>(MadeUpAlliance::Clan()->members.back()); });
}
