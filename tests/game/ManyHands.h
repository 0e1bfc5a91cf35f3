// Somebody impatient with several devices within reach, to whom much happens: he presses twice or two things at once,
// plugs a gamepad in and out, turns his screen and learns languages, while links and notices come.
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

    /// He tells how. What may cost something is pressed on purpose only.
    std::string Press(const SceneObject& wanted, bool (*mayCost)(const SceneObject&));
    /// The second press follows within 0.4 seconds, and some millimetres beside the first where it is a finger's.
    std::string PressTwice(const SceneObject& wanted);
    /// What costs something or says yes and has heard such a second press, though only the first had brought it.
    const std::string& Unseen() const { return m_unseen; }
    /// Something that nobody expects, where he has pressed a text to write.
    std::string Write();
    /// What comes in between.
    std::string Interrupt();
    /// Whether a text hears keys that are meant for what lies over it.
    static bool IsHeardBelow();

private:
    std::string PressTwice(Vec2 place, int between, float strays, const std::function<void(Vec2, bool)>& hold);
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_dice); }

    std::mt19937& m_dice;
    KeyPlayer& m_keys;
    std::string m_unseen;
};
