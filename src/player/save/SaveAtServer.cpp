#include "player/save/SaveAtServer.h"

#include "engine/scene/UnscaledWait.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"

static bool IsIdle()
{
    const auto* save = GameManager::Manager<PlayerSaveData>();
    return !save || !save->IsBusySaving;
}

Routine SaveAtServer(bool& isThere)
{
    // longest time to wait for the server's answer, in seconds, since it may never come
    constexpr double longest = 120.0;
    isThere = false;
    co_await Within(longest, IsIdle);
    auto* save = GameManager::Manager<PlayerSaveData>();
    if (!save || save->IsBusySaving) co_return;
    const Connection hears = PlayerSaveData::OnReceivedByServer.Connect([&isThere] { isThere = true; });
    save->Save(true, true, false);
    if (!IsIdle()) co_await Within(longest, IsIdle);
}
