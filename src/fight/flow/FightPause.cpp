/*
 * Turns a wish to pause or resume into an immediate Apply or, between two devices, into a request
 * to the partner, which must be installed by then.
 */
#include "fight/flow/FightPause.h"

#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TrainingFightSetup.h"
#include "ui/framework/UIManager.h"

bool FightPause::IsShared() { return KRN::fight.isBetweenDevices; }

void FightPause::Begin()
{
    const TrainingFightSetup::Drill* drill = TrainingFightSetup::drill;
    if (drill && drill->IsEndShown()) return;
    IsShared() ? partner->Request(true) : Apply(true);
}
void FightPause::End() { IsShared() ? partner->Request(false) : Apply(false); }

void FightPause::Apply(bool paused)
{
    using enum UIManager::GameState;
    const bool isMenuOpen = UIManager::GetStateGame() == PAUSE;
    // Resuming without an open pause menu must not send the screens back to their previous state.
    if (paused || isMenuOpen) UIManager::OnGameUITransitionEvent(paused ? PAUSE : UIManager::GetStateGamePrev());
    KRN::PauseGame(paused);
    // While m_fightQuit is set, LevelManager::OnPause doesn't pause, so resuming clears it.
    if (LevelManager* level = LevelManager::_instance.Get(); level && !paused) level->m_fightQuit = false;
}
