// A whole match of the computer against itself, as fast as it can be: to tune the game by, to test it, and for whoever
// types `./play --match`.
#pragma once

#include "determinism/run/DeterminismArmFile.h"
#include "game/arena/Pairing.h"

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>

struct MatchPlan
{
    int seed = 1;
    Pairing::Teams wrestlers; // any where nothing is said
    std::array<int, 2> difficulties{50, 50};
    std::string agent; // the learned one who plays a side; empty: the rules do
    int agentSide = 2;
    std::string experience; // a file for what he went through, from which he learns
};

struct MatchReport
{
    /// What one of them has done.
    struct Side
    {
        int strikes = 0;
        int blows = 0; // that hit
        int blocks = 0;
        int specials = 0;
        int signatures = 0; // of these specials
        int supers = 0;
        int together = 0; // with a partner
        int reversals = 0;
        int tags = 0;
    };
    bool isGood = false; // it came to an end, and to the same one when it was played again
    Pairing::Teams wrestlers;
    std::string winner; // who was in the ring at the end
    int winningSide = 0;
    std::string by;
    int steps = 0;
    uint64_t hash = 0; // of all steps
    float seconds = 0.0f;
    int rollbacks = 0;
    std::array<Side, 2> sides;
    std::set<std::string> moves;
    std::map<std::string, int> specials; // how often each came
    float idleSeconds = 0.0f;            // in which neither of them did anything
    int leadChanges = 0;
    float leftmost = 0.0f, rightmost = 0.0f; // metres from the ring's middle that the fight has come, between both

    int Hits() const { return sides[0].blows + sides[1].blows; }
    /// "winner=Titan by=pin steps=4210 hash=... seconds=..."
    std::string Line() const;
};

namespace ComputerMatch {

/// The same plan gives the same match, with rewinds or without.
MatchReport Play(const MatchPlan& plan);
/// Plays and records it, then plays the recording and goes back up to eight steps after each one. The report is the
/// second match's; its hash is that of the first one where all went well.
MatchReport PlayWithRewinds(const MatchPlan& plan);

}
