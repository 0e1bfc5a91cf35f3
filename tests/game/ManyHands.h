// An impatient player with several devices: presses twice or presses two things at once, plugs a gamepad in and out,
// rotates the screen and changes the language, while links and notifications arrive.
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

    /// Returns a description of the press. What may cost something is only pressed on purpose.
    std::string Press(const SceneObject& wanted, bool (*mayCost)(const SceneObject&));
    /// The second press follows within 0.4 seconds; a finger's second press lands some millimetres beside the first.
    std::string PressTwice(const SceneObject& wanted);
    /// The path of a button that costs something or says yes, and that received such a second press although it had
    /// only appeared after the first one. Empty if there was none.
    const std::string& Unseen() const { return m_unseen; }
    /// Types something unexpected if a text field was pressed.
    std::string Write();
    /// What comes in between.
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
