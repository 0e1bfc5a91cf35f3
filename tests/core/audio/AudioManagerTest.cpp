/*
 * Exercises the one AudioManager instance with a small set of sound groups and judges it by which
 * AudioSource on the manager's object plays which clip. The fixture packages the groups, unloads
 * what the manager holds and loads them again before each test, because that instance is shared by
 * the tests. Pass then runs the loop frame by frame, so that delays, fades and layered music can
 * be checked at chosen moments. Tests that pin, pause or mute undo it before they end, since that
 * state would otherwise reach the next test.
 */
#include "core/audio/AudioManager.h"

#include "core/audio/AudioMutes.h"
#include "engine/base/program/Log.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "support/DataFiles.h"
#include "support/Mishaps.h"

#include <algorithm>
#include <array>
#include <functional>
#include <gtest/gtest.h>

namespace {

constexpr const char* sounds = R"({"Sources": [
  {"Source": "PLAYER", "Groups": [{"groupID": "Hit", "volume": 0.5, "pitch": [2, 2], "clips": ["sounds/Punch"]},
   {"groupID": "Fall", "clips": ["sounds/BodyFall"]}]},
  {"Source": "UI", "Groups": [{"groupID": "Click", "clips": ["sounds/UiButton"]}]},
  {"Source": "CROWD", "Groups": [{"groupID": "Cheer", "clips": ["sounds/CrowdPop"]},
   {"groupID": "Gasp", "clips": ["sounds/CrowdOoh"]}]},
  {"Source": "VOICE_COMM1", "Groups": [{"groupID": "Start",
   "clips": ["sounds/GruntMan1", "sounds/GruntMan2", "sounds/GruntMan3"]},
   {"groupID": "Lost", "clips": ["sounds/Nowhere"]}]}]})";

// Runs frames of 0.01 s instead of a single long one, so that a fade can be caught half way. The
// limit of half a frame absorbs the rounding of repeated subtraction: 0.15 s gives 15 frames, and
// a tiny remainder gives none.
void Pass(float seconds)
{
    for (; seconds > 0.005f; seconds -= 0.01f) Loop::Frame(0.01f);
}

class Audio : public testing::Test
{
protected:
    Audio()
    {
        files.Package("14_AudioAssets/Characters/Test.json", sounds);
        // The package has to be in place before this pair of calls, and unloading comes first so
        // that groups from an earlier test can't answer for these.
        manager.UnloadAudioGroups();
        manager.LoadAudioGroups("Characters/Test");
    }
    /// The source that plays the clip; null if none does.
    const AudioSource* SourceWith(std::string_view clip) const
    {
        // A clip goes by its name without the folder: the groups list sounds/Punch, the tests ask
        // for Punch. IsPlaying is asked first, so the clip is read only from a source that plays.
        for (const AudioSource* source : manager.Object().GetAll<AudioSource>())
            if (source->IsPlaying() && source->Clip()->Name() == clip) return source;
        return nullptr;
    }

    DataFiles files;
    AudioManager& manager = AudioManager::Instance();
};

}

TEST_F(Audio, FindsAKeyOnWhicheverChannelItLies)
{
    Mishaps::Expect();
    // The groups have no ENEMY entry, so the key must be found under PLAYER. The pitch range runs
    // from 2 to 2, which makes the result exact.
    manager.PlayAudio(eAudioSource::ENEMY, "Hit");
    const AudioSource* enemy = SourceWith("Punch");
    ASSERT_TRUE(enemy) << "both fighters share their sounds";
    EXPECT_EQ(enemy->Volume(), 0.5f);
    EXPECT_EQ(enemy->Pitch(), 2.0f);
    int warnings = 0;
    // The listener refers to a local counter and must be removed before that goes out of scope.
    const int listener = Log::AddListener([&](LogKind kind, auto&&...) { warnings += kind == LogKind::Warning; });
    // Both calls fail in both rounds, yet two warnings are expected instead of four: each failure
    // is reported once. "Lost" is a known key whose clip can't be found.
    for (int i = 0; i < 2; ++i) {
        manager.PlayAudio(eAudioSource::ENEMY, "Unknown");
        manager.PlayVO("Lost");
    }
    Log::RemoveListener(listener);
    EXPECT_EQ(warnings, 2) << "one for the key, one for the recording";
    EXPECT_TRUE(enemy->IsPlaying());
}

