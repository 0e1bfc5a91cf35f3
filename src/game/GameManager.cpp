#include "game/GameManager.h"

#include "fight/flow/FightBase.h"
#include "fight/teams/TagManager.h"
#include "ui/framework/UIManager.h"

GameManager::GameManager() : m_tagManager(std::make_shared<TagManager>()) {}
GameManager::~GameManager() = default;

static const char* SceneOf(eGameState state)
{
    switch (state) {
    case eGameState::INITIALIZATION:
        return "_Initialization";
    case eGameState::MENU:
        return "_Menu";
    case eGameState::GAME:
        return "_Game";
    default:
        return nullptr;
    }
}

void GameManager::AttemptChangeState(eGameState state, bool isForced)
{
    if (state == m_state && !isForced) return;
    m_statePrev = std::exchange(m_state, state);
    if (const char* scene = SceneOf(state))
        if (UIManager* screens = UIManager::GetInstance()) screens->LoadLevel(scene);
    OnStateChanged(m_state, m_statePrev);
}
