// Components of the wrestlers' models.
#include "core/components/ParticlesTrigger.h"
#include "core/components/TextureReleaseComponent.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

namespace {

std::shared_ptr<Material> MakeMaterial(std::shared_ptr<Texture> texture)
{
    auto material = std::make_shared<Material>();
    material->texture = std::move(texture);
    return material;
}
std::shared_ptr<Texture> MakeTexture() { return Texture::Create(4, 4, TextureFormat::Rgba); }

}

TEST(TextureRelease, FreesWhatNoOtherModelUses)
{
    auto skin = MakeTexture(), kit = MakeTexture();
    // Weak pointers show whether a texture still lives without keeping it alive themselves.
    std::weak_ptr<Texture> ownTexture = skin, sharedTexture = kit;
    SceneObject &model = SceneObject::Create("model"), &other = SceneObject::Create("other");
    SceneObject& hidden = SceneObject::Create("hidden", &model);
    hidden.SetActive(false);
    // A missing material and one without a texture are to be skipped. That leaves two materials
    // with the skin and, from the hidden child, one with the kit: three materials, but two
    // textures.
    model.Add<MeshRenderer>().materials = {MakeMaterial(skin), nullptr, MakeMaterial(nullptr), MakeMaterial(skin)};
    hidden.Add<MeshRenderer>().materials = {MakeMaterial(kit)};
    other.Add<MeshRenderer>().materials = {MakeMaterial(kit)};
    // The test's own references must go, or neither texture could ever expire.
    skin = kit = nullptr;

    auto& release = model.Add<TextureReleaseComponent>();
    release.Reset();
    EXPECT_EQ(release.m_MaterialList.size(), 3u) << "those with a picture";
    EXPECT_EQ(release.m_TextureList.size(), 2u) << "each picture once";

    model.Destroy();
    // Destroy needs a frame to take effect. Afterwards the kit is still held by the material of
    // the other model.
    Loop::Frame(0.02f);
    EXPECT_TRUE(ownTexture.expired());
    EXPECT_FALSE(sharedTexture.expired());
}

TEST(TextureRelease, HidesAndEndsTheParticlesBelowIt)
{
    SceneObject &model = SceneObject::Create("model"), &sparks = SceneObject::Create("sparks", &model);
    sparks.Add<ParticleSystem>();
    auto& release = model.Add<TextureReleaseComponent>();
    release.Reset();
    release.SetStatus(false);
    EXPECT_FALSE(sparks.IsActive());
    release.SetStatus(true);
    EXPECT_TRUE(sparks.IsActive());

    // Only the component is destroyed, not the model, so the child object remains and can be asked
    // for its particle system, which must be gone after two frames.
    release.Destroy();
    Loop::Frame(0.02f);
    Loop::Frame(0.02f);
    EXPECT_EQ(sparks.Get<ParticleSystem>(), nullptr);
}

TEST(ParticlesTrigger, PlaysOnceUntilItIsStopped)
{
    SceneObject& object = SceneObject::Create("dust");
    auto& particles = object.Add<ParticleSystem>();
    particles.playsWhenActivated = false;
    particles.duration = 0.1f;
    particles.Stop();
    auto& trigger = object.Add<ParticlesTrigger>();
    Loop::Frame(0.02f);

    trigger.Play();
    EXPECT_TRUE(particles.IsPlaying());
    // Ten frames make 0.2 s, twice the duration, so the particles have ended by themselves. The
    // trigger still counts as played, and only Stop lets it play again.
    for (int i = 0; i < 10; ++i) Loop::Frame(0.02f);
    trigger.Play();
    EXPECT_FALSE(particles.IsPlaying()) << "it was not stopped since";
    trigger.Stop();
    trigger.Play();
    EXPECT_TRUE(particles.IsPlaying());
}
