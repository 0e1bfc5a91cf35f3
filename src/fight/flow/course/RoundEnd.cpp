// What happens from the end of the last round to the results: the winner celebrates, and KRN::FireGameEnds tells the
// rest of the game that the match is over.
#include "core/audio/AudioManager.h"
#include "determinism/run/DeterminismMode.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/course/ScoreInMatch.h"
#include "game/GameManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"

constexpr float beforeMusicSeconds = 0.5f;
constexpr float crowdFadeSeconds = 1.0f;

/// Notes the winner, except in drills, which end by themselves.
void LevelManager::OnDecided(int winner)
{
    if (GameManager::Mode() != eGameMode::TRAINING && !IsDecided()) m_winner = winner;
}

/// Ends the match. Steps that run again after a rewind don't end it a second time.
void LevelManager::OnRoundEnds(const KRNCharacterInfo* winner, const KRNCharacterInfo* loser)
{
    if (GameManager::Mode() == eGameMode::TRAINING || DeterminismMode::IsResimulating()) return;
    OnDecided(winner == KRN::GetPlayer1() ? 1 : 2);
    if (!std::exchange(m_isOver, true)) StartRoutine(EndMatch(winner, loser));
}

Routine LevelManager::EndMatch(const KRNCharacterInfo* winner, const KRNCharacterInfo* loser)
{
    co_await WaitForNetwork();
    m_fightEnded = true;
    PlayEndOfMatch(winner == KRN::GetPlayer(KRN::localPlayer).get());
    SayEndOfMatch(winner);
    UIManager::OnGameUITransitionEvent(UIManager::GameState::ENDGAME);
    co_await Seconds(m_fightQuit ? 0.0f : KRN::config->m_winnerAnimDuration);
    KRN::FireGameEnds(winner, loser);
    if (networkErrorPopup) networkErrorPopup->ClosePopup(true);
    bool goesOn = true;
    co_await ScoreInMatch::WaitUntilSent(goesOn);
    const std::shared_ptr<ModeProgression> mode = ModeProgression::current;
    if (goesOn && mode && playerWon && !m_isForShow) co_await mode->AwaitPayment(goesOn);
    if (!goesOn) co_return GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
    if (!m_isForShow) UIManager::OnGameUITransitionEvent(UIManager::GameState::RESULTS);
}

void LevelManager::PlayEndOfMatch(bool hasWon)
{
    AudioManager& audio = AudioManager::Instance();
    audio.FadeAudio(eAudioSource::MUSIC, crowdFadeSeconds);
    if (hasWon)
        CallLater("WinMusic", beforeMusicSeconds);
    else
        audio.PlayAudio(eAudioSource::MUSIC, "Music_Lose", true);
    audio.FadeAudio(eAudioSource::AMBIENT, crowdFadeSeconds);
    audio.PlayAudio(eAudioSource::ENVIRONMENT, "Bell");
    audio.PlayAudio(eAudioSource::UI, "Round_End_Crowd");
}

/// Plays the music for a win. One wrestler has a victory theme.
void LevelManager::WinMusic()
{
    constexpr float ownSeconds = 7.297f;
    const bool isBaker = KRN::GetPlayer(KRN::localPlayer)->characterName == "Baker";
    AudioManager& audio = AudioManager::Instance();
    if (isBaker) audio.PlayAudio(eAudioSource::MUSIC, "Music_Win_Baker");
    audio.PlayAudioQueued(eAudioSource::MUSIC, "Music_Win", true, {.delay = isBaker ? ownSeconds : 0.0f});
}
