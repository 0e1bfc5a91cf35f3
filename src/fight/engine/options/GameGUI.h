// Whether fighters have a gauge, and how a fight fades in.
#pragma once

#include "engine/base/Color.h"

class Fields;

struct GameGUI
{
    bool hasGauge = true; // whether fighters have a gauge, which moves can cost
    Color gameFadeColor{0.0f, 0.0f, 0.0f, 1.0f};

    void Describe(Fields& f);
};
