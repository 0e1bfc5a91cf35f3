/*
 * Builds the key of a commentator's recording from a speaker prefix, the line and sometimes a
 * version, and hands it to the audio manager. Say and SayOnce draw their number first and leave it
 * to Play to decide whether anything is heard. SayAny passes its lines to SayPerhaps, which rolls
 * AudioChance for each and can take the prefix from a fighter.
 */
#include "fight/controller/VoiceLines.h"

#include "core/audio/AudioChance.h"
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/frames/SoundEffect.h"
#include "roster/CharacterDetails.h"

namespace {

constexpr int fullPercent = 100;

const char* SpeakerFor(const ControlsScript& fighter) { return fighter.m_CharacterDetailsRef->m_IsMale ? "M_" : "F_"; }

/// Whether the line is about the result of a pin or a hold, and so interrupts other lines.
bool IsCallOfResult(std::string_view line) { return line.ends_with("Success") || line == "Pin Break"; }

// Takes the key by value, because the coroutine resumes after Play has returned and its local
// string is gone.
Routine SayAfterThree(std::string key)
{
    constexpr float countSeconds = 0.45f;
    co_await Seconds(countSeconds);
    AudioManager::Instance().PlayVO(key, true);
}

void Play(const ControlsScript& fighter, bool isForAll, std::string_view line, std::string_view version)
{
    if (fighter.isReplaying || !DeterminismMode::ShowsNow(line, fighter.playerNum)) return;
    const std::string speaker = isForAll ? "G_" : SpeakerFor(fighter);
    const std::string key = speaker + std::string(line) + std::string(version);
    if (line == "Pin Success")
        AudioManager::Instance().StartRoutine(SayAfterThree(key));
    else
        AudioManager::Instance().PlayVO(key, IsCallOfResult(line));
}

}

void VoiceLines::Say(const ControlsScript& fighter, std::string_view line)
{
    const int number = Det::Rng().Range(0, fullPercent);
    // One number settles both choices: 10 gives "G_" with " 01", 50 the fighter's own prefix with
    // " 01", 60 "G_" with " 02", and 75 the fighter's own prefix with " 02".
    const bool isForAll = number < 25 || (number > 50 && number < 75);
    Play(fighter, isForAll, line, number <= 50 ? " 01" : " 02");
}

void VoiceLines::SayOnce(const ControlsScript& fighter, std::string_view line)
{
    Play(fighter, Det::Rng().Range(0, fullPercent) >= 50, line, "");
}

void VoiceLines::SayAny(const ControlsScript& fighter, std::span<const SoundEffect> lines)
{
    if (fighter.isReplaying) return;
    for (const SoundEffect& line : lines) SayPerhaps(line);
}

bool VoiceLines::SayPerhaps(const SoundEffect& line, const ControlsScript* about)
{
    constexpr int half = 49;
    if (!AudioChance::Happens(line.soundProbability)) return false;
    // A line that has passed its roll counts as said even when it stays silent here, so the caller
    // gets the same answer either way.
    if (!DeterminismMode::ShowsNow(line.soundKey)) return true;
    const std::string speaker = !about ? "" : AudioChance::Happens(half) ? SpeakerFor(*about) : "G_";
    const bool isForced = line.canOverride && AudioChance::Happens(line.overrideProbability);
    AudioManager& audio = AudioManager::Instance();
    audio.PlayVO(line.m_audioSource, speaker + line.soundKey, false, isForced);
    if (line.soundDuration > 0.0f) audio.FadeVO(line.m_audioSource, line.soundDuration);
    return true;
}
