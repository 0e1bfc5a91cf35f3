// Draws the meshes that a camera sees, lit and with shadows. Internal to rendering.
#pragma once

#include "engine/render/Drawable.h"
#include "engine/render/SceneShaders.h"
#include "engine/render/lights/ShadowMap.h"

#include <bitset>

class ScenePainter
{
public:
    ScenePainter();
    ~ScenePainter();
    ScenePainter(const ScenePainter&) = delete;
    ScenePainter& operator=(const ScenePainter&) = delete;

    /// Finds the light that casts shadows, and draws the objects in its light into the shadow maps.
    void DrawShadows(const SceneView& view);
    /// Whether shadows fall on figures, too.
    bool ShadesFigures() const { return m_selfShadows.IsOn(); }
    void Draw(const SceneView& view, const Mat4& viewProjection);

private:
    /// Items with the same mesh, part and look, drawn in one call.
    struct Group
    {
        const DrawItem* like = nullptr;
        size_t firstInstance = 0;
        int instances = 0;
        float distance = 0.0f;
        bool isShadowed = false;
    };
    void DrawShadows(const SceneView& view, ShadowMap& map, Vec3 lamp, const Mat4& viewProjection);
    void Choose(const SceneView& view, const Frustum& frustum, bool onlyCasters);
    void MakeGroups(Vec3 eye);
    void Add(const DrawItem& item, Vec3 eye);
    void UploadInstances();
    void DrawGroup(const Group& group, const Mat4& viewProjection, unsigned look);
    Shader& Use(unsigned look, const Mat4& viewProjection);
    void SetLights(Shader& shader, bool isForFigures) const;

    SceneShaders m_shaders;
    std::bitset<SceneShaders::Count> m_isSet; // shader programs whose values were already set in this pass
    std::vector<const DrawItem*> m_chosen;
    std::vector<Group> m_groups;
    std::vector<MeshInstance> m_instances;
    unsigned m_instanceBuffer = 0;
    Vec3 m_eye{0.0f};
    float m_farthest = 0.0f; // distance from the eye to the far side of the farthest thing in the picture, in metres
    // the picture is drawn mirrored or upside down, so triangles show their corners in the opposite order
    bool m_isTurnedOver = false;

    ShadowMap m_shadows{512};      // coarse on purpose: a sample spreads over a texel, which makes edges soft
    ShadowMap m_selfShadows{1024}; // shadows that figures throw on themselves and on each other
};
