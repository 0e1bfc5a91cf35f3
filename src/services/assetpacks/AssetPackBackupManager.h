// The packs of content on this device. Each is a folder that takes precedence over the game's own content, so that art
// and episodes can change without a new build. Main thread only.
#pragma once

#include "services/assetpacks/AssetPackArchive.h"

#include <vector>

namespace AssetPackBackupManager {

/// Must be called before anything is loaded. A new build, or another server, starts without packs, since its own
/// content may be newer. Packs with which the game didn't reach its menu are left out.
void Mount();
/// True while the game loads content that the packs may have changed; false once it has reached the menu.
void SetOnTrial(bool isLoading);
/// Called when the player quits during the loading, which isn't a fault of the packs.
void EndTrial();

bool IsAssetPackExistInBackupFolder(const QVAssetPack& pack);
/// The folder into which a new pack is unpacked, separate from the complete ones.
std::string FolderForNew(const QVAssetPack& pack);
/// Called when the pack is completely unpacked. False if the disk refuses it.
[[nodiscard]] bool Adopt(const QVAssetPack& pack);
/// How many more bytes all packs together may use on this device.
size_t RoomForNew();
/// Takes over the server's current list: packs that aren't in it are deleted. If several packs have the same file, the
/// last one counts.
void Follow(const std::vector<QVAssetPack>& packs);
/// Uses the new packs from now on, and no deleted ones. The caller must restart the game, since what it has loaded is
/// outdated. False if nothing has changed.
bool MountChanges();

}
