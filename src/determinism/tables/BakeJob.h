// One clip of one fighter whose motion tables are needed before the round.
#pragma once

#include "determinism/tables/TableFigure.h"

class Clip;

struct BakeJob
{
    std::shared_ptr<const TableFigure> figure;
    std::shared_ptr<Clip> clip;
    bool Mirror = false;
    bool RootMotion = false; // true: while the clip plays, the whole fighter moves, and not only the bones
    int Seat = 0;            // number of the player whose fighter this is

    /// Makes sure that the clip's tables exist: how far the fighter moves, and where the bones are. Returns false if
    /// the fighter is gone.
    bool Run() const;
};
