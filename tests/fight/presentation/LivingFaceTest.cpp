/*
 * Checks that faces are complete in the data and that a clip can drive them. Figures need eyes, a
 * mouth and a jaw, and the faces named in clips must be known. Then one figure plays a clip with a
 * face of pain: the mouth fades over, its picture is exchanged, and the jaw opens while the frame
 * is drawn but is back at rest afterwards.
 */
#include "fight/presentation/LivingFace.h"

#include "engine/data/Resources.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Model.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/moves/AnimatorControl.h"

#include <gtest/gtest.h>

#include <algorithm>

static bool HasPart(const Model& figure, std::string_view name)
{
    // Eyes and mouth are recognised by the names of materials, whatever node they are on, while
    // the jaw is a node of its own.
    return std::ranges::any_of(figure.Nodes(), [&](const Model::Node& node) {
        return std::ranges::any_of(node.materials, [&](const auto& material) { return material->Name() == name; });
    });
}

TEST(LivingFace, EveryFigureHasOneAndEveryClipNamesItsFaces)
{
    for (const auto& figure : Resources::LoadAll<Model>("characters"))
        EXPECT_TRUE(HasPart(*figure, "Eyes") && HasPart(*figure, "Mouth") && figure->Find("Jaw")) << figure->Name();
    for (const auto& clip : Resources::LoadAll<Clip>("animations"))
        for (const ClipFace& face : clip->faces)
            EXPECT_TRUE(EnumFrom<eFace>(face.name)) << clip->Name() << ": " << face.name;
}

TEST(LivingFace, FadesToWhatTheClipTellsAndOpensTheJawOnlyForThePicture)
{
    SceneObject& figure = Resources::Load<Model>("characters/Titan")->Instantiate();
    figure.Add<Animator>();
    figure.Add<LivingFace>();
    auto& control = figure.Add<AnimatorControl>();
    // The face is set on a copy, so the loaded clip for walking keeps its own faces.
    const auto clip = Resources::Load<Clip>("animations/WalkForward")->Copy("struck");
    clip->faces = {{0.0f, "Pain"}};
    control.SetDefaultClip(clip, "default", 1.0f, WrapMode::Loop);
    control.ShowDefaultClip();

    const SceneObject& jaw = *figure.FindDeep("Jaw");
    const Quat rest = jaw.LocalRotation();
    Quat drawn = rest;
    // The jaw has to be read during drawing, because after `Loop::Frame` it is at rest again.
    const Connection draw = Loop::Draw().Connect([&] { drawn = jaw.LocalRotation(); });
    const SkinnedMesh& mesh = *figure.GetInChildren<SkinnedMesh>();
    const auto mouth =
        std::ranges::find(mesh.materials, "Mouth", [](const auto& material) { return material->Name(); });
    // The area is copied, while the material is looked up again through `mouth` below and so shows
    // its current state.
    const Vec4 calm = (*mouth)->textureArea;
    // After 0.05 s the fade is under way and the old mouth still in place; after 0.11 s in all,
    // the new one is there and the fade is back at 0.
    Loop::Frame(0.05f);
    EXPECT_GT((*mouth)->fade, 0.0f);
    EXPECT_EQ((*mouth)->textureArea, calm);
    Loop::Frame(0.06f);
    EXPECT_EQ((*mouth)->fade, 0.0f);
    EXPECT_NE((*mouth)->textureArea, calm);
    EXPECT_GT(glm::angle(drawn), 0.1f);
    EXPECT_EQ(jaw.LocalRotation(), rest);
}
