// A value that belongs to the player, but stands outside of the save: what they have typed, or were about to be shown.
// It is as new again whenever the game begins anew, since the next player on the device may be another person. All
// static texts and lists of screens and modes are such values:
//
//     static OfPlayer<std::string> typed;
//     typed->clear();
#pragma once

#include <functional>

class PlayersValues
{
public:
    /// Called when the game begins anew: ends the values of the present player.
    static void End();

protected:
    static void Add(std::function<void()> end);
};

template <class T> class OfPlayer : PlayersValues
{
public:
    OfPlayer()
    {
        Add([&value = m_value] { value = T(); });
    }
    OfPlayer(const OfPlayer&) = delete;

    T& operator*() const { return m_value; }
    T* operator->() const { return &m_value; }

private:
    T& m_value = *new T(); // never deleted, since other objects may use it until the program ends
};
