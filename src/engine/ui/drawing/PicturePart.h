// A part of a texture that is drawn as a picture of its own.
#pragma once

#include "engine/base/Math.h"
#include "engine/render/Texture.h"

#include <memory>

struct PicturePart
{
    std::shared_ptr<Texture> texture; // null: a plain box
    Vec4 rect{0.0f};                  // left, bottom, right, top in pixels that count from the texture's top left
    Vec4 border{0.0f}; // left, bottom, right, top in pixels: the edges that keep their size if the picture is sliced
    float pixelsPerUnit = 1.0f;
    bool isHollow = false;  // whether the picture is only a frame: nothing is drawn between its borders
    bool isStandIn = false; // stands for a sprite that is missing in all atlases

    /// The picture's size in units.
    Vec2 Size() const { return Vec2(rect.z - rect.x, rect.y - rect.w) / pixelsPerUnit; }
};
