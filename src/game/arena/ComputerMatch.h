// A whole match of the computer against itself, as fast as possible: for tuning and testing the game, and for `./play
// --match`.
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
    Pairing::Teams wrestlers; // names of the wrestlers; empty: drawn at random
    std::array<int, 2> difficulties{50, 50};
    // keys pressed by a simulated player of the first side (PressedKeys); empty: the computer plays it
    std::string keys;
    // name of the computer player, trained by machine learning, that plays one side; empty: both sides are played by
    // the computer's rules
    std::string agent;
    int agentSide = 2;
    std::string experience; // a file for the agent's experience, which is used for training
};

struct MatchReport
{
    /// Statistics of one side.
    struct Side
    {
        int strikes = 0;
        int blows = 0; // number of moves that have hit the opponent
        int blocks = 0;
        int specials = 0;
        int signatures = 0; // how many of the specials were signatures
        int supers = 0;
        int together = 0; // number of specials that two partners did together
        int reversals = 0;
        int tags = 0;
    };
    // whether the match ended; for a recorded match also whether playing it again gave the same result
    bool isGood = false;
    Pairing::Teams wrestlers;
    std::string winner; // the winning side's fighter in the ring at the end
    int winningSide = 0;
    std::string by;
    int steps = 0;
    uint64_t hash = 0; // hash of the fight's states after all steps
    float seconds = 0.0f;
    int rollbacks = 0;
    std::array<Side, 2> sides;
    std::set<std::string> moves;
    std::map<std::string, int> specials; // how often each special was played, by name
    float idleSeconds = 0.0f;            // seconds in which neither fighter did anything
    int leadChanges = 0;
    // how far the middle between the two fighters has moved to the left and to the right, in metres from the ring's
    // middle
    float leftmost = 0.0f, rightmost = 0.0f;

    int Hits() const { return sides[0].blows + sides[1].blows; }
    /// The report in one line: "winner=Titan by=pin steps=4210 hash=... seconds=...".
    std::string Line() const;
};

namespace ComputerMatch {

/// Plays a match. The same plan always gives the same match, with or without rewinds.
MatchReport Play(const MatchPlan& plan);
/// Plays and records a match, then plays the recording and goes back up to eight steps after each step. The report
/// describes the second match; if everything went well, its hash is that of the first one.
MatchReport PlayWithRewinds(const MatchPlan& plan);

}
