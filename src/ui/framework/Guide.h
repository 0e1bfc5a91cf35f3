// Whoever leads a new player through the game, as its screens see him. He installs himself.
#pragma once

class Guide
{
public:
    virtual ~Guide() = default;
    static inline Guide* current = nullptr;

    /// Whoever has never fought goes into the ring before he sees the menu. True: he is on his way.
    virtual bool LeadsIntoRing() = 0;
    /// There is more to show him: the menu opens where that begins, whatever he has opened the game with.
    virtual bool LeadsOn() const = 0;
    /// The guide shows the player the way through the menu: back leads nowhere.
    virtual bool HoldsMenu() const = 0;
    /// Nothing is shown, told or asked: somebody may begin to talk, or lead the player elsewhere.
    virtual bool IsMenuQuiet() const { return true; }
};
