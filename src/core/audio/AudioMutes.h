// Which kinds of sounds the player has switched off. A sound belongs to one of three kinds by its channel. Sources that
// are played without the audio manager need that channel's output.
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
