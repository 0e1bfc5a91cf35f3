// What the player doesn't want to hear. A sound counts as one of three kinds by its channel; whoever plays one without
// the audio manager gives its source that channel's output.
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
