// A simulated new player who knows nothing of the game and uses a single input device. In menus it presses whatever
// looks like the expected control; in a match it plays at a given skill, a little late and not always well.
#pragma once

#include "fight/input/FightDeed.h"

#include <memory>
#include <random>

class Newcomer
{
public:
    /// An input device, and the presses the simulated player makes on it.
    class Hands
    {
    public:
        virtual ~Hands() = default;
        virtual void PressGolden() = 0;
        /// Presses the key or button for this deed and holds it for this many seconds. It is released by itself.
        virtual void Do(FightDeed deed, float seconds = 0.05f) = 0;
        /// Dismisses the text shown in the ring, for which the same button is used as for pins.
        virtual void GoOn() { Do(FightDeed::Pin); }
        virtual void Frame() {}
    };
    enum class Device
    {
        Keys,
        Mouse,
        Gamepad,
        Touch
    };
    enum class Sense
    {
        None,
        // The player reverses specials. As often as the skill says, the player heeds the fight's hints before the next
        // special; the other ones are begun as soon as there is energy for them.
        Good
    };

    /// Skill from 0 to 1: how often the player blocks attacks and stops the moving marks of pins and specials in the
    /// coloured zone, and how quickly.
    Newcomer(Device device, float skill, unsigned seed = 1, Sense sense = Sense::None);
    ~Newcomer();

    /// Plays one frame.
    void Play();
    /// Plays one frame without new presses: only releases what is held.
    void Rest() { m_hands->Frame(); }
    // frames after which this player has surely released all keys and buttons, so that a test may go on with another
    // device
    static constexpr int longestPress = 90;

private:
    void Fight();
    void Reverse();
    void AnswerEvent();
    float Draw(float from, float to) { return std::uniform_real_distribution<float>(from, to)(m_random); }

    std::unique_ptr<Hands> m_hands;
    float m_skill;
    Sense m_sense;
    std::mt19937 m_random;
    float m_untilNext = 0.0f; // seconds until the simulated player acts again
    bool m_wasAttacked = false, m_wasOffered = false;
    bool m_isWary = false; // heeds the fight's hints before the next special
    float m_reverseIn = -1.0f;
    float m_blockIn = -1.0f;
};
