#include "services/assetpacks/AssetPackBackupManager.h"

#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/DateTime.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Resources.h"
#include "engine/data/Storage.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "services/platform/Device.h"
#include "services/platform/HomeServer.h"

#include <algorithm>
#include <chrono>
#include <filesystem>

namespace fs = std::filesystem;

constexpr const char* unfinished = ".new";

static fs::path AssetPacksBackupBaseFolder() { return Storage::PathOf("AssetPacksBackup"); }
/// Returns the folder for the asset packs of this version of the game. Each server's packs have a folder of their own.
/// If the game isn't using a server, it takes those that it got from the player's home server before.
static fs::path FolderOfBuild()
{
    const std::string server = HomeServer::CurrentAddress().empty() ? HomeServer::Home() : HomeServer::CurrentAddress();
    const std::string mark = server.empty() ? "" : "-" + Encoding::ToHex(Digest::Sha256(server)).substr(0, 16);
    return AssetPacksBackupBaseFolder() / (Device::BuildVersion() + mark);
}
static std::string FolderNameOf(const QVAssetPack& pack) { return pack.name + "." + pack.digest; }

/// Returns the folders inside a folder; empty if it can't be read.
static std::vector<fs::path> FoldersIn(const fs::path& parent)
{
    std::vector<fs::path> folders;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(parent, error)) folders.push_back(entry.path());
    return folders;
}

/// Deletes a pack's folder. It is renamed first, so that it doesn't count as a complete pack if the game ends during
/// the deletion.
static void DeleteFolder(const fs::path& folder)
{
    fs::path going = folder;
    std::error_code error;
    if (folder.extension() != unfinished) fs::rename(folder, going += unfinished, error);
    fs::remove_all(error ? folder : going, error);
    if (error) Log::Warning(folder.string() + " can't be deleted: " + error.message());
}

namespace {

/// How the game's last starts with packs have ended. Packs are identified by the names of their folders.
struct Trials
{
    bool isOn = false;
    int failed = 0; // number of failed starts since the last successful one
    std::vector<std::string> passed, leftOut;
    int64_t leftOutAt = 0;

    void Describe(Fields& f) { MEMBERS(f, isOn, failed, passed, leftOut, leftOutAt); }
};
bool IsAmong(const std::vector<std::string>& names, const fs::path& pack)
{
    return std::ranges::count(names, pack.filename().string()) > 0;
}

Trials& GetTrials()
{
    static auto& trials = *new Trials;
    return trials;
}
std::string TrialsFile() { return Storage::PathOf("AssetPackTrials.json"); }

/// Returns the folders of packs in which the game looks for content, the newest last.
std::vector<fs::path>& MountedFolders()
{
    static auto& mounted = *new std::vector<fs::path>;
    return mounted;
}

/// Returns the packs that the server offered when it was last asked, the newest last.
std::vector<QVAssetPack>& OfferedPacks()
{
    static auto& offered = *new std::vector<QVAssetPack>;
    return offered;
}

/// Writes to the disk at once how the last starts have ended, before anything can go wrong.
void SaveTrials()
{
    KeptFiles::Write(TrialsFile(), ToJson(GetTrials()).Write());
    KeptFiles::Finish();
}

/// Uses packs again that were left out for a week, since the failed starts may have had another reason, such as a power
/// failure.
void TryAgainAfterAWeek()
{
    constexpr int64_t week = 7 * 86'400;
    if (std::abs(DateTime::UtcNow().UnixSeconds() - GetTrials().leftOutAt) > week) GetTrials().leftOut.clear();
}

/// Leaves out packs if the last start has ended before the menu: after one such start only new packs, after two in a
/// row all of them.
void LeaveOutSuspects()
{
    Trials& trials = GetTrials();
    ++trials.failed;
    for (const fs::path& pack : FoldersIn(FolderOfBuild()))
        if (trials.failed > 1 || !IsAmong(trials.passed, pack)) {
            Log::Warning("The game didn't start with the pack " + pack.filename().string() + ", and leaves it out.");
            trials.leftOut.push_back(pack.filename());
            trials.leftOutAt = DateTime::UtcNow().UnixSeconds();
        }
    SaveTrials();
}

/// Returns the folders of the packs to use, in the order that SaveOrderAsFileTimes has stored.
std::vector<fs::path> PacksToMount()
{
    std::vector<std::pair<fs::file_time_type, fs::path>> packs;
    for (const fs::path& folder : FoldersIn(FolderOfBuild())) {
        std::error_code error;
        if (folder.extension() != unfinished && !IsAmong(GetTrials().leftOut, folder))
            packs.emplace_back(fs::last_write_time(folder, error), folder);
    }
    std::ranges::sort(packs);
    std::vector<fs::path> folders;
    for (const auto& [time, folder] : packs) folders.push_back(folder);
    return folders;
}

/// Stores the order in which the server lists the packs, for the next start: as the times at which their folders were
/// last changed.
void SaveOrderAsFileTimes()
{
    auto time = fs::file_time_type::clock::now() - std::chrono::seconds(OfferedPacks().size());
    for (const QVAssetPack& pack : OfferedPacks()) {
        std::error_code isMissing;
        fs::last_write_time(FolderOfBuild() / FolderNameOf(pack), time += std::chrono::seconds(1), isMissing);
    }
}

}