TEST_F(Audio, LoadsWhatASceneHasNotLoaded)
{
    // The file is packaged but LoadAudioGroups is not called for it, so playing the key has to
    // bring it in.
    files.Package(
        "14_AudioAssets/Music.json",
        R"({"Sources": [{"Source": "MUSIC", "Groups": [{"groupID": "Hymn", "clips": ["sounds/CrowdBoo"]}]}]})");
    manager.PlayAudio(eAudioSource::MUSIC, "Hymn");
    EXPECT_TRUE(SourceWith("CrowdBoo"));
}

TEST_F(Audio, LetsShortSoundsRingOut)
{
    manager.PlayAudio(eAudioSource::PLAYER, "Hit");
    manager.PlayAudio(eAudioSource::PLAYER, "Fall", true);
    EXPECT_TRUE(SourceWith("Punch"));
    // Stopping the channel ends the fall, which was started as a repeating sound, but lets the
    // single punch play to its end.
    manager.StopAudio(eAudioSource::PLAYER);
    EXPECT_TRUE(SourceWith("Punch"));
    // The punch is still sounding here, so a second source for it would raise the count to 2.
    manager.PlayAudio(eAudioSource::PLAYER, "Hit");
    EXPECT_EQ(std::ranges::count_if(manager.Object().GetAll<AudioSource>(), &AudioSource::IsPlaying), 1)
        << "the same at once is heard once";
    EXPECT_FALSE(SourceWith("BodyFall")) << "it would never end by itself";
    manager.PlayAudio(eAudioSource::CROWD, "Cheer");
    manager.PlayAudio(eAudioSource::CROWD, "Gasp");
    EXPECT_FALSE(SourceWith("CrowdPop")) << "the same people make both";
    // Unlike the punch, a crowd sound is cut off by the stop although it doesn't repeat.
    manager.StopAudio(eAudioSource::CROWD);
    EXPECT_FALSE(SourceWith("CrowdOoh"));
}

TEST_F(Audio, PlaysMusicInLayersThatNeverPart)
{
    manager.LoadAudioGroups("Audio_Menu");
    manager.PlayMusicInit(false);
    const std::array layers{SourceWith("MusicWalk"), SourceWith("MusicGuitars"), SourceWith("MusicCall"),
                            SourceWith("MusicPursuit")};
    // Either factor alone can silence a layer, so both are multiplied.
    const auto loudness = [&](size_t layer) { return layers[layer]->Volume() * layers[layer]->Output().Volume(); };
    // The layers all play from the beginning, even the silent one, and the pointers must be valid
    // before the checks below use them.
    ASSERT_TRUE(std::ranges::all_of(layers, std::identity()));
    EXPECT_EQ(loudness(2), 0.0f) << "quiet at first";
    manager.SetMusicIntensity(2, 1.0f, false);
    // One second more than the clip's length takes the layers past their end and round again,
    // where they would drift apart if each restarted by itself.
    Pass(layers[0]->Clip()->LengthSeconds() + 1.0f);
    for (size_t i = 0; i < layers.size(); ++i) {
        EXPECT_NEAR(layers[i]->Seconds(), layers[0]->Seconds(), 0.001f);
        EXPECT_GT(loudness(i), 0.0f);
    }
    manager.PlayAudio(eAudioSource::MUSIC, "Music_Win");
    Pass(1.0f);
    EXPECT_TRUE(SourceWith("MusicWin"));
    EXPECT_FALSE(SourceWith("MusicPursuit")) << "another piece takes their place";
    manager.PlayMusicInit(true);
    EXPECT_TRUE(SourceWith("MusicWalk"));
    EXPECT_FALSE(SourceWith("MusicPursuit")) << "it belongs to the ring";
    EXPECT_FALSE(SourceWith("MusicWin"));
    manager.StopAudio(eAudioSource::MUSIC);
}

TEST_F(Audio, LetsSoundsWaitForTheirTurn)
{
    manager.PlayAudio(eAudioSource::PLAYER, "Hit", true);
    manager.PlayAudioQueued(eAudioSource::PLAYER, "Fall", false, {.delay = 0.2f, .fadeOfLast = 0.1f, .fadeIn = 0.1f});
    Pass(0.15f);
    EXPECT_TRUE(SourceWith("Punch"));
    Pass(0.2f);
    // In all 0.35 s have passed. The delay of 0.2 s and the fade of the punch of 0.1 s come one
    // after the other, so the fall is still within its own fade, which lasts until 0.4 s.
    ASSERT_TRUE(SourceWith("BodyFall"));
    EXPECT_LT(SourceWith("BodyFall")->Volume(), 1.0f);
    manager.PlayAudioQueued(eAudioSource::PLAYER, "Hit", false, {.delay = 0.1f});
    manager.StopAudio(eAudioSource::PLAYER);
    // Longer than the delay of 0.1 s, so a queued sound that had survived the stop would be heard
    // by now.
    Pass(0.2f);
    EXPECT_FALSE(SourceWith("Punch")) << "nothing waits any more";
}

