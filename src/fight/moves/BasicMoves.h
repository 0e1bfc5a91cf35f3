// What every fighter can do without an attack: standing, walking, being hit. The same all through a fight.
#pragma once

#include "engine/base/Heap.h"

// At rest: clips and timing.
class BasicMoveInfo : public HeapObject
{
public:
    bool invincible = false;

    void Describe(Fields& f) override;
};

// At rest: most of the moves.
class BasicMoves : public HeapObject
{
public:
    Ptr<BasicMoveInfo> idle;
    Ptr<BasicMoveInfo> moveForward;
    Ptr<BasicMoveInfo> moveBack;

    void Describe(Fields& f) override;
};
