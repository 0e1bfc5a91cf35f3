// The ring of the fight.
#pragma once

#include "engine/data/DataAsset.h"

class StageOptions : public DataAsset
{
public:
    float groundFriction = 100.0f;
    // World x of the ring's edges.
    float leftBoundary = -38.0f;
    float rightBoundary = 38.0f;

    void Describe(Fields& f) override;
};
