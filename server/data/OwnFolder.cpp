#include "server/data/OwnFolder.h"

#include "engine/data/Files.h"
#include "server/data/Database.h"
#include "server/data/WrittenFiles.h"

#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace Servers {

OwnFolder::~OwnFolder()
{
    if (m_lock >= 0) close(m_lock);
}

std::string OwnFolder::StateOfDatabase() const
{
    const std::string path = Database::PathIn(m_path);
    const FileVersion file = FileVersion::Of(path);
    if (Files::Exists(path + "-wal") || !file.canBeRead) return {};
    return std::to_string(file.size) + " " + std::to_string(file.time.time_since_epoch().count());
}

Result<void> OwnFolder::Take()
{
    std::error_code why;
    std::filesystem::create_directories(m_path, why);
    m_lock = open((m_path + "/running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (m_lock < 0) return Failure{m_path + " can't be written to: " + (why ? why.message() : std::strerror(errno))};
    if (flock(m_lock, LOCK_EX | LOCK_NB) != 0) return Failure{"Other servers run with " + m_path + " already."};
    char left[100];
    const ssize_t size = pread(m_lock, left, sizeof left, 0);
    const std::string state = StateOfDatabase();
    m_isAsLeft = !state.empty() && state == std::string(left, static_cast<size_t>(std::max<ssize_t>(size, 0)));
    // From now on, the state counts as unknown until the servers have ended in good order.
    if (ftruncate(m_lock, 0) != 0) return Failure{m_path + " can't be written to: " + std::strerror(errno)};
    return m_isAsLeft ? Result<void>() : CheckAll();
}

/// Whether the disk is full, in which case even a sound database can't be opened.
static bool IsFull(const std::string& folder)
{
    constexpr uintmax_t least = 1 << 20;
    std::error_code failure;
    const std::filesystem::space_info disk = std::filesystem::space(folder, failure);
    return !failure && disk.available < least;
}

Result<void> OwnFolder::CheckAll() const
{
    const std::string path = Database::PathIn(m_path);
    const std::jthread reader(Database::ReadOnce, m_path);
    Result<Sqlite> database = Sqlite::Open(path);
    const Result<Sqlite::Rows> read =
        database ? database->Run("pragma quick_check(1)") : Result<Sqlite::Rows>(database.Why());
    const std::string state = !read ? read.Error() : read->empty() ? "" : (*read)[0][0].Text();
    if (state == "ok") return {};
    if (IsFull(m_path))
        return Failure{"There is no room left on the disk of " + m_path + ". Make some, and start again."};
    // fails if the database can't be opened: the file may belong to another program
    if (!database) return database.Why();
    return Failure{path + " is damaged (" + state + "). Go back to a copy of the folder: see server/RUNNING.md"};
}

void OwnFolder::Leave() const
{
    const std::string state = StateOfDatabase();
    // If the disk refuses, the next start checks the database.
    (void)!pwrite(m_lock, state.data(), state.size(), 0);
}

}
