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
    std::optional<Vec3> position; // absent: the sound is equally loud everywhere
    float nearDistance = 1.0f;    // metres up to which the sound has its full volume
    float farDistance = 50.0f;    // metres from which on the sound gets no quieter
};

namespace SoundDevice {

/// The number of a channel; 0: none.
using Channel = unsigned;

void Open();
void Close();
bool IsOpen();
/// Called in each frame. If the speakers have gone, looks for others; then every channel is free.
void Watch();

/// Takes a channel for a clip, which sounds from the next Start on. 0 if there is no device or no free channel. The
/// channel stays taken until it is stopped, even past the clip's end.
Channel Play(const std::shared_ptr<AudioClip>& clip, float fromSeconds, bool isLooping,
             const SpeakerSettings& settings);
/// Starts the clips of all Play calls at the same instant, so that parts of one piece of music stay together.
void Start();
void Set(Channel channel, const SpeakerSettings& settings);
void SetPaused(Channel channel, bool isPaused);
void Stop(Channel channel);
/// Seconds from the clip's start to the part that is heard now; absent if the clip has ended.
std::optional<float> Seconds(Channel channel);
void MoveListener(Vec3 position, Vec3 forward, Vec3 up);

/// Frees the buffer of a clip that is being destroyed.
void Forget(unsigned buffer);

}
