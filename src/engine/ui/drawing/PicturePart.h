// A part of a texture that can be drawn by itself.
#pragma once

#include "engine/base/Math.h"
#include "engine/render/Texture.h"

#include <memory>

struct PicturePart
{
    std::shared_ptr<Texture> texture; // null: a plain box
    Vec4 rect{0.0f};                  // left, bottom, right, top in pixels that count from the texture's top left
    Vec4 border{0.0f};                // left, bottom, right, top in pixels: what slices keep
    float pixelsPerUnit = 1.0f;
    bool isHollow = false;  // a frame: nothing shows between its borders
    bool isStandIn = false; // for a sprite that no atlas has

    /// In units.
    Vec2 Size() const { return Vec2(rect.z - rect.x, rect.y - rect.w) / pixelsPerUnit; }
};
