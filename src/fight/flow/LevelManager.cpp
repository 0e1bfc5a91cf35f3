/*
 * Ties a match to the engine's events, the user interface and the sound, from the level's creation
 * to its destruction. OnCreated publishes the level as _instance and onScreen as the user
 * interface's view of it, then listens to KRN. A result reaches AcceptResult through OnGameEnds or
 * through the check in OnFrame. The two countdowns are fed by steps or by frames, depending on
 * DeterminismMode. OnDestroyed takes back the view and resets the sound, and
 * GetReversalCostMultiplier prices reversals by m_reversalCount.
 */
#include "fight/flow/LevelManager.h"

#include "core/audio/AudioManager.h"
#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/camera/IntroFlight.h"
#include "fight/combat/EnergySystem.h"
#include "fight/engine/KRN.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/TaughtFight.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/PinCalls.h"
#include "fight/presentation/SpecialGuestController.h"
#include "game/GameManager.h"
#include "ui/framework/UIManager.h"

#include <functional>
#include <numeric>

namespace {

// seconds in which the menu's music fades out before a fight, and the fight's sounds after it
constexpr float menuMusicSeconds = 0.25f;

/// The running match, as the user interface sees it.
struct MatchOnScreen : UIManager::Fight
{
    static const LevelManager* Level() { return LevelManager::_instance.Get(); }

    // Unlike the queries below, this one needs an existing level.
    Routine AttemptStartGame() override { return LevelManager::_instance->AttemptStartGame(); }
    bool IsInitialized() const override { return Level() && Level()->IsArenaReady(); }
    bool IsRunning() const override { return Level() && Level()->m_fightStarted && !Level()->m_fightEnded; }
    bool CanPlayReplay() const override
    {
        const UIManager* screens = UIManager::GetInstance();
        // Between two devices, only the winner can play the replay.
        const bool wantsToSee = !FightPause::IsShared() || (Level() && Level()->playerWon);
        return wantsToSee && screens && screens->_pnlGameResults && GameManager::m_instance->CanPlayReplay();
    }
    bool IsLocalMpMatch() const override { return FightPause::IsShared(); }
};
MatchOnScreen onScreen;

}

void LevelManager::OnCreated()
{
    _instance = this;
    UIManager::fight = &onScreen;
    AudioManager::Instance().FadeAudio(eAudioSource::MUSIC, menuMusicSeconds);
    m_listening.Add(KRN::OnRoundBegins, this, [this](int) { OnRoundBegins(); });
    m_listening.Add(KRN::OnDecided, this, &LevelManager::OnDecided);
    m_listening.Add(KRN::OnRoundEnds, this, &LevelManager::OnRoundEnds);
    m_listening.Add(KRN::OnTimer, this, &LevelManager::AdaptMusic);
    m_listening.Add(KRN::OnGameEnds, this, [this](auto* winner, auto*) { AcceptResult(winner); });
    m_listening.Add(OnWrestlerWentIdle, this, &LevelManager::CheckIsInIdle);
}

void LevelManager::OnDestroyed()
{
    // If another level has already taken over _instance, the view and the sounds are in its use
    // and stay untouched.
    if (_instance.Get() != this) return;
    UIManager::fight = nullptr;
    AudioManager& audio = AudioManager::Instance();
    for (eAudioSource channel : {eAudioSource::AMBIENT, eAudioSource::MUSIC, eAudioSource::VOICE_COMM1})
        audio.FadeAudio(channel, menuMusicSeconds);
    PinCalls::End(); // stops the referee's count of a pin, during which the player may have left
    // A fight can be left during slow motion or a pause, which mustn't carry over into what
    // follows.
    audio.SlowMotionAudio(false);
    audio.PauseAudio(false);
}

/// Pauses the match when the player leaves the app.
void LevelManager::OnPause(bool isPaused)
{
    if (isPaused && m_fightStarted && !m_fightEnded && !m_fightQuit && !m_isForShow) PauseInGame();
}

/// Pauses the fight while the player looks at another window. Not in a match between two devices, since the other
/// player would have to wait.
void LevelManager::OnFocus(bool hasFocus)
{
    if (!FightPause::IsShared()) OnPause(!hasFocus);
}

// --- Frames and steps

void LevelManager::DeterminismFixedTick() { CountDown(Time::FixedDelta()); }

void LevelManager::OnFrame()
{
    // While DrivesRenderTickers is set, DeterminismFixedTick does the counting; counting here too
    // would take the time off twice.
    if (!DeterminismMode::DrivesRenderTickers) CountDown(Time::Delta());
    if (IsDecided()) AcceptResult(KRN::GetPlayer(m_winner).get());
}

void LevelManager::CountDown(float seconds)
{
    // Taking off at most what is left stops this countdown at 0. A step that runs again doesn't
    // count, as its time is already gone. The other countdown can end just below 0.
    if (!DeterminismMode::IsResimulating()) lastSubmissionLoopPlayTime -= std::min(lastSubmissionLoopPlayTime, seconds);
    if (lastToeToToePlayTime > 0.0f) lastToeToToePlayTime -= seconds;
}

float LevelManager::GetReversalCostMultiplier(eCardTier tier) const
{
    if (TaughtFight::AreReversalsCheap()) return 1.0f;
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const float steps[] = {variables.ReversalEnergyCostMultiplier_1, variables.ReversalEnergyCostMultiplier_2,
                           variables.ReversalEnergyCostMultiplier_3, variables.ReversalEnergyCostMultiplier_4};
    // Counts of 0 to 3 use that many steps, all others use all four. If the first two steps were
    // 1.5 and 1.2, a count of 2 would give 1 * 1.5 * 1.2 = 1.8, which the tier's own multiplier
    // then scales.
    const int count = m_reversalCount >= 0 && m_reversalCount < 4 ? m_reversalCount : 4;
    const float factor = std::accumulate(steps, steps + count, 1.0f, std::multiplies<float>());
    switch (tier) {
    case eCardTier::SP_SHARED:
        return factor * variables.SP1ReversalEnergyCostMultiplier;
    case eCardTier::SP_SIGNATURE:
        return factor * variables.SP2ReversalEnergyCostMultiplier;
    case eCardTier::SP_SUPER:
        return factor * variables.SP3ReversalEnergyCostMultiplier;
    default:
        // For other tiers the number of reversals makes no difference.
        return 1.0f;
    }
}

void LevelManager::Describe(Fields& f)
{
    MEMBERS(f, m_playerEnergySystem, m_opponentEnergySystem, m_modifierManager, m_guestController, m_introFlight,
            m_currentArena, m_isForShow, m_arenaManager, m_isGameLoaded, m_isInHurry, m_fightStarted, m_fightEnded,
            m_fightQuit, playerWon, TransitionToOutro, lastToeToToePlayTime, m_reversalCount);
    // CallLater gets the last two as strings, so renaming these methods means changing those
    // strings as well.
    MEMBERS(f, &LevelManager::WinMusic, &LevelManager::CheckIsInIdle, &LevelManager::SetCommentaryforLackOfAction);
    SKIPPED(f, lastSubmissionLoopPlayTime, m_winner, m_isOver, m_isResultTaken, m_fightBeganAt, networkErrorPopup,
            m_listening);
}
