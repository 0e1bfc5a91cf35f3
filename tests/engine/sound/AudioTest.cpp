#include "engine/data/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

std::shared_ptr<AudioClip> MakeClip(float seconds)
{
    return std::make_shared<AudioClip>(1, 1000, std::vector<int16_t>(static_cast<size_t>(seconds * 1000.0f)));
}

void Pass(float seconds)
{
    for (; seconds > 0.005f; seconds -= 0.01f) Loop::Frame(0.01f);
}

}

TEST(AudioSource, ComesToItsEndOnTimeWithoutADevice)
{
    struct Case
    {
        const char* what;
        void (*prepare)(AudioSource&);
        float endsAfter; // 0: not within 3 seconds
    };
    for (const Case& c : {
             Case{"plain", [](AudioSource&) {}, 0.5f},
             Case{"twice as fast", [](AudioSource& source) { source.SetPitch(2.0f); }, 0.25f},
             Case{"fading out", [](AudioSource& source) { source.FadeTo(0.0f, 0.3f, true); }, 0.3f},
             Case{"paused", [](AudioSource& source) { source.SetPaused(true); }, 0.0f},
             Case{"in slow motion", [](AudioSource&) { Time::SetScale(0.1f); }, 0.5f},
             Case{"switched off", [](AudioSource& source) { source.Object().SetActive(false); }, 0.01f},
         }) {
        auto& source = SceneObject::Create(c.what).Add<AudioSource>();
        source.SetClip(MakeClip(0.5f));
        source.Play();
        c.prepare(source);
        float waited = 0.0f;
        for (; source.IsPlaying() && waited < 3.0f; waited += 0.01f) Loop::Frame(0.01f);
        EXPECT_NEAR(waited, c.endsAfter > 0.0f ? c.endsAfter : 3.0f, 0.021f) << c.what;
        Time::SetScale(1.0f);
    }
}

TEST(AudioSource, LoopsAndPlaysOneShotsOverEachOther)
{
    auto& source = SceneObject::Create("Crowd").Add<AudioSource>();
    source.SetClip(MakeClip(0.5f));
    source.SetLooping(true);
    source.Play();
    auto shout = MakeClip(0.2f);
    source.PlayOnce(shout);
    Pass(0.1f);
    source.PlayOnce(shout, 0.5f);
    EXPECT_EQ(shout.use_count(), 3);
    Pass(0.15f);
    EXPECT_EQ(shout.use_count(), 2) << "the first is over, the second isn't";
    Pass(0.5f);
    EXPECT_EQ(shout.use_count(), 1);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.Seconds(), 0.25f, 0.02f);
}

TEST(AudioMixer, BlendsBetweenSnapshotsAndGoesThroughItsOutput)
{
    auto master =
        *AudioMixer::Parse(R"({"groups": ["Music"], "snapshots": {"Default": {}, "Paused": {"Music": 0.5}}})");
    auto music =
        *AudioMixer::Parse(R"({"groups": ["Calm", "Drums"], "snapshots": {"Idle": {"Drums": 0}, "Full": {}}})");
    music->output = {master, "Music"};
    AudioOutput drums{music, "Drums"}, calm{music, "Calm"};
    EXPECT_EQ(drums.Volume(), 1.0f);

    EXPECT_FALSE(music->BlendTo("Nothing", 1.0f));
    EXPECT_TRUE(music->BlendTo("Idle", 0.0f));
    EXPECT_EQ(drums.Volume(), 0.0f);
    EXPECT_TRUE(music->BlendTo("Full", 1.0f));
    Time::SetScale(0.0f); // a paused fight still hears its menu
    Pass(0.5f);
    EXPECT_NEAR(drums.Volume(), 0.5f, 0.02f);
    EXPECT_TRUE(music->BlendTo("Idle", 1.0f)); // turns back from where it is
    Pass(0.5f);
    EXPECT_NEAR(drums.Volume(), 0.25f, 0.02f);
    Pass(1.0f);
    Time::SetScale(1.0f);

    EXPECT_TRUE(master->BlendTo("Paused", 0.0f));
    music->SetVolume("Calm", 0.5f);
    EXPECT_EQ(calm.Volume(), 0.25f);
}
