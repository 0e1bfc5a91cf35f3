#include "services/assetpacks/AssetPackBackupManager.h"

#include "engine/base/program/Log.h"
#include "engine/data/Resources.h"
#include "engine/data/Storage.h"
#include "services/platform/Device.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

constexpr const char* unfinished = ".new";

/// One folder for each build.
static fs::path AssetPacksBackupBaseFolder() { return Storage::PathOf("AssetPacksBackup"); }
static fs::path FolderOfBuild() { return AssetPacksBackupBaseFolder() / Device::BuildVersion(); }
static std::string FolderNameOf(const QVAssetPack& pack) { return pack.name + "." + pack.digest; }

/// Of what can't be read, nothing.
static std::vector<fs::path> FoldersIn(const fs::path& parent)
{
    std::vector<fs::path> folders;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(parent, error)) folders.push_back(entry.path());
    return folders;
}

static void DeleteFolder(const fs::path& folder)
{
    std::error_code error;
    fs::remove_all(folder, error);
    if (error) Log::Warning(folder.string() + " can't be deleted: " + error.message());
}

void AssetPackBackupManager::Mount()
{
    for (const fs::path& build : FoldersIn(AssetPacksBackupBaseFolder()))
        if (build != FolderOfBuild()) DeleteFolder(build);
    std::vector<std::pair<fs::file_time_type, fs::path>> packs; // the newest one is looked into first
    for (const fs::path& folder : FoldersIn(FolderOfBuild())) {
        std::error_code error;
        if (folder.extension() == unfinished)
            DeleteFolder(folder); // the game has ended meanwhile
        else
            packs.emplace_back(fs::last_write_time(folder, error), folder);
    }
    std::ranges::sort(packs);
    for (const auto& [time, folder] : packs) Resources::AddRoot(folder.string());
}

bool AssetPackBackupManager::IsAssetPackExistInBackupFolder(const QVAssetPack& pack)
{
    std::error_code error;
    return fs::exists(FolderOfBuild() / FolderNameOf(pack), error);
}

std::string AssetPackBackupManager::FolderForNew(const QVAssetPack& pack)
{
    const fs::path folder = FolderOfBuild() / (FolderNameOf(pack) + unfinished);
    DeleteFolder(folder);
    return folder.string();
}

bool AssetPackBackupManager::Adopt(const QVAssetPack& pack)
{
    const fs::path folder = FolderOfBuild() / FolderNameOf(pack);
    std::error_code error;
    fs::rename(folder.string() + unfinished, folder, error);
    if (error) return false;
    Resources::AddRoot(folder.string());
    return true;
}

void AssetPackBackupManager::DeleteAllBut(const std::vector<QVAssetPack>& packs)
{
    for (const fs::path& folder : FoldersIn(FolderOfBuild()))
        if (folder.extension() != unfinished && std::ranges::none_of(packs, [&](const QVAssetPack& pack) {
                return folder.filename() == FolderNameOf(pack);
            }))
            DeleteFolder(folder);
}
