#include "modes/versus/FoundOpponent.h"

#include "game/GameManager.h"

FoundOpponent& FoundOpponent::Current()
{
    static FoundOpponent& none = *new FoundOpponent;
    auto* found = GameManager::Manager<FoundOpponent>();
    return found ? *found : none;
}
