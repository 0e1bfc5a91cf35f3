// One clip of one fighter whose motion tables are needed before the round.
#pragma once

#include "determinism/tables/TableFigure.h"

class Clip;

struct BakeJob
{
    std::shared_ptr<const TableFigure> figure;
    std::shared_ptr<Clip> clip;
    bool Mirror = false;
    bool RootMotion = false; // the clip plays with the figure's travel taken out of the pose
    int Seat = 0;            // the fighter's player number

    /// Makes sure that the clip's root table and bone table exist. Returns false if the fighter is gone.
    bool Run() const;
};
