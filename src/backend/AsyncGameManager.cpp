#include "backend/AsyncGameManager.h"

#include "game/GameManager.h"

void AsyncGameManager::OnStarted()
{
    GameManager::IsLocalProfile = true;
    GameManager& game = *GameManager::m_instance;
    game.OnInitializationCompleted(game.m_bFirstLaunch);
}
