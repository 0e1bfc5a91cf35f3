// How a fight fades in.
#pragma once

#include "engine/base/Color.h"

class Fields;

struct GameGUI
{
    bool hasGauge = true;          // moves can cost some of it
    float gameFadeDuration = 2.0f; // seconds
    Color gameFadeColor{0.0f, 0.0f, 0.0f, 1.0f};

    void Describe(Fields& f);
};
