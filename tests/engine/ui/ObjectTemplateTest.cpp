/*
 * Writes small XML and JSON assets into a temporary folder, loads them as object templates and
 * checks the copies made from them. A template keeps an original that searches of the scene don't
 * find, and each copy gets its own objects while it shares assets such as materials. The Prop
 * component records what it is given and where it wakes up. Types must be registered and the
 * folder added as a root before anything is loaded.
 */
#include "engine/ui/layout/ObjectTemplate.h"
#include "engine/anim/Animator.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/base/Fields.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/layout/Template.h"
#include "support/BytesRead.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

namespace {

/// A thing in the arena, with a part of its model and an asset.
struct Prop : Component
{
    Ref<SceneObject> Hips;
    Ref<ParticleSystem> sparks;
    std::shared_ptr<Material> hot;
    Vec3 wokeAt{0.0f};

    void Describe(Fields& f) override { MEMBERS(f, Hips, sparks, hot, wokeAt); }
    void OnCreated() override;
};
// Keeps the position at the moment of creation, which tells whether an object was put in its place
// before or after its components woke up.
void Prop::OnCreated() { wokeAt = Object().Position(); }

}

TEST(ObjectTemplate, BringsThingsIntoTheWorldWithTheirModelsAssetsAndPlaces)
{
    UiPlayer::RunFrames(); // registers the engine's types
    ComponentTypes::Register<Prop>("Prop");
    TemporaryFolder package;
    Resources::AddRoot(package.Path());
    ASSERT_TRUE(Files::Write(package / "props/Hot.json", R"({"color": "FF0000", "floats": {"_Width": 0.5}})"));
    // The names tie this to Prop: its sparks are the particle system on the object of that name,
    // Hips is an object inside the model, and hot is given as the path of the material written
    // above.
    ASSERT_TRUE(Files::Write(package / "props/Statue.xml", R"(
        <object class="Prop" layer="Character" position="0,1,-3" rotation="0,180,0" hot="props/Hot">
          <object name="body" model="characters/Granite" scale="2"/>
          <object name="sparks" position="0,0.5,0"><ParticleSystem bursts="0,12 0.5,3" startColor="FFCC00"/></object>
        </object>)"));

    auto statue = Resources::Load<ObjectTemplate>("props/Statue");
    ASSERT_TRUE(statue);
    EXPECT_EQ(Scenes::FindComponent<Prop>(true), nullptr) << "nobody finds the original";
    EXPECT_EQ(statue->Original().Get<Prop>()->hot->GetFloat("_Width"), 0.5f);

    SceneObject& standing = statue->Instantiate();
    EXPECT_EQ(standing.Name(), "Statue(Clone)");
    EXPECT_EQ(standing.Get<Prop>()->wokeAt, Vec3(0.0f, 1.0f, -3.0f));
    // Half a turn around the y axis makes the object face along -z.
    EXPECT_LT(standing.Forward().z, -0.99f);
    const Prop& prop = *standing.Get<Prop>();
    EXPECT_EQ(prop.Hips->Name(), "Hips");
    EXPECT_TRUE(prop.Hips->IsBelow(standing)) << "of the copy, not of the original";
    // The same pointer, since the material is shared and not copied.
    EXPECT_EQ(prop.hot, statue->Original().Get<Prop>()->hot);
    EXPECT_EQ(prop.sparks->bursts.size(), 2u);
    // The layer is set on the outermost object and must reach the meshes of the model below it.
    EXPECT_EQ(standing.GetInChildren<SkinnedMesh>()->Object().Layer(), Layers::Character);
    EXPECT_EQ(standing.Find("body")->WorldScale(), Vec3(2.0f));
    EXPECT_NEAR(standing.GetInChildren<SkinnedMesh>()->WorldBounds().center.z, -3.0f, 0.3f);

    SceneObject& thrown = statue->InstantiateAt({5.0f, 0.0f, 0.0f});
    // The place given here replaces the template's own position of 0,1,-3.
    EXPECT_EQ(thrown.Get<Prop>()->wokeAt, Vec3(5.0f, 0.0f, 0.0f)) << "it stands there before it wakes up";

    ASSERT_TRUE(Files::Write(package / "props/Guests.xml", R"(
        <object>
          <object name="guest" model="characters/Granite"><Animator controller="MC_Controller"/></object>
          <object name="extra" model="characters/Granite">
            <LegacyAnimation clips="animations/Taunt|animations/Jab" playsWhenActivated="true"/>
          </object>
        </object>)"));
    SceneObject& guests = Resources::Load<ObjectTemplate>("props/Guests")->Instantiate();
    Animator& guest = *guests.GetInChildren<Animator>();
    guest.Play("Default");
    EXPECT_EQ(guest.CurrentState().state, NameHash("Default"));
    // The first of the two clips starts by itself and goes by the last part of its path.
    EXPECT_TRUE(guests.GetInChildren<LegacyAnimation>()->IsPlaying("Taunt"));
    UiPlayer::RunFrames(3);

    Templates::RegisterScene("Hall", "props/Statue");
    Scenes::Load("Hall");
    UiPlayer::RunFrames(2);
    // The two statues made above are gone, and the one left belongs to the new scene. Its name has
    // no "(Clone)" because it is the scene's own object.
    EXPECT_EQ(Scenes::FindComponents<Prop>().size(), 1u) << "everything else has left";
    EXPECT_EQ(Scenes::FindComponent<Prop>()->Name(), "Statue");

    EXPECT_TRUE(Resources::Load<ObjectTemplate>("characters/Granite")) << "a model alone is one, too";
    EXPECT_FALSE(Resources::Load<ObjectTemplate>("props/None"));
}

TEST(ObjectTemplate, ReadsAModelOnceForAllItsParts)
{
    UiPlayer::RunFrames(); // registers the engine's types
    ComponentTypes::Register<Prop>("Prop");
    TemporaryFolder package;
    Resources::AddRoot(package.Path());
    ASSERT_TRUE(Files::Write(package / "props/Statue.xml",
                             R"(<object class="Prop" model="characters/Granite" absent="sparks"/>)"));
    // The variables are set in order, so the count is taken after this reading of the file, which
    // therefore isn't included.
    const size_t size = Resources::ReadFile("characters/Granite.glb").value().size(), before = BytesRead();
    const auto statue = Resources::Load<ObjectTemplate>("props/Statue");
    // A second reading of the model would bring the count to twice its size or more. What is left
    // below that is room for the small XML file.
    EXPECT_LT(BytesRead() - before, 2 * size);
    EXPECT_TRUE(statue->Original().Get<Prop>()->Hips);
}
