// A move that another one forces on the opponent: who is thrown moves with the thrower.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "fight/kinds/StandUpOptions.h"

#include <string>
#include <vector>

class Fields;
class MoveInfo;

/// For one opponent in place of what all others do.
struct CharacterSpecificMoves
{
    Ptr<MoveInfo> move;
    std::string characterName;

    void Describe(Fields& f);
};

struct OpponentOverride
{
    Vec3 position{0.0f}; // where he is pulled to, seen from the attacker
    int castingFrame = 0;
    bool stun = false;
    float stunTime = 0.0f; // frames
    bool overrideHitAnimations = false;
    bool resetAppliedForces = false; // of both
    bool m_dontSetPosition = false;
    StandUpOptions standUpOptions = StandUpOptions::None;
    Ptr<MoveInfo> move; // found among the opponent's by its name where it is absent
    std::string moveName;
    std::vector<CharacterSpecificMoves> characterSpecificMoves;
    bool casted = false;

    void Describe(Fields& f);
};
