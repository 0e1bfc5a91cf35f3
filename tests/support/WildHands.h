// Somebody who presses anything at any moment of a fight, and then one thing again and again, whatever state his
// fighter is in, until that does it. Where the computer leads the side, he only waits for it to fight on.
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

    /// From now on, one thing.
    void BeginToTry();
    /// In each frame.
    void Try();
    bool HasDone() const { return m_deed.isDone(); }
    const char* Tried() const { return m_deed.name; }
    /// It must be paid for, and reach the opponent.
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
    /// A move that he hadn't begun before.
    std::function<bool()> Plays(bool (*fits)(const Card&)) const;

    int m_player;
    std::mt19937& m_dice;
    Deed m_deed{};
    int m_frame = 0;
};
