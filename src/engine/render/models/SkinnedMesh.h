// A figure's mesh, which follows the scene objects that are its bones.
#pragma once

#include "engine/render/models/Flex.h"
#include "engine/render/models/MeshRenderer.h"

/// The part of a limb's turn that a joint takes. Skin between a trunk and a limb hangs on joints that take less than
/// all, or it would collapse when the limb is raised or twisted.
struct TurnShare
{
    Vec3 along{0.0f};   // where the limb points without the turn; no direction if the joint takes all
    float swing = 1.0f; // the part of the turn that brings the limb to where it points
    float twist = 1.0f; // the part of the turn about the limb itself

    Quat Of(Quat turn) const;
};

/// The names of the joints, or of the limbs of which they take a part, and their poses when the mesh was made. All
/// figures with the same mesh share it.
struct Skin
{
    static constexpr size_t mostJoints = 64;

    std::vector<std::string> joints;
    std::vector<Mat4> meshToJoint;
    std::vector<TurnShare> shares;
    std::vector<FlexLimb> limbs; // those that change the skin's shape
};

class SkinnedMesh : public MeshRenderer
{
public:
    std::shared_ptr<Skin> skin;
    std::vector<Ref<SceneObject>> bones; // the scene objects that move the mesh, one for each joint of the skin
    static constexpr float bottomless = -1000.0f;
    float floorHeight = bottomless; // height in the world below which nothing of the figure is drawn

    void Describe(Fields& f) override;
    void AddTo(SceneView& view) override;
    /// The box around the figure's bones, with room for the flesh.
    Bounds WorldBounds() const override;

    /// The matrix that brings what only this joint moves from the mesh to the world.
    Mat4 ToWorld(size_t joint) const;
    /// For each joint, the first three rows of the matrix from the mesh to the world. Computed once per frame.
    const std::vector<Vec4>& BoneRows() const { return m_boneRows; }
    /// How far the limbs change the skin's shape in their present pose.
    Flex::Amounts FlexNow() const;
    /// The same, computed once per frame.
    const Flex::Amounts& Flexed() const { return m_flexed; }
    Vec3 Center() const { return m_center; }
    float Radius() const { return m_radius; }

private:
    void ReadBones();

    std::vector<Vec4> m_boneRows;
    Flex::Amounts m_flexed{};
    Vec3 m_center{0.0f};
    float m_radius = 1.0f;
};
