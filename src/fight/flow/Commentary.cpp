// Sounds about the match itself: the commentators mention a lack of action and the end of the match, and the music
// follows the state of the match.
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/VoiceLines.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TrainingFightSetup.h"

#include <algorithm>

namespace {

/// Whether both fighters are idle. False after a drill, when the commentators needn't mention that nothing happens.
bool AreBothIdle()
{
    const bool isDrillOver = TrainingFightSetup::drill && TrainingFightSetup::drill->IsEndShown();
    return !isDrillOver && KRN::p1ControlsScript && KRN::p2ControlsScript && KRN::p1ControlsScript->m_isInIdle &&
           KRN::p2ControlsScript->m_isInIdle;
}

}

void LevelManager::CheckIsInIdle()
{
    if (DeterminismMode::IsResimulating() || !m_fightStarted || m_fightEnded || !AreBothIdle()) return;
    constexpr const char* line = "SetCommentaryforLackOfAction";
    CancelCalls(line);
    CallLater(line, KRN::config->roundOptions.idleTimer);
}

/// Lets a commentator remark that nothing happens: of the possible lines, the first one whose chance succeeds is said.
void LevelManager::SetCommentaryforLackOfAction()
{
    if (!m_fightStarted || m_fightEnded || !AreBothIdle()) return;
    const auto& lines = KRN::config->LackOfActionVOEffects;
    const auto said = std::ranges::find_if(
        lines, [](const SoundEffect& line) { return VoiceLines::SayPerhaps(line, KRN::p1ControlsScript.Get()); });
    const float seconds = said == lines.end() ? 0.0f : said->soundDuration;
    if (!lines.empty()) CallLater("CheckIsInIdle", seconds);
}

/// Fits the music to the match: calm while both fighters are fresh, tense once one of them has lost half of the health,
/// and at full intensity in the last minute.
void LevelManager::AdaptMusic(float secondsLeft) const
{
    constexpr float lastMinute = 60.0f, halfBeaten = 0.5f, blendSeconds = 2.0f;
    if (DeterminismMode::IsResimulating() || m_fightEnded) return;
    const auto isTired = [](const ControlsScript* fighter) {
        return fighter && fighter->m_healthManager && fighter->m_healthManager->FactorHealth() < halfBeaten;
    };
    const bool isTense = isTired(KRN::p1ControlsScript.Get()) || isTired(KRN::p2ControlsScript.Get());
    AudioManager::Instance().SetMusicIntensity(secondsLeft <= lastMinute ? 2 : isTense ? 1 : 0, blendSeconds, false);
}

/// Lets the commentators speak about the end of the match; in a match between two devices, about the winner.
void LevelManager::SayEndOfMatch(const KRNCharacterInfo* winner) const
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    const bool isSecond = FightPause::IsShared() && winner == KRN::GetPlayer2();
    const ControlsScript& fighter = isSecond ? *KRN::p2ControlsScript : *KRN::p1ControlsScript;
    for (const SoundEffect& line : KRN::config->MatchEndVOEffects) VoiceLines::SayPerhaps(line, &fighter);
}
