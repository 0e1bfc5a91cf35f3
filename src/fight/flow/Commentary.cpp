// What one hears of the match itself: the commentators say that nothing happens, and that it is over, and the music
// follows how it stands. They draw from the general random numbers, since it is no part of the fight.
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Random.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TrainingFightSetup.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

int Percent() { return Random::Range(0, 100); }

/// As often as it wants to be said, half of the time about that fighter. False where it wasn't said.
bool Say(const SoundEffect& line, const ControlsScript& fighter)
{
    if (line.soundProbability < Percent()) return false;
    const bool isMale = fighter.m_CharacterDetailsRef->m_IsMale;
    const std::string speaker = Percent() > 49 ? "G_" : isMale ? "M_" : "F_";
    const bool isForced = line.overrideProbability >= Percent() && line.canOverride;
    AudioManager& audio = AudioManager::Instance();
    audio.PlayVO(line.m_audioSource, speaker + line.soundKey, false, isForced);
    if (line.soundDuration > 0.0f) audio.FadeVO(line.m_audioSource, line.soundDuration);
    return true;
}

/// After a drill they have nothing to do.
bool AreBothIdle()
{
    const bool isDrillOver = TrainingFightSetup::drill && TrainingFightSetup::drill->IsEndShown();
    return !isDrillOver && KRN::p1ControlsScript && KRN::p2ControlsScript && KRN::p1ControlsScript->m_isInIdle &&
           KRN::p2ControlsScript->m_isInIdle;
}

}

void LevelManager::CheckIsInIdle()
{
    if (DeterminismMode::IsResimulating() || m_fightEnded || !AreBothIdle()) return;
    constexpr const char* line = "SetCommentaryforLackOfAction";
    CancelCalls(line);
    CallLater(line, KRN::config->roundOptions.idleTimer);
}

/// The first one that is said is enough.
void LevelManager::SetCommentaryforLackOfAction()
{
    if (m_fightEnded || !AreBothIdle()) return;
    const auto& lines = KRN::config->LackOfActionVOEffects;
    const auto said =
        std::ranges::find_if(lines, [](const SoundEffect& line) { return Say(line, *KRN::p1ControlsScript); });
    const float seconds = said == lines.end() ? 0.0f : said->soundDuration;
    if (!lines.empty()) CallLater("CheckIsInIdle", seconds);
}

/// Calm while both are fresh, tense once one of them is half beaten, and all of it in the last minute.
void LevelManager::FollowWithMusic(float secondsLeft) const
{
    constexpr float lastMinute = 60.0f, halfBeaten = 0.5f, blendSeconds = 2.0f;
    if (DeterminismMode::IsResimulating() || !m_fightStarted || m_fightEnded) return;
    const auto isTired = [](const ControlsScript* fighter) {
        return fighter && fighter->m_healthManager && fighter->m_healthManager->FactorHealth() < halfBeaten;
    };
    const bool isTense = isTired(KRN::p1ControlsScript.Get()) || isTired(KRN::p2ControlsScript.Get());
    AudioManager::Instance().SetMusicIntensity(secondsLeft <= lastMinute ? 2 : isTense ? 1 : 0, blendSeconds, false);
}

/// Of the winner where two players hear it, each at his device.
void LevelManager::SayEndOfMatch(const KRNCharacterInfo* winner) const
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    const bool isSecond = FightPause::IsShared() && winner == KRN::GetPlayer2();
    const ControlsScript& fighter = isSecond ? *KRN::p2ControlsScript : *KRN::p1ControlsScript;
    for (const SoundEffect& line : KRN::config->MatchEndVOEffects) Say(line, fighter);
}
