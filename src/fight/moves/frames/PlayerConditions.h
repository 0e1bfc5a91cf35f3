// The states in which a fighter can begin a move, or be hit. An empty list allows all.
#pragma once

#include "fight/kinds/BasicMoveReference.h"
#include "fight/kinds/PossibleStates.h"

#include <vector>

class Fields;

/// One of the allowed states. The range of the opponent's distance is in percent of the longest possible distance, that
/// of the jump in percent of the whole jump.
struct PossibleMoveStates
{
    PossibleStates possibleState = PossibleStates::Stand;
    int jumpArcBegins = 0;
    int jumpArcEnds = 100;
    int proximityRangeBegins = 0;
    int proximityRangeEnds = 100;
    bool movingForward = true;
    bool movingBack = true;
    bool standBy = true;
    bool blocking = false;
    bool stunned = false;

    void Describe(Fields& f);
};

struct PlayerConditions
{
    std::vector<BasicMoveReference> basicMoveLimitation;
    std::vector<PossibleMoveStates> possibleMoveStates;

    void Describe(Fields& f);
};
