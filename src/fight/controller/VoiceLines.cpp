#include "fight/controller/VoiceLines.h"

#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/base/Random.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/frames/SoundEffect.h"
#include "roster/CharacterDetails.h"

namespace {

constexpr int fullPercent = 100;

void Play(const ControlsScript& fighter, bool isForAll, std::string_view line, std::string_view version)
{
    if (fighter.isReplaying || !DeterminismMode::ShowsNow(line, fighter.playerNum)) return;
    const char* speaker = isForAll ? "G_" : fighter.m_CharacterDetailsRef->m_IsMale ? "M_" : "F_";
    AudioManager::Instance().PlayVO(speaker + std::string(line) + std::string(version));
}

}

void VoiceLines::Say(const ControlsScript& fighter, std::string_view line)
{
    const int number = Det::Rng().Range(0, fullPercent);
    const bool isForAll = number < 25 || (number > 50 && number < 75);
    Play(fighter, isForAll, line, number <= 50 ? " 01" : " 02");
}

void VoiceLines::SayOnce(const ControlsScript& fighter, std::string_view line)
{
    Play(fighter, Det::Rng().Range(0, fullPercent) >= 50, line, "");
}

void VoiceLines::SayAny(const ControlsScript& fighter, std::span<const SoundEffect> lines)
{
    if (fighter.isReplaying || DeterminismMode::IsResimulating()) return;
    for (const SoundEffect& line : lines) {
        if (Random::Range(0, fullPercent) > line.soundProbability) continue;
        const bool canOverride = Random::Range(0, fullPercent) <= line.overrideProbability && line.canOverride;
        AudioManager::Instance().PlayVO(line.m_audioSource, line.soundKey, false, canOverride);
        if (line.soundDuration > 0.0f) AudioManager::Instance().FadeVO(line.m_audioSource, line.soundDuration);
    }
}
