// Everything that sounds right now. Sources belong to scene objects; what no object sends out is played here.
#pragma once

#include "engine/sound/AudioMixer.h"
#include "engine/sound/SoundDevice.h"

#include <memory>

class AudioClip;

/// One sound on its way. It goes on by itself, with a sound device or without.
struct Voice
{
    std::shared_ptr<AudioClip> clip;
    AudioOutput output;
    SpeakerSettings settings; // its volume is that before the output's
    bool isLooping = false;
    bool isPaused = false;
    bool hasEnded = false;
    float seconds = 0.0f; // how far it is in the clip
    SoundDevice::Channel channel = 0;
};

namespace Sound {

/// Without a place, over whatever else plays.
void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1.0f, float pitch = 1.0f, AudioOutput output = {});

/// Follows the voice until it has ended.
void Begin(std::shared_ptr<Voice> voice);
void SetPaused(Voice& voice, bool isPaused);
void Stop(Voice& voice);

void Start();
void End();

}
