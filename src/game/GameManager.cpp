#include "game/GameManager.h"

#include "fight/flow/FightBase.h"
#include "fight/teams/TagManager.h"

GameManager::GameManager() : m_tagManager(std::make_unique<TagManager>()) {}
GameManager::~GameManager() = default;
