// A ring of light that runs outwards over the ground from where something heavy has landed.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Drawable.h"

class LightRing : public Drawable
{
public:
    float radius = 3.2f; // metres that the ring reaches
    float width = 0.9f;
    float seconds = 0.55f;
    Color color;

    /// Lets a ring begin at this place; with a strength of less than 1 it is smaller and darker.
    void Burst(Vec3 worldPlace, float strength);

    void Describe(Fields& f) override;
    void OnFrame() override;
    void AddTo(SceneView& view) override;

private:
    Vec3 m_middle{0.0f};
    float m_strength = 0.0f; // 0 while there is no ring
    float m_age = 0.0f;
};
