#include "ui/framework/MenuScreens.h"

class PanelMenuEvents;
class PanelMenuEventsObject;

void EventsScreens()
{
    ComponentTypes::RegisterListed<PanelMenuEventsObject>();
    MenuScreens::List<PanelMenuEvents>({.state = UIManager::MenuState::EVENTS});
}
