#include "core/audio/AudioManager.h"

#include "core/audio/AudioMutes.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "support/DataFiles.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* sounds = R"({"Sources": [
  {"Source": "PLAYER", "Groups": [{"groupID": "Hit", "volume": 0.5, "pitch": [2, 2], "clips": ["sounds/Punch"]}]},
  {"Source": "UI", "Groups": [{"groupID": "Click", "clips": ["sounds/UiButton"]}]},
  {"Source": "VOICE_COMM1", "Groups": [{"groupID": "Start",
   "clips": ["sounds/GruntMan1", "sounds/GruntMan2", "sounds/GruntMan3"]}]}]})";

class Audio : public testing::Test
{
protected:
    Audio()
    {
        files.Package("14_AudioAssets/Test.json", sounds);
        manager.UnloadAudioGroups();
        manager.LoadAudioGroups("Test");
    }
    /// What plays it; null when nothing does.
    const AudioSource* SourceWith(std::string_view clip) const
    {
        for (const AudioSource* source : manager.Object().GetAll<AudioSource>())
            if (source->IsPlaying() && source->Clip()->Name() == clip) return source;
        return nullptr;
    }

    DataFiles files;
    AudioManager& manager = AudioManager::Instance();
};

}

TEST_F(Audio, PlaysEachFightersSoundsOnAChannelOfHisOwn)
{
    manager.PlayAudio(eAudioSource::ENEMY, "Hit");
    const AudioSource* enemy = SourceWith("Punch");
    ASSERT_TRUE(enemy);
    EXPECT_EQ(enemy->Volume(), 0.5f);
    EXPECT_EQ(enemy->Pitch(), 2.0f);
    manager.PlayAudio(eAudioSource::PLAYER, "Hit");
    manager.PlayAudio(eAudioSource::ENEMY, "Unknown"); // silence
    EXPECT_TRUE(SourceWith("Punch"));
    EXPECT_FALSE(enemy->IsPlaying());
    manager.StopAudio(eAudioSource::PLAYER);
    EXPECT_FALSE(SourceWith("Punch"));
}

TEST_F(Audio, IsHeardFromAfarInAPause)
{
    const AudioOutput output = AudioMutes::OutputOf(eAudioSource::PLAYER);
    manager.PauseAudio(true);
    EXPECT_LT(output.Volume(), 0.5f);
    manager.PauseAudio(false);
    EXPECT_EQ(output.Volume(), 1.0f);
}

TEST_F(Audio, KeepsOnlyTheSoundsOfMenus)
{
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
    manager.PlayVO("Start"); // they don't interrupt themselves
    EXPECT_TRUE(SourceWith("GruntMan1"));
    for (const char* line : {"GruntMan2", "GruntMan3", "GruntMan1"}) {
        manager.PlayVO(eAudioSource::VOICE_COMM1, "Start", false, true);
        EXPECT_TRUE(SourceWith(line));
    }
}
