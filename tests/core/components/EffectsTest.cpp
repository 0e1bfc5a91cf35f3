/*
 * Puts small components on scene objects and checks what they do to them: reuse through a pool,
 * effects that end after a set time, names drawn in turn and a thumb that circles a progress bar.
 * The timed tests start an effect with Initiate and look at it shortly before or after its length
 * has passed.
 */
#include "core/components/CoreComponents.h"
#include "core/components/ObjectPool.h"
#include "core/components/RandomSelector.h"
#include "core/components/ThumbFollow.h"
#include "core/components/TimedEffects.h"
#include "engine/base/Fields.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/widgets/ProgressBar.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

namespace {

// Writes down the events of an effect in the order they arrive. Describe lists Begin and End along
// with the field, which lets an event reach them by name.
struct Listener : Component
{
    std::string heard;
    void Describe(Fields& f) override { MEMBERS(f, heard, &Listener::Begin, &Listener::End); }
    void Begin() { heard += "begin "; }
    void End() { heard += "end "; }
};

}

TEST(ObjectPool, HandsOutWhatCameBack)
{
    RegisterCoreComponents();
    SceneObject &dust = SceneObject::Create("Hit"), &sparks = SceneObject::Create("Hit");
    sparks.SetActive(false);
    Ref<SceneObject> first = ObjectPool::GetObject(dust);
    EXPECT_EQ(first->Name(), "Hit");
    ObjectPool::Pool(*first);
    EXPECT_FALSE(first->IsActive());
    // Both templates are called "Hit", so a pool sorted by name would wrongly hand out the first
    // object here.
    Ref<SceneObject> other = ObjectPool::GetObject(sparks);
    EXPECT_FALSE(other == first) << "the same name, but another template";
    EXPECT_TRUE(other->IsActive());
    EXPECT_TRUE(ObjectPool::GetObject(dust) == first.Get());
    EXPECT_TRUE(first->IsActive());

    ObjectPool::Pool(*first);
    first->DestroyNow(); // destroys the effect, as when its scene is left
    // The pool was given an object that has since been destroyed, so it must notice this and
    // supply a living one.
    EXPECT_TRUE(ObjectPool::GetObject(dust)->IsActive());
}

TEST(TimedEffects, GoBackToThePoolOrAreDestroyed)
{
    RegisterCoreComponents();
    // Returns a Ref, which turns null once the effect is destroyed; the test relies on this to
    // tell destruction from mere deactivation.
    auto make = [](bool isPooled) {
        SceneObject& object = SceneObject::Create("effect");
        auto& effect = object.Add<TimedEffects::Effect>();
        effect.poolAfterComplete = isPooled;
        effect.effectLength = 0.5f;
        effect.OnInitiate = {object, "Begin", {}};
        effect.OnReset = {object, "End", {}};
        object.Add<Listener>();
        return Ref(effect);
    };
    Ref<TimedEffects::Effect> pooled = make(true), single = make(false);
    pooled->Initiate();
    single->Initiate();
    UiPlayer::RunSeconds(0.4f);
    EXPECT_TRUE(pooled->IsActive());
    ASSERT_TRUE(single);
    EXPECT_EQ(single->Get<Listener>()->heard, "begin ");
    // Now 0.6 s have passed, more than the length of 0.5 s. Only the pooled effect can still be
    // asked what it heard.
    UiPlayer::RunSeconds(0.2f);
    EXPECT_FALSE(single);
    EXPECT_FALSE(pooled->IsActive());
    EXPECT_EQ(pooled->Get<Listener>()->heard, "begin end ");
}

TEST(TimedEffects, ParticlesAndSoundsEndWithTheirEffect)
{
    RegisterCoreComponents();
    SceneObject& object = SceneObject::Create("blast");
    auto& particles = object.Add<ParticleSystem>();
    particles.playsWhenActivated = false;
    particles.Stop();
    auto& source = object.Add<AudioSource>();
    // With one channel at 48000 samples a second, 96000 samples last 2 s, so the sound can't have
    // run out by itself at 0.6 s.
    source.SetClip(std::make_shared<AudioClip>(1, 48000, std::vector<int16_t>(96000)));
    auto& visual = object.Add<TimedEffects::VisualEffect>();
    visual.particles = {particles};
    auto& sound = object.Add<TimedEffects::SoundEffect>();
    sound.soundSources = {source};
    visual.effectLength = sound.effectLength = 0.5f;
    visual.Initiate();
    sound.Initiate();
    EXPECT_TRUE(particles.IsPlaying() && source.IsPlaying());
    UiPlayer::RunSeconds(0.6f);
    EXPECT_FALSE(particles.IsPlaying() || source.IsPlaying());
    EXPECT_FALSE(object.IsActive());
}

TEST(RandomSelector, GivesEveryNameItsTurn)
{
    auto& selector = SceneObject::Create("names").Add<RandomSelector>();
    // Without names there is nothing to draw, and the current one stays empty.
    selector.RandomizeControlSet();
    EXPECT_EQ(selector.current, "");
    selector.names = {"A", "B", "C"};
    // Three independent draws would give three different names in 6 of 27 cases, so a single round
    // could pass by luck; twenty in a row hardly can.
    for (int round = 0; round < 20; ++round) {
        std::vector<std::string> drawn;
        for (int i = 0; i < 3; ++i) {
            selector.RandomizeControlSet();
            drawn.push_back(selector.current);
        }
        EXPECT_THAT(drawn, testing::UnorderedElementsAre("A", "B", "C"));
    }
}

TEST(ThumbFollow, GoesRoundWithTheValue)
{
    SceneObject& bar = SceneObject::Create("bar");
    bar.SetPosition({100.0f, 50.0f, 0.0f});
    auto& progress = bar.Add<ProgressBar>();
    SceneObject& thumb = SceneObject::Create("thumb", &bar);
    auto& follow = thumb.Add<ThumbFollow>();
    follow.radius = 10.0f;
    // The value 0 lies at the top and growing values go counter-clockwise, with y upwards: 0.25 is
    // a quarter turn to the left. The places are relative to the bar, so its own position doesn't
    // enter.
    const std::pair<float, Vec2> cases[] = {{0.0f, {0, 10}}, {0.25f, {-10, 0}}, {0.5f, {0, -10}}, {0.75f, {10, 0}}};
    for (auto [value, place] : cases) {
        progress.SetValue(value);
        EXPECT_LT(glm::distance(Vec2(thumb.LocalPosition()), place), 0.01f) << value;
        // The thumb's own x axis, made as long as the radius, must end at the thumb's place, so it
        // points away from the centre.
        Vec3 right = thumb.Rotation() * Vec3(1.0f, 0.0f, 0.0f);
        EXPECT_LT(glm::distance(Vec2(right) * 10.0f, place), 0.01f) << value << ": it looks outwards";
    }
}
