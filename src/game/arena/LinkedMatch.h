// Two copies of the game find each other and fight a match in lockstep: for `./play --host`, and beside it `./play
// --join`. Without a window the computer plays both sides as fast as possible, and one line shows the result.
#pragma once

#include "localmp/protocol/LocalMpNetConstants.h"

#include <cstdint>
#include <functional>
#include <string>

namespace LinkedMatch {

struct Plan
{
    bool isHost = true;
    std::string hostAddress; // address of the host; empty: another copy of the game on this device
    uint16_t hostPort = LocalMpNetConstants::DefaultConnectPort;
    int seed = 1; // random seed that the host chooses for the match
};

struct Report
{
    bool isGood = false; // whether both devices ended with the same result
    std::string winner;
    int steps = 0;
    uint64_t hash = 0; // hash of the fight's states after all steps
    int rollbacks = 0;
    int depth = 0; // most steps that were run again at once because the other device's inputs came late
    int held = 0;  // number of steps that had to wait for the other device

    /// The report in one line: "winner=Titan steps=4210 hash=... rollbacks=...".
    std::string Line() const;
};
/// Plays a match between two wrestlers drawn at random, without the rest of the game. `tell` is called whenever the
/// session's status changes.
Report Play(const Plan& plan, const std::function<void(const std::string&)>& tell);

}
