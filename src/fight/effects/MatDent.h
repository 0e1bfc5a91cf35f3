// Part of an effect that plays where a body lands: bends the ring's mat down there, and shakes the picture.
#pragma once

#include "engine/scene/Component.h"

class MatDent : public Component
{
public:
    float depth = 0.05f; // metres by which the mat is bent down

    void Describe(Fields& f) override;
    void OnActivated() override;
};
