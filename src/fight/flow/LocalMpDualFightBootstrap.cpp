#include "fight/flow/LocalMpDualFightBootstrap.h"

#include "game/GameManager.h"
#include "services/logging/GameLog.h"

// At rest: whether the player's data and the rosters are there.
bool LocalMpDualFightBootstrap::IsGameReadyForFight()
{
    return GameManager::m_instance &&
           (GameManager::m_state == eGameState::MENU || GameManager::m_state == eGameState::GAME);
}

// At rest: the fight.
void LocalMpDualFightBootstrap::StartSinglesExhibition(eCharacterNames, eRarity, eCharacterNames, eRarity, int)
{
    GameLog::Error("[LocalMP-dual] Game not ready — cannot start fight");
}
