// The packs of content on this device. Each is a folder that comes before the game's own content, so that art and
// episodes can change without a new build. Main thread only.
#pragma once

#include "services/assetpacks/AssetPackArchive.h"

#include <vector>

namespace AssetPackBackupManager {

/// Before anything is loaded. Another build begins without any: its own content may be newer. So does another server.
/// Where the game hasn't come to its menu with some of them, it goes on without those.
void Mount();
/// The game loads what they may have changed; or it has, and waits for the player.
void SetOnTrial(bool isLoading);
/// The player leaves, and that is no fault of theirs.
void EndTrial();

bool IsAssetPackExistInBackupFolder(const QVAssetPack& pack);
/// Where it is unpacked, aside from the others.
std::string FolderForNew(const QVAssetPack& pack);
/// The pack is whole there. False where the disk refuses it.
[[nodiscard]] bool Adopt(const QVAssetPack& pack);
/// How much more all of them together may take on this device.
size_t RoomForNew();
/// What its server has now: older ones go, and where several have the same file, the last one counts.
void Follow(const std::vector<QVAssetPack>& packs);
/// From now on the game looks into those that have come, and into none that has gone: whoever calls this has it begin
/// anew, since what it has read is of yesterday. False where none has.
bool MountChanges();

}
