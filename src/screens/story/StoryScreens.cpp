#include "ui/framework/MenuScreens.h"

class PanelMenuStory;

void StoryScreens() { MenuScreens::List<PanelMenuStory>({.state = UIManager::MenuState::STORY}); }
