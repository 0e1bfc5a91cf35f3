// A figure: its mesh follows the scene objects that are its bones.
#pragma once

#include "engine/render/models/MeshRenderer.h"

/// Which joint is which, and where each was when the mesh was made around it. Shared like the mesh.
struct Skin
{
    static constexpr size_t mostJoints = 64;

    std::vector<std::string> joints;
    std::vector<Mat4> meshToJoint;
};

class SkinnedMesh : public MeshRenderer
{
public:
    std::shared_ptr<Skin> skin;
    std::vector<Ref<SceneObject>> bones; // one for each joint

    void Describe(Fields& f) override;
    void AddTo(SceneView& view) override;
    /// Around its bones, with room for the flesh.
    Bounds WorldBounds() const override;

    /// For each joint the first three rows of the matrix that takes the mesh into the world. Made once a frame.
    const std::vector<Vec4>& BoneRows() const { return m_boneRows; }
    Vec3 Center() const { return m_center; }
    float Radius() const { return m_radius; }

private:
    void ReadBones();

    std::vector<Vec4> m_boneRows;
    Vec3 m_center{0.0f};
    float m_radius = 1.0f;
};
