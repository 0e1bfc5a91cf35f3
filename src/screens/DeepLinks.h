// Opens the places of the game that links, messages and news name, such as zplkravix://STORE//PACK_1.
#pragma once

#include "ui/framework/UIManager.h"

#include <functional>

enum class UIFeedNavigation : int;
enum class eGameMode : int;

namespace DeepLinks {

/// What a link, a message or a piece of news asks for at its destination. Empty fields: nothing in particular.
struct Wish
{
    std::string product; // the id of a store product; for STORE_TAB the numbers of its view and section, "1,3"
    std::string event;   // the league whose event is wanted
    bool isClose = true; // whether to show the product close up, with its details open
};

void OpenLink(const std::string& link);

/// Returns the screen to which a link's target leads; NULL_ if the target has no screen.
UIManager::MenuState ScreenOf(UIFeedNavigation target);
/// Opens a target's screen. If the game doesn't have that place yet, the player stays on the current screen and is told
/// so.
void Open(UIFeedNavigation target, const Wish& wish = {});

/// Returns a function that leads to the place where the mode is played, and to the league's event if one is named.
/// Empty if no screen fits.
std::function<void()> OpenerOfMode(eGameMode mode, const std::string& league = {});
}
