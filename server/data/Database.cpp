#include "server/data/Database.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "server/Limits.h"
#include "server/Pause.h"

#include <chrono>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>
#include <vector>

namespace Servers {

/// Makes the folder readable only for the system account that runs the servers.
static void KeepForItself(const std::string& folder)
{
    using std::filesystem::perms;
    std::error_code ignored; // an error is ignored, since some disks don't store who owns a file
    std::filesystem::create_directories(folder, ignored);
    std::filesystem::permissions(folder, perms::owner_all, ignored);
    for (const char* ending : {"", "-wal", "-shm"})
        if (const std::string file = Database::PathIn(folder) + ending; std::filesystem::exists(file, ignored))
            std::filesystem::permissions(file, perms::owner_read | perms::owner_write, ignored);
}

Sqlite Database::Open(const std::string& folder)
{
    Result<Sqlite> database = Sqlite::Open(folder.empty() ? "" : PathIn(folder));
    ASSERT(database, database.Error());
    // Settings of the database: after a crash of the program nothing is lost, after a power failure at most the last
    // moments. Changes wait in a log beside the database, which TidyUp empties; only if the log reaches 64000 pages
    // (256 MB) does a request have to empty it.
    for (const std::string& setting :
         {"pragma page_size = " + std::to_string(pageSize), std::string("pragma journal_mode = wal"),
          std::string("pragma synchronous = normal"), std::string("pragma cache_size = -65536"),
          std::string("pragma wal_autocheckpoint = 64000"), std::string("pragma journal_size_limit = 33554432")}) {
        const Result<Sqlite::Rows> set = database->Run(setting);
        ASSERT(set, set.Error());
    }
    if (!folder.empty()) KeepForItself(folder);
    return std::move(*database);
}

std::jthread Database::TidyUp(const std::string& folder)
{
    if (folder.empty()) return {};
    return std::jthread([folder](const std::stop_token& stop) {
        constexpr int often = 30; // seconds after which the log is moved into the database
        // size of the log, in bytes, from which it is moved into the database at once
        constexpr uintmax_t longest = 32 << 20;
        const std::string log = PathIn(folder) + "-wal";
        Result<Sqlite> database = Sqlite::Open(PathIn(folder));
        for (int seconds = 1; database && Pause(stop, std::chrono::seconds(1)); ++seconds) {
            std::error_code isMissing;
            const uintmax_t size = std::filesystem::file_size(log, isMissing);
            if (isMissing) continue;
            if (seconds % often == 0 || size > longest) (void)database->Run("pragma wal_checkpoint");
            const int file = open(log.c_str(), O_RDONLY | O_CLOEXEC);
            fdatasync(file);
            close(file);
        }
    });
}

void Database::ReadOnce(const std::stop_token& stop, const std::string& folder)
{
    constexpr size_t size = 1 << 20;
    std::vector<char> piece(size);
    std::ifstream file(PathIn(folder), std::ios::binary);
    while (!stop.stop_requested() && file.read(piece.data(), size)) {
    }
}

bool Database::HasOldPages(const std::string& folder)
{
    Result<Sqlite> database = Sqlite::Open(PathIn(folder));
    const Result<Sqlite::Rows> size = database ? database->Run("pragma page_size") : database.Why();
    return size && (*size)[0][0].Int64() != pageSize;
}

Result<void> Database::RenewPages(const std::string& folder)
{
    const std::string path = PathIn(folder), renewed = path + "-renewed";
    const auto dropIt = [&] {
        for (const char* ending : {"", "-journal"}) Files::Delete(renewed + ending);
    };
    dropIt(); // an interrupted call may have left a part
    std::error_code isUnknown;
    const uintmax_t free = std::filesystem::space(folder, isUnknown).available;
    if (!isUnknown && free < std::filesystem::file_size(path, isUnknown) + Limits::spareRoom)
        return Failure{"there is too little room on the disk"};
    {
        Result<Sqlite> old = Sqlite::Open(path);
        Result<Sqlite::Rows> written = old ? old->Run("pragma page_size = " + std::to_string(pageSize)) : old.Why();
        if (written) written = old->Run("vacuum into ?", renewed);
        if (!written) {
            dropIt();
            return written.Why();
        }
    }
    // Once nobody has it open, the old database has no log any more. A log that stays would damage the new one.
    if (Files::Exists(path + "-wal") || !Files::MoveIntoPlace(renewed, path)) {
        dropIt();
        return Failure{"the old database can't be replaced"};
    }
    return {};
}

}
