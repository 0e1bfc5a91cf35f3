#include "fight/presentation/PinCalls.h"

#include "core/audio/AudioManager.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

/// Returns all lines that are spoken while a pin is counted, if `line` is requested after the first number.
static std::set<std::string> Heard(const char* line, float betweenNumbers)
{
    constexpr float frame = 1.0f / 60.0f;
    const AudioManager& audio = AudioManager::Instance();
    std::set<std::string> heard;
    PinCalls::Begin(betweenNumbers);
    for (int count = 1; count <= 3; ++count) {
        PinCalls::Count(count, betweenNumbers);
        if (count == 1) PinCalls::Comment(line);
        for (float seconds = 0.0f; seconds < betweenNumbers; seconds += frame) {
            Loop::Frame(frame);
            std::string now;
            for (const AudioSource* source : audio.Object().GetAll<AudioSource>())
                if (source->IsPlaying()) now += source->Clip()->Name().substr(0, 8);
            if (!now.empty()) heard.insert(now);
        }
    }
    PinCalls::End();
    return heard;
}

TEST(PinCalls, HaveTimeForAWordBetweenTheNumbers)
{
    AudioManager::Instance().LoadAudioGroups("Characters/Commentary/Audio_Commentary Generic");
    EXPECT_THAT(Heard("Pin Get Up", 0.9f), ElementsAre("PinCount", "PinGetUp"));
    EXPECT_THAT(Heard("G_Pin Init 01", 0.9f), ElementsAre("PinCount")) << "it would run into the next one";
    EXPECT_THAT(Heard("G_Pin Init 01", 1.6f), ElementsAre("PinCount", "PinInit1"));
    AudioManager::Instance().UnloadAudioGroups();
}
