#include "screens/inbox/PanelMenuSocialInbox.h"
#include "ui/framework/MenuScreens.h"

class PanelMenuSocialInboxMessage;
class PanelMenuSocialInboxObject;

void InboxScreens()
{
    ComponentTypes::RegisterListed<PanelMenuSocialInboxMessage, PanelMenuSocialInboxObject>();
    MenuScreens::List<PanelMenuSocialInbox>({.state = UIManager::MenuState::SOCIAL, .freeBelowBar = 0.0f});
}
