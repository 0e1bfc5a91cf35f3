// All sounds that play. Sources belong to scene objects; sounds without an object are played here.
#pragma once

#include "engine/sound/AudioMixer.h"
#include "engine/sound/SoundDevice.h"

#include <memory>

class AudioClip;

/// One playing sound. It goes on with or without a sound device.
struct Voice
{
    std::shared_ptr<AudioClip> clip;
    AudioOutput output;
    // position and volume. The volume of `output` isn't included; it is multiplied in when the sound is played
    SpeakerSettings settings;
    bool isLooping = false;
    bool isPaused = false;
    bool hasEnded = false;
    float seconds = 0.0f; // seconds since the clip's start
    SoundDevice::Channel channel = 0;
};

namespace Sound {

/// Plays a sound without a position, in addition to all others.
void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1.0f, float pitch = 1.0f, AudioOutput output = {});

/// Plays the voice until it has ended.
void Begin(std::shared_ptr<Voice> voice);
void SetPaused(Voice& voice, bool isPaused);
void Stop(Voice& voice);

void Start();
void End();

}
