// Determines whether a newer build of the game should be offered, and takes the player to it. Main thread only.
#pragma once

#include <functional>
#include <memory>
#include <string>

struct GameUpdateConfigData;

namespace QVGameUpdateManager {

/// Checks for an update by the remote variable "forceUpdateConfig". The result is valid until the next check; without a
/// configuration, no update is offered.
const GameUpdateConfigData& CheckForGameUpdate();
/// Checks for an update by the packaged configuration, and loads its texts and pictures. The callback is always called.
void CheckForGameUpdate(std::function<void(const GameUpdateConfigData&)> callback);

/// Stores whether the player skips the offered version, and isn't asked about it again.
void SetSkipUpdateState(bool isSkipped); // At rest: an offer that the player can skip
/// Returns the version that the player has skipped; empty if there is none.
std::string GetSkipUpdateState(); // At rest: an offer that the player can skip
/// Opens the game's page in the store of this platform.
void OpenAppStore();

}
