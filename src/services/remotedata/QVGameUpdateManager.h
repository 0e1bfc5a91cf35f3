// Asks whether a newer build of the game is to be offered, and leads the player to it. Main thread only.
#pragma once

#include <functional>
#include <memory>
#include <string>

struct GameUpdateConfigData;

namespace QVGameUpdateManager {

/// By the remote variable "forceUpdateConfig". The record lives until the next check; without a configuration it offers
/// nothing.
const GameUpdateConfigData& CheckForGameUpdate();
/// By the packaged configuration, with its texts and pictures. The callback always comes.
void CheckForGameUpdate(std::function<void(const GameUpdateConfigData&)> callback);

/// Whether the player doesn't want to be asked about the offered version again.
void SetSkipUpdateState(bool isSkipped);
/// The version that he skipped; empty when there is none.
std::string GetSkipUpdateState();
/// The game's page in the store of this platform.
void OpenAppStore();

}
