// Ropes of the ring that shake on a frame of a move.
#pragma once

#include "fight/kinds/arena/eRopeAnimations.h"
#include "fight/kinds/arena/eRopeControllerType.h"

class Fields;

struct RopeObject
{
    bool m_isCasted = false;
    int m_castFrame = 0;
    eRopeControllerType m_ropeControllerType = eRopeControllerType::ROPES_DEFAULT;
    eRopeAnimations m_ropeAnim = eRopeAnimations::NONE;
    bool m_leftSide = false;
    bool m_rightSide = false;
    bool m_frontSide = false;
    bool m_backSide = false;
    bool m_switchSide = false; // left and right are exchanged for the second player

    void Describe(Fields& f);
};
