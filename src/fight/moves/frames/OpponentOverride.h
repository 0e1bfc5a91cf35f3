// A move that another one forces on the opponent: a thrown fighter moves with the thrower.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "fight/kinds/StandUpOptions.h"

#include <string>
#include <vector>

class Fields;
class MoveInfo;

/// A move for one particular opponent, instead of the general one.
struct CharacterSpecificMoves
{
    Ptr<MoveInfo> move;
    std::string characterName;

    void Describe(Fields& f);
};

struct OpponentOverride
{
    Vec3 position{0.0f}; // where the opponent is pulled to, relative to the attacker
    int castingFrame = 0;
    bool stun = false;
    float stunTime = 0.0f; // frames for which the opponent is stunned
    bool overrideHitAnimations = false;
    bool resetAppliedForces = false; // stops the forces on both fighters
    bool m_dontSetPosition = false;
    StandUpOptions standUpOptions = StandUpOptions::None;
    Ptr<MoveInfo> move; // the forced move; if null, the opponent's move with the name below
    std::string moveName;
    std::vector<CharacterSpecificMoves> characterSpecificMoves;
    bool casted = false;

    void Describe(Fields& f);
};
