#include "services/platform/OpenedLinks.h"

#include "engine/data/Files.h"
#include "engine/data/Storage.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

static constexpr const char* linkFile = "opened.link";

/// Returns whether a game is running with this data folder, by the lock that it holds on the saves there.
static bool IsGameRunning(const std::string& folder)
{
    const int lock = open((folder + "/running.lock").c_str(), O_RDWR | O_CLOEXEC);
    if (lock < 0) return false;
    const bool isFree = flock(lock, LOCK_EX | LOCK_NB) == 0;
    close(lock);
    return !isFree;
}

bool OpenedLinks::PassToRunningGame(const std::string& dataFolder, const std::string& link)
{
    const std::string folder = dataFolder.empty() ? Storage::Folder() : dataFolder;
    return IsGameRunning(folder) && Files::Write(folder + "/" + linkFile, link);
}

std::string OpenedLinks::TakeLastLink()
{
    if (!Storage::Exists(linkFile)) return {};
    const std::string link = Storage::Read(linkFile).ValueOr("");
    Storage::Delete(linkFile);
    return link;
}
