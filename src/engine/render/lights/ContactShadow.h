// Darkens the floor where parts of a figure touch it, or nearly do: the shadow map is too coarse for that.
#pragma once

#include "engine/base/Ref.h"
#include "engine/render/Drawable.h"

class ContactShadow : public Drawable
{
public:
    struct Part
    {
        Ref<SceneObject> object;
        float radius = 0.2f; // radius of the shadow, in metres
        void Describe(Fields& f);
    };
    std::vector<Part> parts;
    float floorHeight = 0.0f;
    static constexpr float darkest = 0.82f;
    float strength = darkest; // darkness of the shadow under a part that touches the floor, from 0 to 1

    void Describe(Fields& f) override;
    void AddTo(SceneView& view) override;
};
