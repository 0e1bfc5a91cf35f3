// A player who knows nothing of the game and has a single device. In menus the newcomer presses whatever the screen
// highlights; in a match they do what a person of that skill does, a little late and not always well.
#pragma once

#include "fight/input/FightDeed.h"

#include <memory>
#include <random>

class Newcomer
{
public:
    /// A device and the way in which a player uses it.
    class Hands
    {
    public:
        virtual ~Hands() = default;
        virtual void PressGolden() = 0;
        /// Runs one frame of the deed; presses begin and end by themselves.
        virtual void Do(FightDeed deed, float seconds = 0.05f) = 0;
        /// Closes the text that the player has read in the ring.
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

    /// Skill from 0 to 1: how often the newcomer blocks and hits the coloured zone, and how quickly.
    Newcomer(Device device, float skill, unsigned seed = 1);
    ~Newcomer();

    /// Plays for one frame.
    void Play();
    /// Rests for one frame: the newcomer only lets go of what they hold.
    void Rest() { m_hands->Frame(); }
    static constexpr int longestPress = 90; // frames until every key is released, so that another device may follow

private:
    void Fight();
    void AnswerEvent();
    float Draw(float from, float to) { return std::uniform_real_distribution<float>(from, to)(m_random); }

    std::unique_ptr<Hands> m_hands;
    float m_skill;
    std::mt19937 m_random;
    float m_untilNext = 0.0f; // seconds until the next deed
    bool m_wasAttacked = false;
    float m_blockIn = -1.0f;
};
