// A simulated impatient player with several input devices: presses twice or two controls at once, plugs a gamepad in
// and out, rotates the screen and changes the language, while links and notifications arrive.
#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <random>
#include <string>

class KeyPlayer;
class SceneObject;

class ManyHands
{
public:
    ManyHands(std::mt19937& dice, KeyPlayer& keys) : m_dice(dice), m_keys(keys) {}

    /// Presses the control, and returns a description of how. Other controls that may cost something aren't pressed by
    /// mistake.
    std::string Press(const SceneObject& wanted, bool (*mayCost)(const SceneObject&));
    /// Presses the control twice within 0.4 seconds. With a finger, the second press lands some millimetres beside the
    /// first.
    std::string PressTwice(const SceneObject& wanted);
    /// Controls that cost or confirm something, and received the second of two presses although the first had only just
    /// opened them.
    const std::string& Unseen() const { return m_unseen; }
    /// Types unexpected text, where a text field has been pressed.
    std::string Write();
    /// Changes the window's size, the language or the like. Returns a description of the change.
    std::string Interrupt();
    /// Whether a text field receives keys that are meant for the window above it.
    static bool IsHeardBelow();

private:
    std::string PressTwice(Vec2 place, int between, float strays, const std::function<void(Vec2, bool)>& hold);
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_dice); }

    std::mt19937& m_dice;
    KeyPlayer& m_keys;
    std::string m_unseen;
};
