// The screen area that a player fights on: turns touches into moves.
#pragma once

#include "ui/framework/PanelBase.h"

// At rest: touches.
class PanelGameInput : public PanelBase
{
public:
    bool m_blockTap = false; // a touch holds the block

    /// What a frame does, on the fixed step.
    virtual void DeterminismFixedTick() {}
    /// Shared by both sides, rewound with the fight.
    static void DescribeStatics(Fields&) {}
};
