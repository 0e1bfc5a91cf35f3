/*
 * Reads, replaces, lists and deletes whole files with the standard library, and with POSIX calls
 * where data must reach the disk. Write fills a temporary file beside the target, flushes it and
 * renames it over the target. TemporaryFor and IsTemporary therefore have to agree on one pattern
 * of names, or DeleteTemporaries would miss leftovers. Errors travel as return values, and the
 * writing functions log theirs through FailedTo.
 */
#include "engine/data/Files.h"

#include "engine/base/program/Log.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace fs = std::filesystem;

// Returns false so that a caller can log and fail in one expression, after an "or".
static bool FailedTo(std::string_view action, const std::string& path, const std::string& reason)
{
    Log::Error("Can't " + std::string(action) + " " + path + ": " + reason);
    return false;
}

static bool MakeFolderOf(const std::string& path)
{
    // A bare file name has an empty parent, which create_directories would report as an error.
    fs::path folder = fs::path(path).parent_path();
    std::error_code error;
    if (!folder.empty()) fs::create_directories(folder, error);
    return !error || FailedTo("make the folder of", path, error.message());
}

static bool WriteThrough(const std::string& path, std::string_view bytes, std::ios::openmode mode)
{
    // Cleared so that the logged reason can't stem from an earlier, unrelated call.
    errno = 0;
    std::ofstream file(path, std::ios::binary | mode);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Writes out what the stream still buffers, so a full disk may show up only here. The state
    // must be tested afterwards; it also covers a failed opening.
    file.close();
    return !file.fail() || FailedTo("write", path, std::strerror(errno));
}

/// Waits until the file's contents are on the disk, not only in the system's memory.
static bool Flush(const std::string& path)
{
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    // some file systems can't wait for the disk, and report EINVAL
    bool isFlushed = fsync(file) == 0 || errno == EINVAL;
    close(file);
    return isFlushed;
}

Result<std::string> Files::Read(const std::string& path, size_t maxBytes)
{
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return Failure{path + ": there is no such file"};
    // Opens at the end, so that tellg gives the size, or -1 if opening failed.
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    // size of the file that was opened; asking by path could give that of another file, which has just replaced it
    const std::streamoff size = file.tellg();
    if (size < 0) return Failure{path + ": can't be read"};
    if (static_cast<size_t>(size) > maxBytes)
        return Failure{path + ": larger than " + std::to_string(maxBytes) + " bytes"};

    std::string bytes(static_cast<size_t>(size), '\0');
    // If the file has become shorter meanwhile, the read ends early and fails, rather than
    // returning a text padded with zeros.
    if (!file.seekg(0).read(bytes.data(), size)) return Failure{path + ": can't be read"};
    return bytes;
}

bool Files::Write(const std::string& path, std::string_view bytes)
{
    if (!MakeFolderOf(path)) return false;
    // Lies in the same folder, since a rename can't cross file systems.
    std::string temporary = TemporaryFor(path);
    if (WriteThrough(temporary, bytes, std::ios::trunc) && MoveIntoPlace(temporary, path)) return true;
    std::error_code ignored;
    fs::remove(temporary, ignored);
    return false;
}

std::string Files::TemporaryFor(const std::string& path)
{
    // Process number and counter keep apart writers of the same path, in other threads or
    // processes. The first temporary of process 4711 for a.json is a.json.4711-1.tmp.
    static std::atomic<unsigned> counter = 0;
    return path + "." + std::to_string(getpid()) + "-" + std::to_string(++counter) + ".tmp";
}

bool Files::MoveIntoPlace(const std::string& temporary, const std::string& path)
{
    // Must come before the rename; otherwise the new name could reach the disk before the
    // contents. On failure the temporary stays, and the caller has to remove it, as Write does.
    if (!Flush(temporary)) return FailedTo("write", path, std::strerror(errno));
    std::error_code error;
    fs::rename(temporary, path, error);
    if (error) return FailedTo("replace", path, error.message());
    // waits until the disk has the file's new name; without this, the old file may come back after a power cut
    Flush(fs::path(path).parent_path().string());
    return true;
}

// Strips the parts that TemporaryFor adds, from the back: a.json.4711-3.tmp loses its ending, then
// "-3", then ".4711". A name such as a-3.tmp fails in the second round, because no digits are
// left.
static bool IsTemporary(std::string_view path)
{
    constexpr std::string_view digits = "0123456789";
    if (!path.ends_with(".tmp")) return false;
    path.remove_suffix(4);
    for (char before : {'-', '.'}) {
        size_t end = path.find_last_not_of(digits);
        if (end == std::string_view::npos || end + 1 == path.size() || path[end] != before) return false;
        path = path.substr(0, end);
    }
    return true;
}

void Files::DeleteTemporaries(const std::string& folder)
{
    // The process number isn't compared, so this must not run while a file below the folder is
    // being written.
    for (const std::string& path : ListDeep(folder))
        if (IsTemporary(path)) Delete(folder + "/" + path);
}

bool Files::Append(const std::string& path, std::string_view bytes)
{
    // Adds to the file in place, without a temporary and without waiting for the disk.
    return MakeFolderOf(path) && WriteThrough(path, bytes, std::ios::app);
}

bool Files::Exists(const std::string& path)
{
    std::error_code error;
    return fs::is_regular_file(path, error);
}

bool Files::Delete(const std::string& path)
{
    std::error_code error;
    // The test comes first because remove would also delete an empty folder.
    return fs::is_regular_file(path, error) && fs::remove(path, error);
}

void Files::SetAside(const std::string& path, std::string_view problem)
{
    std::string kept = path + ".damaged";
    // Looks for a free name, since rename would silently replace an earlier damaged file.
    for (int number = 2; Exists(kept); ++number) kept = path + ".damaged-" + std::to_string(number);
    std::error_code error;
    fs::rename(path, kept, error);
    std::string outcome = error ? "it can't be kept: " + error.message() : "it is kept as " + kept;
    Log::Error(path + " is damaged (" + std::string(problem) + "); " + outcome);
}

std::vector<std::string> Files::List(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    // A missing folder gives an empty list; an error on the way ends the loop and keeps the names
    // found so far.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        std::error_code ignored;
        if (entry->is_regular_file(ignored)) names.push_back(entry->path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

std::vector<std::string> Files::ListDeep(const std::string& folder)
{
    std::vector<std::string> paths;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        std::error_code ignored;
        if (entry->is_regular_file(ignored)) paths.push_back(entry->path().lexically_relative(folder).string());
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}

bool Files::IsInside(std::string_view path)
{
    // The length is given because the literal holds a null character, at which it would otherwise
    // end.
    if (path.find_first_of(std::string_view("\\\0", 2)) != std::string_view::npos) return false;
    if (path.starts_with('/')) return false;
    while (!path.empty()) {
        size_t slash = path.find('/');
        // Compares whole parts: "a..b" passes, while "maps/../x" is refused although it would stay
        // inside.
        if (path.substr(0, slash) == "..") return false;
        // The last part has no slash; npos + 1 would wrap to 0 and the loop would never end.
        path.remove_prefix(slash == std::string_view::npos ? path.size() : slash + 1);
    }
    return true;
}
