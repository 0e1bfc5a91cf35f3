#include "player/progress/PlayerProgressionData.h"

#include "game/GameManager.h"

PlayerProgressionData& PlayerProgressionData::Current()
{
    GameManager* game = GameManager::m_instance;
    if (game && game->m_progressionData) return *game->m_progressionData;
    static PlayerProgressionData& nobody = *new PlayerProgressionData;
    nobody = {};
    return nobody;
}
