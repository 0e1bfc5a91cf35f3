// Draws the fight of a lockstep match at least 60 times a second, and measures how well that goes.
#pragma once

#include <string>

class LocalMpFightFrameRate
{
public:
    static constexpr const char* No60FileName = "localmp-lockstep-no60fps.on";
    static constexpr int FightFps = 60;
    static constexpr float SpikeSeconds = 0.05f; // the log says what took the time in frames that are longer than this

    static void StartMatch();
    /// Called once for each frame of the fight, with its length in seconds.
    static void Measure(float seconds);
    /// Gives the game back its own frame rate.
    static void PutBack();
    /// Describes how smoothly the latest match was drawn, for the match's log.
    static std::string Describe();
};
