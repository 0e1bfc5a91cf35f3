/*
 * Finds the running game's progress, or provides one shared object as a substitute.
 */
#include "player/progress/PlayerProgressionData.h"

#include "game/GameManager.h"

PlayerProgressionData& PlayerProgressionData::Current()
{
    if (auto* progress = GameManager::Manager<PlayerProgressionData>()) return *progress;
    static PlayerProgressionData& nobody = *new PlayerProgressionData;
    // Clears whatever earlier callers wrote into the substitute.
    nobody = {};
    return nobody;
}
