// What the commentators say to whole matches of the computer against itself.
#include "core/audio/AudioManager.h"
#include "core/audio/AudioMutes.h"
#include "engine/base/Random.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/presentation/PinCalls.h"
#include "game/Game.h"
#include "support/DataFiles.h"
#include "support/Mishaps.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

namespace {

struct Match
{
    std::vector<std::string> said; // names of the recordings, in order
    float spokenSeconds = 0.0f, seconds = 0.0f;
    std::vector<float> health; // health of both fighters, once a second
};

/// The name of the recording that is playing; empty if there is none.
std::string Line()
{
    for (const AudioSource* source : AudioManager::Instance().Object().GetAll<AudioSource>())
        if (source->IsPlaying() &&
            std::filesystem::exists("content/sounds/commentary/" + source->Clip()->Name() + ".ogg"))
            return source->Clip()->Name();
    return {};
}

bool BeginMatch(uint64_t seed)
{
    const Ref<LevelManager> before = LevelManager::_instance;
    Random::Start(seed);
    Scenes::Load("Fight");
    return UiPlayer::RunUntil(
        [&] { return !before && LevelManager::_instance && LevelManager::_instance->m_fightStarted; }, 40.0f);
}

/// Watches a match from the bell to the winner's cheer.
Match Watch(uint64_t seed)
{
    constexpr int perSecond = 60, longest = 150 * perSecond;
    Match match;
    EXPECT_TRUE(BeginMatch(seed));
    for (int frame = 0; frame < longest && !LevelManager::_instance->m_fightEnded; ++frame) {
        UiPlayer::RunFrames();
        const std::string line = Line();
        match.spokenSeconds += line.empty() ? 0.0f : 1.0f / perSecond;
        match.seconds += 1.0f / perSecond;
        if (!line.empty() && (match.said.empty() || match.said.back() != line)) match.said.push_back(line);
        if (frame % perSecond == 0)
            for (int player : {1, 2})
                match.health.push_back(KRN::GetControlsScript(player)->m_healthManager->m_CurrentHealth);
    }
    UiPlayer::RunSeconds(0.5f);
    match.said.push_back(Line());
    return match;
}

}

TEST(Commentary, FollowsAMatchAndDoesNotChangeIt)
{
    Game::Start();
    const Match spoken = Watch(3);
    ASSERT_GT(spoken.said.size(), 5u);
    EXPECT_TRUE(spoken.said.front().starts_with("MatchStart")) << spoken.said.front();
    EXPECT_TRUE(spoken.said.back().starts_with("MatchEnd")) << spoken.said.back();
    const float share = spoken.spokenSeconds / spoken.seconds;
    EXPECT_GT(share, 0.05f);
    EXPECT_LT(share, 0.5f);

    DataFiles files;
    Mishaps::Expect(); // the lines that are missing now
    AudioManager::Instance().UnloadAudioGroups();
    for (const char* about : {"Generic", "Male", "Female"})
        files.Package("14_AudioAssets/Characters/Commentary/Audio_Commentary " + std::string(about) + ".json", "{}");
    const Match silent = Watch(3);
    EXPECT_THAT(silent.said, testing::ElementsAre(""));
    EXPECT_EQ(silent.health, spoken.health);
}

/// The commentators complain when nothing happens in a match for some time. The time before the bell must not count.
TEST(Commentary, MissesActionOnlySomeTimeAfterTheBell)
{
    Game::Start();
    const auto missesIt = [] { return Line().starts_with("NoAction"); };
    for (const uint64_t seed : {1, 2, 3, 4, 5, 6}) {
        ASSERT_TRUE(BeginMatch(seed));
        for (int player : {1, 2}) IComputerOpponent::Of(player)->PauseDecisions(1000.0f);
        UiPlayer::RunSeconds(1.0f);
        EXPECT_TRUE(Line().starts_with("MatchStart")) << Line();
        AudioManager::Instance().StopAudio(eAudioSource::VOICE_COMM1);
        EXPECT_FALSE(UiPlayer::RunUntil(missesIt, 3.0f));
    }
    EXPECT_TRUE(UiPlayer::RunUntil(missesIt, 150.0f));
}

TEST(Commentary, LeavesTheMusicAsLoudAsItWas)
{
    Game::Start();
    ASSERT_TRUE(BeginMatch(1));
    PinCalls::Begin(0.0f);
    UiPlayer::RunSeconds(1.0f);
    const AudioOutput music = AudioMutes::OutputOf(eAudioSource::MUSIC);
    EXPECT_LT(music.Volume(), 0.5f);
    Scenes::Load("Fight"); // the player leaves the fight during a pin's count
    UiPlayer::RunSeconds(2.0f);
    EXPECT_EQ(music.Volume(), 1.0f);
}
