/*
 * Plays the sounds of a pin and lets a commentator's line in only where it fits. Begin and Count
 * set the shared silence, which a waiting line checks in each frame; End drops that line and
 * resets the silence.
 */
#include "fight/presentation/PinCalls.h"

#include "core/audio/AudioManager.h"
#include "engine/scene/Time.h"
#include "fight/events/ArenaEvents.h"

#include <limits>

namespace {

constexpr int lastCount = 3;
constexpr float numberSeconds = 0.5f; // time that it takes to say a number

/// The time between two numbers of the count for a pin, in which a commentator may speak. On the game's clock.
struct Silence
{
    double from = 0.0;
    // Outside a pin the silence has no end, so a line of any length fits.
    double until = std::numeric_limits<double>::infinity();
};
Silence silence;
RoutineHandle comment;

Routine SayBetween(std::string line)
{
    constexpr double patience = 1.2;
    AudioManager& audio = AudioManager::Instance();
    const double latest = Time::Now() + patience, seconds = audio.LongestVoiceLine(line);
    // If a count at 10 s passes 1.5 s, the silence lasts from 10.5 to 11.5 s, and a line of 0.8 s
    // may start until 10.7 s.
    while (Time::Now() < silence.from || Time::Now() + seconds > silence.until) {
        if (Time::Now() > latest) co_return;
        co_await NextFrame();
    }
    audio.PlayVO(line);
}

}

void PinCalls::Begin(float seconds)
{
    AudioManager::Instance().PinAudio(true);
    silence = {Time::Now(), Time::Now() + seconds};
}

void PinCalls::Count(int count, float seconds)
{
    ArenaEvents::OnSetBigScreenCountEvent(count);
    AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Pin_" + std::to_string(count));
    silence = {Time::Now() + numberSeconds, Time::Now() + seconds};
    // No further number follows, so a line that still waits is dropped.
    if (count == lastCount) comment.Stop();
}

void PinCalls::Break()
{
    ArenaEvents::OnSetBigScreenCountEvent(0);
    End();
    AudioManager::Instance().PlayAudio(eAudioSource::ENVIRONMENT, "Crowd Gasp");
}

void PinCalls::End()
{
    AudioManager::Instance().PinAudio(false);
    comment.Stop();
    silence = {};
}

void PinCalls::Comment(std::string line)
{
    comment = AudioManager::Instance().StartRoutine(SayBetween(std::move(line)));
}
