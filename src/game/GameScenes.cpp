#include "game/GameScenes.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/scene/Scenes.h"
#include "game/QVPermissionPlugin.h"
#include "game/WholeGame.h"
#include "online/AsyncGameManager.h"

template <class T> static Routine BuildWith(Scene&)
{
    SceneObject::Create(StringIdentifier::GAME_CONTROLLER_NAME).Add<T>();
    co_return;
}
static Routine BuildNothing(Scene&) { co_return; }

/// Registers the game's scenes, except "_MenuBackground" and "_Game", which are registered with the arena.
void RegisterGameScenes()
{
    Scenes::Register(firstScene, BuildWith<QVPermissionPlugin>);
    Scenes::Register("_Intro", BuildWith<WholeGame>);
    Scenes::Register("_Initialization", BuildWith<AsyncGameManager>);
    Scenes::Register("_Menu", BuildNothing);
}
