// Two copies of the game meet by themselves and fight a match in lockstep: for `./play --host`, and beside it
// `./play --join`. Without a window both play by themselves, as fast as they can, and one line tells how it went.
#pragma once

#include "localmp/protocol/LocalMpNetConstants.h"

#include <cstdint>
#include <functional>
#include <string>

namespace LinkedMatch {

struct Plan
{
    bool isHost = true;
    std::string hostAddress; // empty: the other copy on this device
    uint16_t hostPort = LocalMpNetConstants::DefaultConnectPort;
    int seed = 1; // which match it is, by the host
};

struct Report
{
    bool isGood = false; // both have come to the same end
    std::string winner;
    int steps = 0;
    uint64_t hash = 0; // of all steps
    int rollbacks = 0;
    int depth = 0; // of the deepest, in steps
    int held = 0;  // steps that had to wait

    /// "winner=Titan steps=4210 hash=... rollbacks=..."
    std::string Line() const;
};
/// Without the game around it, between two wrestlers who are drawn. Whoever is told hears the session's status whenever
/// it changes.
Report Play(const Plan& plan, const std::function<void(const std::string&)>& tell);

}
