// A picture at its object's position that always faces the camera: glows, flares, distant signs.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Drawable.h"

class Billboard : public Drawable
{
public:
    std::shared_ptr<Texture> texture; // null: a soft glow
    Vec2 size{1.0f};
    Color color;
    bool isAdditive = true;

    void Describe(Fields& f) override;
    void AddTo(SceneView& view) override;
};
