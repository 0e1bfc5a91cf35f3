// The packs of content on this device. Each is a folder that takes precedence over the game's own content, so that art
// and episodes can change without a new build. Main thread only.
#pragma once

#include "services/assetpacks/AssetPackArchive.h"

#include <vector>

namespace AssetPackBackupManager {

/// Adds the packs to the game's content. Must be called before anything is loaded. A new build, or another server,
/// starts without packs, since its own content may be newer. Packs with which the game didn't reach its menu are left
/// out.
void Mount();
/// Called with true when the game begins to load content that packs may have changed, and with false once it has
/// reached the menu.
void SetOnTrial(bool isLoading);
/// Called when the player quits during the loading, so that this doesn't count against the packs.
void EndTrial();

bool IsAssetPackExistInBackupFolder(const QVAssetPack& pack);
/// Returns the folder into which a new pack is unpacked, separate from the complete ones.
std::string FolderForNew(const QVAssetPack& pack);
/// Adds a pack that is completely unpacked. Returns false if the disk refuses it.
[[nodiscard]] bool AddPack(const QVAssetPack& pack);
/// Returns how many more bytes the packs on this device may use together.
size_t RoomForNew();
/// Takes over the server's current list: packs that aren't in it are deleted. If several packs contain the same file,
/// that of the pack which stands last in the list is used.
void ApplyServerList(const std::vector<QVAssetPack>& packs);
/// Uses the new packs from now on, and no deleted ones. Returns false if nothing has changed; otherwise the caller must
/// restart the game, since what it has loaded is outdated.
bool MountChanges();

}
