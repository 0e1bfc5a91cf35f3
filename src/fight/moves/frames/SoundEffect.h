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
    eVOPlayStages m_VOPlayStage = eVOPlayStages::ALL; // the version of the card for which the line was recorded
    std::string soundKey;
    std::string soundKey_OnCage; // replaces the sound in a cage
    int soundProbability = 100;  // percent
    float soundDuration = 0.0f;  // seconds until it fades; 0: to its end
    bool canOverride = false;
    int overrideProbability = 100;
    bool hapticEvent = false;
    HapticType hapticType = HapticType::None;
    bool casted = false;

    void Describe(Fields& f);
};
