// Leads a new player through the game. This interface is what the menu's screens need of it; the guide sets `current`
// itself.
#pragma once

class Guide
{
public:
    virtual ~Guide() = default;
    static inline Guide* current = nullptr;

    /// Leads a player who has never fought into the ring, before the menu is shown. False if the player has fought
    /// before.
    virtual bool LeadsIntoRing() = 0;
    /// Whether there is more to teach. The menu then opens where the lessons begin, even if a shortcut led elsewhere.
    virtual bool LeadsOn() const = 0;
    /// Whether the guide is leading the player through the menu, so that the back button does nothing.
    virtual bool HoldsMenu() const = 0;
    /// Whether nothing is being shown or asked, so that somebody may begin to talk, or lead the player elsewhere.
    virtual bool IsMenuQuiet() const { return true; }
};
