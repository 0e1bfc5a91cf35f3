#include "localmp/match/LocalMpFightBridge.h"

#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "localmp/LocalMpMatchContext.h"
#include "ui/framework/UIManager.h"

void LocalMpFightBridge::ApplyPauseToLocalFight(bool paused)
{
    UIManager::OnGameUITransitionEvent(paused ? UIManager::GameState::PAUSE : UIManager::GameState::FIGHT);
    KRN::PauseGame(paused);
}

void LocalMpFightBridge::EndLocalMpFightShipped()
{
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    LocalMpMatchContext::EndingLocalMpFight = true;
    if (LevelManager* level = LevelManager::_instance.Get()) level->m_fightQuit = true;
    KRN::FireGameEnds(KRN::GetPlayer2(), KRN::GetPlayer1());
    LocalMpMatchContext::EndingLocalMpFight = false;
}
