// A band of light or colour along points in the world, always turned to the camera: lightning, aiming lines and trails.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Drawable.h"

class Line : public Drawable
{
public:
    std::vector<Vec3> points;
    std::shared_ptr<Texture> texture; // null: plain colour
    float startWidth = 0.1f;
    float endWidth = 0.1f;
    Color startColor;
    Color endColor;
    bool isAdditive = false;

    void Describe(Fields& f) override;
    void AddTo(SceneView& view) override;

private:
    /// Visibility of the line: from 0, invisible, to 1, with all of its width and colour.
    virtual float Strength() const { return 1.0f; }
};