void AssetPackBackupManager::SetOnTrial(bool isLoading)
{
    Trials& trials = GetTrials();
    if (trials.isOn == isLoading || (isLoading && MountedFolders().empty())) return;
    trials.isOn = isLoading;
    if (!isLoading) {
        trials.failed = 0;
        trials.passed.clear();
        for (const fs::path& pack : MountedFolders()) trials.passed.push_back(pack.filename());
    }
    SaveTrials();
}

void AssetPackBackupManager::EndTrial()
{
    if (std::exchange(GetTrials().isOn, false)) SaveTrials();
}

void AssetPackBackupManager::Mount()
{
    GetTrials() = KeptFiles::ReadRecord<Trials>(TrialsFile()).value_or(Trials());
    for (const fs::path& build : FoldersIn(AssetPacksBackupBaseFolder()))
        if (build != FolderOfBuild()) DeleteFolder(build);
    for (const fs::path& folder : FoldersIn(FolderOfBuild()))
        // deletes a pack that wasn't complete when the game ended
        if (folder.extension() == unfinished) DeleteFolder(folder);
    TryAgainAfterAWeek();
    if (std::exchange(GetTrials().isOn, false)) LeaveOutSuspects();
    (void)MountChanges();
    SetOnTrial(true);
}

bool AssetPackBackupManager::MountChanges()
{
    std::vector<fs::path> packs = PacksToMount();
    if (packs == MountedFolders()) return false;
    for (const fs::path& folder : MountedFolders()) Resources::RemoveRoot(folder.string());
    for (const fs::path& folder : packs) Resources::AddRoot(folder.string());
    MountedFolders() = std::move(packs);
    SetOnTrial(true);
    return true;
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

bool AssetPackBackupManager::AddPack(const QVAssetPack& pack)
{
    const fs::path folder = FolderOfBuild() / FolderNameOf(pack);
    std::error_code error;
    fs::rename(folder.string() + unfinished, folder, error);
    SaveOrderAsFileTimes();
    return !error;
}

size_t AssetPackBackupManager::RoomForNew()
{
    constexpr size_t most = size_t{1} << 30;
    size_t taken = 0;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(FolderOfBuild(), error))
        if (entry.is_regular_file(error)) taken += entry.file_size(error);
    return most - std::min(taken, most);
}

void AssetPackBackupManager::ApplyServerList(const std::vector<QVAssetPack>& packs)
{
    for (const fs::path& folder : FoldersIn(FolderOfBuild()))
        if (folder.extension() != unfinished && std::ranges::none_of(packs, [&](const QVAssetPack& pack) {
                return folder.filename() == FolderNameOf(pack);
            }))
            DeleteFolder(folder);
    OfferedPacks() = packs;
    SaveOrderAsFileTimes();
}
