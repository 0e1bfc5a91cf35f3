// Somebody who knows nothing of the game and has one device in his hands. In menus he presses whatever looks as if the
// screen hoped for it; in a match he does what a person of his skill does, a little late and not always well.
#pragma once

#include "fight/input/FightDeed.h"

#include <memory>
#include <random>

class Newcomer
{
public:
    /// A device, and what somebody does with it.
    class Hands
    {
    public:
        virtual ~Hands() = default;
        virtual void PressGolden() = 0;
        /// One frame of it: presses begin and end by themselves.
        virtual void Do(FightDeed deed, float seconds = 0.05f) = 0;
        /// He has read what he is told in the ring.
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

    /// Skill from 0 to 1: how often he blocks and hits the coloured zone, and how quickly.
    Newcomer(Device device, float skill, unsigned seed = 1);
    ~Newcomer();

    /// One frame's worth.
    void Play();
    /// Likewise: he only lets go of what he holds.
    void Rest() { m_hands->Frame(); }
    static constexpr int longestPress = 90; // frames until he has let go of everything: another device may follow

private:
    void Fight();
    void AnswerEvent();
    float Draw(float from, float to) { return std::uniform_real_distribution<float>(from, to)(m_random); }

    std::unique_ptr<Hands> m_hands;
    float m_skill;
    std::mt19937 m_random;
    float m_untilNext = 0.0f; // seconds
    bool m_wasAttacked = false;
    float m_blockIn = -1.0f;
};
