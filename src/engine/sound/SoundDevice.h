// Mixes the sounds for the machine's loudspeakers. They are opened in the background at the first sound, so that
// nothing waits for them; until then, and on a machine without any, sounds pass in silence. Internal to the sound
// system.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <optional>

class AudioClip;

struct SpeakerSettings
{
    float volume = 1.0f;
    float pitch = 1.0f;
    std::optional<Vec3> position; // none: the same from everywhere
    float nearDistance = 1.0f;    // full volume up to here
    float farDistance = 50.0f;    // no quieter from here on
};

namespace SoundDevice {

/// Channel 0 is none.
using Channel = unsigned;

void Open();
void Close();
bool IsOpen();
/// Each frame. Speakers that have gone are looked for again; every channel is free then.
void Watch();

/// The clip sounds with the next Start. 0 when there is no device, or no channel left. The channel is taken until it is
/// stopped, even past the clip's end.
Channel Play(const std::shared_ptr<AudioClip>& clip, float fromSeconds, bool isLooping,
             const SpeakerSettings& settings);
/// All of them at the same instant: parts of one piece of music stay together.
void Start();
void Set(Channel channel, const SpeakerSettings& settings);
void SetPaused(Channel channel, bool isPaused);
void Stop(Channel channel);
/// How far it is; none when it has come to its end.
std::optional<float> Seconds(Channel channel);
void MoveListener(Vec3 position, Vec3 forward, Vec3 up);

/// A clip goes away.
void Forget(unsigned buffer);

}
