// Which kinds of sounds the player has switched off: music, effects or commentary. Each channel belongs to one kind. An
// AudioSource that plays without the audio manager must be given its channel's output here.
#pragma once

#include "engine/sound/AudioMixer.h"

enum class eAudioSource : int;

namespace AudioMutes {

enum class Kind : int
{
    Music,
    Effects,
    Commentary
};

bool IsMuted(Kind kind);
void SetMuted(Kind kind, bool isMuted);
AudioOutput OutputOf(eAudioSource channel);

}
