// The computer fights for the player, in the modes where he may let it.
#include "fight/ai/TindraRandomAI.h"
#include "fight/engine/KRN.h"
#include "game/GameManager.h"

bool GameManager::CheckValidPlayerBotMode(eGameMode mode)
{
    using enum eGameMode;
    return mode == STORY_MODE || mode == PVE_EVENT || mode == CAMPAIGN_EVENT || mode == ROAD_TO_GLORY;
}

void GameManager::TogglePlayerAI(bool isEnabled)
{
    // A mode that doesn't allow the bot turns the request into false, which also removes that mode
    // from the remembered ones below.
    IsPlayerBotActive = isEnabled && CheckValidPlayerBotMode(m_gameMode);
    if (m_gameMode != eGameMode::ROAD_TO_GLORY) ToggleModePlayerBot(m_gameMode, IsPlayerBotActive);
    // The choice is already stored here, so a call without a fighter still counts; only the
    // handover of control is left out.
    if (!KRN::p1ControlsScript || KRN::GetCPU(1) == IsPlayerBotActive) return;
    if (!IsPlayerBotActive) TindraRandomAI::Of(1)->ResetAll();
    KRN::SetCPU(1, IsPlayerBotActive);
}

void GameManager::ToggleModePlayerBot(eGameMode mode, bool isEnabled)
{
    if (isEnabled)
        m_playerBotModes.insert(mode);
    else
        m_playerBotModes.erase(mode);
}
// Sets the flag alone; a fighter already in the ring keeps its present control.
void GameManager::SetPlayerBotFromMode(eGameMode mode) { IsPlayerBotActive = m_playerBotModes.contains(mode); }
