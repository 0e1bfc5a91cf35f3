// Leads a new player through the game. The menu's screens use only this interface; the class that implements it sets
// `current`.
#pragma once

class Guide
{
public:
    virtual ~Guide() = default;
    static inline Guide* current = nullptr;

    /// Leads a player who has never fought into the ring, before the menu is shown. False if the player has fought
    /// before.
    virtual bool LeadsIntoRing() = 0;
    /// Whether there are lessons left. The menu then opens where they begin, even if the player has started the game by
    /// a shortcut to another screen.
    virtual bool LeadsOn() const = 0;
    /// Whether the guide is leading the player through the menu, so that the back button does nothing.
    virtual bool HoldsMenu() const = 0;
    /// Whether nothing is being shown or asked, so that somebody may begin to talk, or lead the player elsewhere.
    virtual bool IsMenuQuiet() const { return true; }
    /// Whether the guide leads a new player from screen to screen. Until it ends, the player can't choose another way,
    /// so no screen should show any.
    static bool IsLeading() { return current && current->HoldsMenu() && current->LeadsOn(); }
    /// Whether the guide is about to leave the open screen.
    virtual bool IsLeadingToOtherScreen() const { return false; }
    /// Whether the guide leads a new player to another screen now. What this screen would offer next can't be used, and
    /// would only flash by.
    static bool IsLeadingAway() { return IsLeading() && current->IsLeadingToOtherScreen(); }
};
