#include "ui/framework/MenuScreens.h"

class PanelMenuStory;
class PanelMenuStoryModeObject;

void StoryScreens()
{
    ComponentTypes::RegisterListed<PanelMenuStoryModeObject>();
    MenuScreens::List<PanelMenuStory>({.state = UIManager::MenuState::STORY});
}