TEST_F(Audio, StaysQuietForWhateverElseHolds)
{
    // This copy is taken once and read after each change below, so it has to report the current
    // volume, not the one at the time of the call.
    const AudioOutput music = AudioMutes::OutputOf(eAudioSource::MUSIC);
    manager.PinAudio(true);
    Pass(1.0f);
    const float counted = music.Volume();
    EXPECT_LT(counted, 0.5f);
    manager.PauseAudio(true);
    EXPECT_LT(music.Volume(), counted);
    manager.PauseAudio(false);
    // No frame runs between the pause and its end, which is why the volume must be exactly the one
    // before.
    EXPECT_EQ(music.Volume(), counted) << "the count goes on";
    manager.PinAudio(false);
    EXPECT_EQ(music.Volume(), 1.0f);
}

TEST_F(Audio, StepsBackForASpeaker)
{
    const AudioOutput crowd = AudioMutes::OutputOf(eAudioSource::CROWD);
    manager.PlayVO("Start");
    Pass(0.15f);
    EXPECT_LT(crowd.Volume(), 1.0f);
    manager.PauseAudio(true);
    // The same 2 s are enough to end the line once the pause is lifted, so here only the pause can
    // keep it going.
    Pass(2.0f);
    EXPECT_TRUE(SourceWith("GruntMan1")) << "a paused speaker should go on later instead of falling silent";
    manager.PauseAudio(false);
    Pass(2.0f);
    EXPECT_FALSE(SourceWith("GruntMan1"));
    EXPECT_EQ(crowd.Volume(), 1.0f);
    AudioMutes::SetMuted(AudioMutes::Kind::Commentary, true);
    manager.PlayVO("Start", true);
    Pass(0.15f);
    EXPECT_EQ(crowd.Volume(), 1.0f) << "the crowd shouldn't become quieter for a speaker whom nobody hears";
    AudioMutes::SetMuted(AudioMutes::Kind::Commentary, false);
}

TEST_F(Audio, IsSilentWhileTheWindowIsMinimised)
{
    constexpr std::array channels{eAudioSource::MUSIC, eAudioSource::UI, eAudioSource::CROWD,
                                  eAudioSource::VOICE_COMM1};
    const auto isHeard = [](eAudioSource channel) { return AudioMutes::OutputOf(channel).Volume() > 0.0f; };
    Loop::SetPaused(true);
    manager.PauseAudio(true); // a paused fight pauses the sound, too
    // Lifting the manager's own pause must not end the silence that comes from the paused loop.
    manager.PauseAudio(false);
    EXPECT_TRUE(std::ranges::none_of(channels, isHeard)) << "whatever begins now, too: people cheer behind the menus";
    Loop::SetPaused(false);
    EXPECT_TRUE(std::ranges::all_of(channels, isHeard));
}

TEST_F(Audio, KeepsOnlyTheSoundsOfMenus)
{
    Mishaps::Expect();
    // Unloading drops the fighters' groups but leaves those of UI playable.
    manager.UnloadAudioGroups();
    manager.PlayAudio(eAudioSource::PLAYER, "Hit");
    manager.PlayAudio(eAudioSource::UI, "Click");
    EXPECT_FALSE(SourceWith("Punch"));
    EXPECT_TRUE(SourceWith("UiButton"));
}

TEST_F(Audio, LetsCommentatorsSpeakInTurn)
{
    manager.PlayVO("Start");
    EXPECT_TRUE(SourceWith("GruntMan1"));
    manager.PlayVO("Start"); // changes nothing, since a spoken line doesn't interrupt itself
    EXPECT_TRUE(SourceWith("GruntMan1"));
    // The last argument lets a line interrupt the one being spoken. The clips then follow in the
    // order of the group and start over after the third.
    for (const char* line : {"GruntMan2", "GruntMan3", "GruntMan1"}) {
        manager.PlayVO(eAudioSource::VOICE_COMM1, "Start", false, true);
        EXPECT_TRUE(SourceWith(line));
    }
    // After 5 s the call is refused; after 6 s more GruntMan2 speaks. It is the clip after
    // GruntMan1, so the refused call didn't use up a turn.
    for (float seconds : {5.0f, 6.0f}) {
        Pass(seconds);
        manager.PlayVO("Start");
        EXPECT_EQ(SourceWith("GruntMan2") != nullptr, seconds == 6.0f) << "they don't repeat themselves at once";
    }
}
