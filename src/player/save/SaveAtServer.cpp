#include "player/save/SaveAtServer.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "game/GameManager.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/ServerSave.h"

Routine SaveAtServer(bool& isThere)
{
    isThere = false;
    PlayerSaveData& save = *GameManager::Manager<PlayerSaveData>();
    const auto isIdle = [&save] { return !save.IsBusySaving; };
    co_await Until(isIdle);
    const Connection hears = QV_AsyncMultiplayer::OnUpdatePlayerSavedDataSuccessEvent.Connect(
        [&isThere](const auto&, const auto&, const std::string& tag) {
            isThere |= tag == ServerSave::SERVER_SAVE_KEY;
        });
    save.Save(true, true, false);
    if (save.IsBusySaving) co_await Until(isIdle);
}
