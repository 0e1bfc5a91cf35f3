#include "game/Game.h"

#include "determinism/proof/DeterminismAutoRunner.h"
#include "fight/moves/MoveTypes.h"
#include "game/arena/ArenaScene.h"
#include "services/Services.h"
#include "ui/UiFramework.h"

void Game::Start()
{
    Services::Start();
    UiFramework::Start();
    RegisterMoveTypes();
    RegisterArenaScene();
    DeterminismAutoRunner::AutoSpawn();
}
