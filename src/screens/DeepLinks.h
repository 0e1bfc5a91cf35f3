// Places of the game that addresses, messages and news lead to: zplkravix://STORE//PACK_1.
#pragma once

#include "ui/framework/UIManager.h"

#include <functional>

enum class UIFeedNavigation : int;
enum class eGameMode : int;

namespace DeepLinks {

/// What is wanted at a place, where it says so.
struct Wish
{
    std::string product; // of the store; for STORE_TAB its view and its section, "1,3"
    std::string event;   // a league
    bool isClose = true; // with a closer look at the product
};

void Follow(const std::string& link);

/// NULL_ where that leads nowhere.
UIManager::MenuState ScreenOf(UIFeedNavigation target);
/// If the place isn't built yet, the player stays on the current screen and is told so.
void Open(UIFeedNavigation target, const Wish& wish = {});

/// To where that is played, and there to the event of the league, where one is meant. Empty where no screen is the
/// place for it.
std::function<void()> WayTo(eGameMode mode, const std::string& league = {});

}
