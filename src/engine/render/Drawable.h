// Base of everything that cameras see: the renderer asks each active drawable what to draw, once for every camera of
// its layer.
#pragma once

#include "engine/render/Canvas.h"
#include "engine/render/MeshInstance.h"
#include "engine/scene/Component.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

class Camera;
class Material;
class Mesh;
class SkinnedMesh;
class Texture;

/// One part of a mesh at one position.
struct DrawItem
{
    const Mesh* mesh = nullptr;
    int part = 0;
    const Material* material = nullptr;
    Mat4 toWorld{1.0f};
    Vec4 tint{1.0f}; // colour and alpha by which the item is multiplied; as seen on the screen, not linear
    const SkinnedMesh* skin = nullptr; // the mesh whose bones place the vertices; null if it has no bones
    bool isInsideOut = false;          // the item is mirrored: an odd number of its scales is below 0
    bool castsShadow = true;
    bool receivesShadow = true;
    /// Many copies of the mesh, which the shader moves and lights cheaply. If there are any, toWorld isn't used.
    std::span<const MeshInstance> crowd;
    float excitement = 0.0f; // how much the crowd moves
};

/// The volume that a camera or a light sees, as six planes that face inwards.
class Frustum
{
public:
    Frustum() = default;
    explicit Frustum(const Mat4& viewProjection);
    bool Sees(Vec3 center, float radius) const;

private:
    std::array<Vec4, 6> m_planes{};
};

/// Everything that one camera draws in this frame.
class SceneView
{
public:
    const Camera* camera = nullptr;
    Frustum frustum;
    Vec3 eye{0.0f}, right{1.0f, 0.0f, 0.0f}, up{0.0f, 1.0f, 0.0f};
    std::vector<DrawItem> items;
    int depth = 0; // depth of the panel whose quads are added next (see Canvas::DepthOf)

    /// The vertices of flat quads with that texture, four for each quad. Solid objects in front of the quads hide them.
    std::vector<CanvasVertex>& Quads(const std::shared_ptr<Texture>& texture, CanvasBlend blend);
    /// Adds a picture that faces the camera.
    void AddBillboard(std::vector<CanvasVertex>& quads, Vec3 center, Vec2 size, float turn, uint32_t rgba) const;

    void Begin(const Camera& seenBy);
    /// Returns the batches of quads, from back to front.
    const std::vector<const CanvasBatch*>& QuadBatches();

private:
    // the batches stay from frame to frame, so that their memory is reused
    std::vector<std::unique_ptr<CanvasBatch>> m_quads;
    std::vector<const CanvasBatch*> m_used;
};

class Drawable : public Component
{
public:
    void OnActivated() override;
    void OnDeactivated() override;
    virtual void AddTo(SceneView& view) = 0;
    /// Whether the object hides what is behind it. Objects that aren't solid are drawn over the solid ones.
    virtual bool IsSolid() const { return false; }

    static const std::vector<Drawable*>& All();
};
