#include "player/save/KeptSave.h"

#include "engine/data/KeptFiles.h"
#include "engine/net/ThreadPool.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "services/utilities/PlayerPrefsManager.h"

void KeptSave::Write(Component& owner, eSave changed, std::function<void(bool isKept)> callback)
{
    GameManager::Manager<PlayerSaveData>()->SetDirty(changed, true, false);
    PlayerPrefsManager::Save();
    ThreadPool::Run(Ref<Component>(&owner), KeptFiles::Finish, std::move(callback));
}
