// Flat quads in world space: everything that widgets draw. The camera of their layer draws them in the order in which
// they were added.
#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class SceneObject;
class Texture;

struct CanvasVertex
{
    Vec3 position;
    Vec2 uv;       // 0,0 is the picture's top left corner
    uint32_t rgba; // red in the lowest byte
};

enum class CanvasBlend : uint8_t
{
    Normal,
    Additive
};

enum class CanvasEffect : uint8_t
{
    None,
    Grey, // the picture without its colours
    Sheen // the picture with a light that moves across it
};

struct CanvasBatch
{
    std::shared_ptr<Texture> texture;   // null: plain colour
    std::vector<CanvasVertex> vertices; // four for each quad, counter-clockwise
    CanvasBlend blend = CanvasBlend::Normal;
    CanvasEffect effect = CanvasEffect::None;
    int layer = 0;
    // depth of the panel to which the quads belong: effects of panels with a lower depth are drawn behind them
    int depth = 0;
    // Whether only the part inside the clip rectangle is drawn. Towards the rectangle's edges, the picture fades out
    // over the distance clipSoftness.
    bool isClipped = false;
    Mat4 worldToClip{1.0f}; // matrix from the world into the space in which the clip rectangle is upright
    Vec4 clip{0.0f};        // the clip rectangle: x and y of its centre, half its width, half its height
    Vec2 clipSoftness{0.0f};
};

namespace Canvas {

/// Adds quads, which are kept until the next Clear. The widgets call this between Loop::BeforeDraw and Loop::Draw.
void Submit(const CanvasBatch& batch);
void Clear();
std::span<const CanvasBatch> Batches();

/// The depth of the panel to which an effect belongs; in front of all panels if it belongs to none.
int DepthOf(const SceneObject& effect);
/// Sets the function behind DepthOf. The widgets do this, since they know the panels.
void SetDepths(int (*depthOf)(const SceneObject& effect));

}
