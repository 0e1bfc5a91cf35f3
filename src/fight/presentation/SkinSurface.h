// A figure's skin as it is drawn now, so that hands can lie on it. BodyVolume is simpler, but up to a hand's thickness
// away from the skin of broad backs and large bellies.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <vector>

class SceneObject;
class SkinnedMesh;

/// A part of the skin, in the scene.
class SkinPatch
{
public:
    struct Point
    {
        Vec3 place, out; // out: the direction out of the body
    };
    /// Metres from the skin to a place, and the direction out of the body there. The distance is negative inside.
    struct Gap
    {
        float metres;
        Vec3 out;
    };

    explicit SkinPatch(std::vector<Point> points) : m_points(std::move(points)) {}
    bool IsEmpty() const { return m_points.empty(); }
    /// How far the palm or finger at this place is from the skin that it faces. `facing` is the direction out of the
    /// palm. The skin on the other side of a thin limb doesn't count.
    Gap To(Vec3 place, Vec3 facing) const;

private:
    std::vector<Point> m_points;
};

class SkinSurface
{
public:
    /// Reads the skin if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// The skin around a place, without that of hands and hair.
    SkinPatch Around(Vec3 place) const;

private:
    struct Part // the skin that one joint moves more than others
    {
        size_t joint;
        Vec3 middle{0.0f}; // relative to the joint
        float radius = 0.0f;
        std::vector<uint32_t> vertices;
    };
    Ref<SceneObject> m_figure;
    Ref<SkinnedMesh> m_mesh;
    std::vector<Part> m_parts;
};
