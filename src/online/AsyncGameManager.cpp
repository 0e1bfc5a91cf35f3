#include "online/AsyncGameManager.h"

#include "backend/UserNames.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"

void AsyncGameManager::OnStarted()
{
    GameManager::IsLocalProfile = true;
    GameManager& game = *GameManager::m_instance;
    game.OnInitializationCompleted(game.m_bFirstLaunch);
}

std::string AsyncGameManager::GetUserName() { return IsGuest() ? Texts::Get("k_POP_LOGIN_GUEST") : localUserName; }

bool AsyncGameManager::UpdateUserName(const std::string& name)
{
    if (!UserNames::IsValid(name)) return false;
    localUserName = name;
    OnAsyncUserName(name);
    return true;
}
