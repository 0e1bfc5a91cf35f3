// A sound, or a voice line, on a frame of a move.
#pragma once

#include "core/audio/eAudioSource.h"
#include "core/input/HapticType.h"
#include "fight/kinds/arena/eVOPlayStages.h"

#include <string>

class Fields;

struct SoundEffect
{
    int castingFrame = 0;
    eAudioSource m_audioSource = eAudioSource::ENEMY;
    // the version of the card (plain, with props, with weapons) for which the voice line was recorded
    eVOPlayStages m_VOPlayStage = eVOPlayStages::ALL;
    std::string soundKey;
    std::string soundKey_OnCage; // key of the sound that is played instead in a cage
    int soundProbability = 100;  // how likely the sound is to be played, in percent
    float soundDuration = 0.0f;  // seconds after which the sound fades out; 0: it plays to its end
    bool canOverride = false;
    int overrideProbability = 100;
    bool hapticEvent = false;
    HapticType hapticType = HapticType::None;
    bool casted = false;

    void Describe(Fields& f);
};
