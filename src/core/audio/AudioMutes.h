// Which kinds of sounds the player has switched off: music, effects or commentary. Each channel belongs to one kind.
// Sources that are played without the audio manager need their channel's output.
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
void Mute(Kind kind, bool isMuted);
AudioOutput OutputOf(eAudioSource channel);

}
