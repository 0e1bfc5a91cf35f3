// The database file "servers.db" in the servers' folder: its settings, and when its changes reach the disk.
#pragma once

#include "engine/data/Sqlite.h"

#include <stop_token>
#include <thread>

namespace Servers::Database {

/// Bytes of a page. Each change writes whole pages, so they are small.
inline constexpr int64_t pageSize = 4096;
inline std::string PathIn(const std::string& folder) { return folder + "/servers.db"; }

/// Opens the database, or a new one in memory if `folder` is empty.
Sqlite Open(const std::string& folder);
/// Starts a thread that waits for the disk in place of the requests. Changes are first written to a log beside the
/// database: once a second, the thread makes sure that the log is on the disk, and from time to time it moves the log
/// into the database. It doesn't do that more often, since the next request then has to wait for the disk.
std::jthread TidyUp(const std::string& folder);

/// Reads the file from its beginning to its end, so that the system has it in memory if there is room. Requests and
/// checks read small pieces from everywhere, which takes a disk many times as long.
void ReadOnce(const std::stop_token& stop, const std::string& folder);

/// Whether the database still has the larger pages of earlier versions.
bool HasOldPages(const std::string& folder);
/// Writes a database with old pages anew, which may take minutes. If that fails or is interrupted, the old one stays.
Result<void> RenewPages(const std::string& folder);

}
