// Whether fighters have a gauge, a store of points with which moves can be paid, and how a fight fades in.
#pragma once

#include "engine/base/Color.h"

class Fields;

struct GameGUI
{
    bool hasGauge = true; // whether fighters have a gauge: points that they collect, and that some moves cost
    Color gameFadeColor{0.0f, 0.0f, 0.0f, 1.0f};

    void Describe(Fields& f);
};
