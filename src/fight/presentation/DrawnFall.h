// A body that falls and lies in the drawn picture. Clips are made with slim figures; here, the skin of each body rests
// on the mat. Light bodies bounce after a fall; heavy ones stay where they land, and so do those under an opponent.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <vector>

class Clip;
class SceneObject;
class SkinnedMesh;
struct PlayedClip;

class DrawnFall
{
public:
    /// Measures the trunk if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Lays the body on the mat, and lets it bounce. Call once a frame, after the clip has posed the figure.
    void Bend(const PlayedClip& own, const SceneObject& opponent, float seconds);
    bool IsFalling() const;
    /// Whether the body has fallen on the mat in this frame.
    bool HasLanded() const { return m_hasLanded; }

private:
    static constexpr float slowest = 1.2f; // metres a second; a body that sinks more slowly lies down, and doesn't fall

    /// Measures how fast the body sinks. Returns by how many seconds the clip has gone on, with which the fall is slow
    /// or stands still.
    float Follow(const PlayedClip& own, float seconds);
    float LowestSkinOfTrunk() const;
    /// Metres by which the body must move up so that it neither sinks into the mat nor floats above it.
    float WayToMat(const PlayedClip& own, float lowest) const;
    /// Speeds are in metres a second.
    static float SpeedOfBounce(float sinking, float heft);
    void Bounce(float seconds);

    Ref<SceneObject> m_figure, m_hips, m_chest;
    Ref<SkinnedMesh> m_mesh;
    std::vector<uint32_t> m_trunk; // the points of the mesh that belong to the trunk
    const Clip* m_clip = nullptr;
    float m_clipPlace = 0.0f;
    float m_height = 0.0f;  // height of the hips in the last frame
    float m_sinking = 0.0f; // metres a second at which the body falls
    float m_ahead = 0.0f;   // metres by which it has fallen farther than in the clip
    bool m_isUp = false, m_hasLanded = false;
    float m_bounce = 0.0f, m_rising = 0.0f; // height of a bounce, and its speed in metres a second
};
