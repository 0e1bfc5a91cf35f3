#include "player/save/KeptSave.h"

#include "engine/data/KeptFiles.h"
#include "engine/net/MainThread.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Component.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/SaveAtServer.h"
#include "services/utilities/PlayerPrefsManager.h"

static Routine SendToServer(std::function<void(bool isKept)> callback)
{
    bool isThere = false;
    co_await SaveAtServer(isThere);
    callback(isThere);
}

void KeptSave::Write(Component& owner, eSave changed, std::function<void(bool isKept)> callback)
{
    PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
    if (!save.Loaded()) // nothing is written, since the game is about to restart, perhaps with another save
        return MainThread::Post(Ref<Component>(&owner), [callback = std::move(callback)] { callback(false); });
    save.SetDirty(changed, true, false);
    PlayerPrefsManager::Save();
    ThreadPool::Run(Ref<Component>(&owner), KeptFiles::Finish, [&owner, callback = std::move(callback)](bool isKept) {
        const auto* kept = GameManager::Manager<PlayerSaveData>();
        if (!isKept || !kept || !kept->HasServerCopy()) return callback(isKept);
        owner.StartRoutine(SendToServer(callback));
    });
}
