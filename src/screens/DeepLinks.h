// Places of the game that addresses and messages lead to: zplkravix://STORE//PACK_1.
#pragma once

#include "ui/framework/UIManager.h"

enum class UIFeedNavigation : int;

namespace DeepLinks {

void Follow(const std::string& link);

/// NULL_ where that leads nowhere.
UIManager::MenuState ScreenOf(UIFeedNavigation target);
/// At the tab that it means; in the store, with a product where one is named.
void Open(UIFeedNavigation target, const std::string& productID);

}
