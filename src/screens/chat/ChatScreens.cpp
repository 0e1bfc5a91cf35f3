/*
 * Registers the chat's components and lists its two popups, each with a function that opens it.
 */
#include "backend/clans/QV_Clan.h"
#include "screens/alliance/MadeUpAlliance.h"
#include "screens/chat/PanelMenuNodeSelectChat.h"
#include "screens/chat/PanelPopupAlliancePrivateChat.h"
#include "ui/framework/popups/Popups.h"

class ChatInput;
class PanelMenuAllianceUserChat;
class PanelMenuAllianceUserChatObject;
class PanelMenuNodeSelectChatObject;

void ChatScreens()
{
    // Only names are needed here, so the declarations above do instead of the headers.
    ComponentTypes::RegisterListed<ChatInput, PanelMenuAllianceUserChat, PanelMenuAllianceUserChatObject,
                                   PanelMenuNodeSelectChatObject>();
    Popups::List<PanelMenuNodeSelectChat>([] { Popups::Open<PanelMenuNodeSelectChat>(); });
    // This popup needs a partner; it takes the last member of the made-up alliance, whose member
    // list must not be empty.
    Popups::List<PanelPopupAlliancePrivateChat>(
        [] { Popups::Open<PanelPopupAlliancePrivateChat>(MadeUpAlliance::Clan()->members.back()); });
}
