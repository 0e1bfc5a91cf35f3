// Makes up what two players press, the same for the same seed on every device: taps, blocks and steps.
#pragma once

#include "determinism/proof/InputRecording.h"

#include <cstdint>

struct SyntheticInputOptions
{
    uint64_t Seed = 1;
    int Frames = 3000;
    float FixedDeltaTime = 0.02f;
    // All times here are numbers of steps. MinGap and MaxGap limit the pause between two actions of a player.
    int MinGap = 12;
    int MaxGap = 36;
    int TapFrames = 2;
    int BlockMinFrames = 20;
    int BlockMaxFrames = 45;
    int MoveMinFrames = 10;
    int MoveMaxFrames = 30;
    int Player2Offset = 9;
    int StartFrame = 0;
    // How often each action comes, relative to the others.
    int TapWeight = 6;
    int BlockWeight = 2;
    int MoveWeight = 2;
    std::string TapAction = "@TAP";
    std::string BlockAction = "@BLOCK";
    // name of the axis that moves the fighters, without the player's "P1" or "P2" before it
    std::string AxisName = "KeyboardHorizontal";
    bool GeneratePlayer1 = true;
    bool GeneratePlayer2 = true;

    /// Returns options with which both players stay close and hit each other.
    static SyntheticInputOptions Contact(uint64_t seed, int frames);
};

class XorShift64
{
public:
    explicit XorShift64(uint64_t seed) : m_state(seed ? seed : Multiplier) {}
    uint64_t Next();
    /// Returns a random number from 0 to n - 1. If only 0 is possible, no random number is used up.
    int NextInt(int n);

private:
    static constexpr uint64_t Multiplier = 0x2545F4914F6CDD1D;
    uint64_t m_state;
};

namespace SyntheticInputGenerator {

/// Makes up a recording. `p1Refs` and `p2Refs` are the inputs of the two players' controllers.
InputRecording Generate(const std::vector<InputRef>& p1Refs, const std::vector<InputRef>& p2Refs,
                        const SyntheticInputOptions& options);

}
