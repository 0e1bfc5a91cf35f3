// A player who presses anything at any moment of a fight. Afterwards, the player tries one thing again and again,
// whatever the fighter is doing, until it works. While the computer controls this side, the player presses nothing, and
// waits for the fight to go on.
#pragma once

#include "fight/hands/Hands.h"

#include <functional>
#include <random>

class Card;
class ControlsScript;

class WildHands
{
public:
    WildHands(int player, std::mt19937& dice) : m_player(player), m_dice(dice) {}

    void PressAnything();
    void LetGo() const;

    /// Chooses one action, such as a throw or a special, to try from now on.
    void BeginToTry();
    /// Tries the chosen action. Must be called in each frame.
    void Try();
    bool HasDone() const { return m_deed.isDone(); }
    const char* Tried() const { return m_deed.name; }
    /// Whether the chosen action is a special. A special takes longer, since it costs energy and must reach the
    /// opponent.
    bool TriesSpecial() const { return m_deed.isSpecial; }

private:
    using Wish = Hands::Wish;
    struct Deed
    {
        const char* name;
        Wish wish;
        int what;
        std::function<bool()> isDone;
        bool isSpecial = false;
    };

    int Draw(int count) { return static_cast<int>(m_dice() % static_cast<unsigned>(count)); }
    ControlsScript& Fighter() const;
    void Make(Wish wish, int what = 0) const;
    /// Returns a function that tells whether the fighter has begun a new move with a card that fits.
    std::function<bool()> Plays(bool (*fits)(const Card&)) const;

    int m_player;
    std::mt19937& m_dice;
    Deed m_deed{};
    int m_frame = 0;
};
