#include "game/GameManager.h"

#include "fight/engine/TagManager.h"

GameManager::GameManager() = default;
GameManager::~GameManager() = default;
