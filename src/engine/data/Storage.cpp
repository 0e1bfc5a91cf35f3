#include "engine/data/Storage.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <unistd.h>
#include <utility>

static std::string UserDataFolder()
{
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/kravix";
    if (const char* home = std::getenv("HOME"); home && *home) return std::string(home) + "/.local/share/kravix";
    std::error_code error;
    return std::filesystem::temp_directory_path(error).string() + "/kravix";
}

namespace {

/// The data folder that this program uses. The system releases its lock when the program ends, even after a crash.
struct ClaimedFolder
{
    std::string path;
    int lock = -1;
    bool isSubstitute = false; // whether the folder replaces the user's own one, which another running game has claimed
};
ClaimedFolder& Claimed()
{
    static auto* claimed = new ClaimedFolder;
    return *claimed;
}

bool Take(const std::string& folder)
{
    std::error_code ignored; // if the folder can't be created, opening the lock file in it fails and tells why
    // only the user may read the folder: its files prove who the player is
    if (std::filesystem::create_directories(folder, ignored))
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
    int lock = open((folder + "/running.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock < 0) Log::Warning("nothing can be kept in " + folder + ": " + std::strerror(errno));
    bool isLocked = lock >= 0 && flock(lock, LOCK_EX | LOCK_NB) == 0;
    if (lock >= 0 && !isLocked) {
        int reason = errno;
        close(std::exchange(lock, -1));
        if (reason == EWOULDBLOCK) return false;
        Log::Warning(folder + " knows no locks; only one game at a time may use it: " + std::strerror(reason));
    }
    if (isLocked) Files::DeleteTemporaries(folder);
    Claimed() = {.path = folder, .lock = lock};
    return true;
}

}

bool Storage::Claim(const std::string& chosenFolder)
{
    if (Claimed().lock >= 0) close(std::exchange(Claimed().lock, -1));
    if (!chosenFolder.empty()) {
        if (Take(chosenFolder)) return true;
        Log::Error("another running game keeps its saves in " + chosenFolder + "; give this one a folder of its own");
        return false;
    }
    std::string folder = UserDataFolder();
    for (int number = 2; !Take(folder); ++number) folder = UserDataFolder() + "-" + std::to_string(number);
    Claimed().isSubstitute = folder != UserDataFolder();
    if (IsBesideAnotherGame()) Log::Info("another game is running; this one keeps its saves in " + folder);
    return true;
}

bool Storage::IsBesideAnotherGame() { return Claimed().isSubstitute; }

std::string Storage::Folder() { return Claimed().path.empty() ? UserDataFolder() : Claimed().path; }

std::string Storage::PathOf(std::string_view path)
{
    ASSERT(Files::IsInside(path), "a path in the data folder must stay inside: " + std::string(path));
    return Folder() + "/" + std::string(path);
}

Result<std::string> Storage::Read(std::string_view path) { return Files::Read(PathOf(path)); }
bool Storage::Write(std::string_view path, std::string_view bytes) { return Files::Write(PathOf(path), bytes); }
bool Storage::Exists(std::string_view path) { return Files::Exists(PathOf(path)); }
bool Storage::Delete(std::string_view path) { return Files::Delete(PathOf(path)); }
std::vector<std::string> Storage::List(std::string_view folder) { return Files::List(PathOf(folder)); }
