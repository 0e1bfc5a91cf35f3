// How loud the player wants each kind of sound to be, and which kinds are switched off: music, effects or commentary.
// Each channel belongs to one kind. An AudioSource that plays without the audio manager must be given its channel's
// output here.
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
/// The volume from 0 to 1 that sounds of this kind have while they aren't muted.
float VolumeOf(Kind kind);
void SetVolume(Kind kind, float volume);
AudioOutput OutputOf(eAudioSource channel);

}
