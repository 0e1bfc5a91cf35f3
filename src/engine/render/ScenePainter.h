// Draws the meshes that a camera sees, lit and with shadows. Internal to rendering.
#pragma once

#include "engine/render/Drawable.h"
#include "engine/render/SceneShaders.h"

#include <bitset>

class Light;

class ScenePainter
{
public:
    ScenePainter();
    ~ScenePainter();
    ScenePainter(const ScenePainter&) = delete;
    ScenePainter& operator=(const ScenePainter&) = delete;

    /// Looks for the light that casts shadows, and draws what stands in it into the shadow map.
    void DrawShadows(const SceneView& view);
    void Draw(const SceneView& view, const Mat4& viewProjection);

private:
    /// Items with the same mesh, part and look: one call draws them all.
    struct Group
    {
        const DrawItem* like = nullptr;
        size_t firstInstance = 0;
        int instances = 0;
        float distance = 0.0f;
        bool isShadowed = false;
    };
    void Choose(const SceneView& view, const Frustum& frustum, bool onlyCasters);
    void MakeGroups(Vec3 eye);
    void Add(const DrawItem& item, Vec3 eye);
    void UploadInstances();
    void DrawGroup(const Group& group, const Mat4& viewProjection, unsigned look);
    Shader& Use(unsigned look, const Mat4& viewProjection);
    void SetLights(Shader& shader, bool isForFigures) const;

    SceneShaders m_shaders;
    std::bitset<SceneShaders::Count> m_isSet; // programs that know this pass
    std::vector<const DrawItem*> m_chosen;
    std::vector<Group> m_groups;
    std::vector<MeshInstance> m_instances;
    unsigned m_instanceBuffer = 0;
    Vec3 m_eye{0.0f};
    bool m_isTurnedOver = false; // left and right, or top and bottom, have changed places in what is being drawn

    const Light* m_shadowLight = nullptr;
    Mat4 m_worldToShadow{1.0f}; // into the map's texture
    Frustum m_shadowFrustum;
    unsigned m_shadowMap = 0;
    unsigned m_shadowFramebuffer = 0;
};
