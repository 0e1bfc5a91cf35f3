// The visible cone of a lamp's light in hazy air, along its object's z. It lights nothing; a Light does that.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Drawable.h"

class LightBeam : public Drawable
{
public:
    float length = 4.6f;
    float startWidth = 0.25f;
    float endWidth = 1.7f;
    float sway = 0.0f;                      // how far the lamp swings to both sides, in degrees
    Color color{0.72f, 0.84f, 1.0f, 0.42f}; // alpha: how thick the air is

    void Describe(Fields& f) override;
    void AddTo(SceneView& view) override;

private:
    std::shared_ptr<Texture> m_glow;
};
