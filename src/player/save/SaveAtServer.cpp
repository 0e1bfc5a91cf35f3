#include "player/save/SaveAtServer.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/scene/UnscaledWait.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/ServerSave.h"

static bool IsIdle()
{
    const auto* save = GameManager::Manager<PlayerSaveData>();
    return !save || !save->IsBusySaving;
}

Routine SaveAtServer(bool& isThere)
{
    constexpr double longest = 120.0; // an answer may never come
    isThere = false;
    co_await Within(longest, IsIdle);
    auto* save = GameManager::Manager<PlayerSaveData>();
    if (!save || save->IsBusySaving) co_return;
    const Connection hears = QV_AsyncMultiplayer::OnUpdatePlayerSavedDataSuccessEvent.Connect(
        [&isThere](const auto&, const auto&, const std::string& tag) {
            isThere |= tag == ServerSave::SERVER_SAVE_KEY;
        });
    save->Save(true, true, false);
    if (!IsIdle()) co_await Within(longest, IsIdle);
}
