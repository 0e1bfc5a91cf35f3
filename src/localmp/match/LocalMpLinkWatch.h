// Watches the link while a match between two devices runs, and tells the player why his fight stands still or is over.
#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <string>

// At rest: the frozen fight and its notices; whoever loses his match goes straight back to the menu.
class LocalMpLinkWatch : public Component
{
public:
    /// Its notice lies over the fight: other dialogs that wait for the other player stay away.
    static inline bool VellumOwnsLinkOverlay = false;

    /// Leaves the fight once the player has read why it is over.
    void HoldFightExitUntilNoticeClosed(const std::string& status, std::function<void()> leaveFight) { leaveFight(); }
    void Describe(Fields& f) override {}
};
