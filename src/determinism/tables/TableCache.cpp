#include "determinism/tables/TableCache.h"

#include "determinism/run/DeterminismArming.h"
#include "determinism/tables/TableFile.h"
#include "determinism/tables/TableKeys.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <mutex>
#include <set>

namespace fs = std::filesystem;

namespace {

constexpr const char* CacheFolderName = "DeterminismTableCache";
constexpr const char* CacheOffSwitch = "localmp-tablecache.off"; // a file of this name switches the cache off
// if all files together have more bytes than this, those that weren't used for longest are deleted
constexpr uintmax_t CacheCapBytes = 64 << 20;
constexpr uintmax_t bytesAfterSweep = CacheCapBytes * 4 / 5;

struct CacheCounts
{
    int rootHits = 0, boneHits = 0, misses = 0, noSource = 0, readFailures = 0, queued = 0;
    double loadMs = 0.0;
};
CacheCounts cacheCounts;
// how many files were written, couldn't be written, or were deleted; background threads count them, too
std::atomic<int> written = 0, writeFailures = 0, evicted = 0;

bool isOn = false;
bool wasSwept = false; // true once old files were deleted, which happens once after each start of the program

/// Names of files that are being written, or will be.
struct Pending
{
    std::mutex lock;
    std::set<std::string> paths;
};
Pending& GetPending()
{
    static Pending& pending = *new Pending;
    return pending;
}

std::string Root() { return Storage::PathOf(CacheFolderName); }
std::string Folder() { return Root() + "/" + TableKeys::VersionTag(); }

std::vector<fs::path> FoldersIn(const fs::path& parent, std::error_code& error)
{
    std::vector<fs::path> folders;
    for (fs::directory_iterator entry(parent, error), end; !error && entry != end; entry.increment(error)) {
        std::error_code ignored;
        if (entry->is_directory(ignored)) folders.push_back(entry->path());
    }
    return folders;
}

/// Deletes the tables of other versions of the game. If the others take too much room, also deletes those that weren't
/// used for longest.
void CacheSweep(const fs::path& root, const fs::path& keep)
{
    std::error_code ignored;
    for (const fs::path& folder : FoldersIn(root, ignored))
        if (folder != keep) fs::remove_all(folder, ignored);

    struct File
    {
        fs::path path;
        fs::file_time_type lastUse;
        uintmax_t size;
    };
    std::vector<File> files;
    uintmax_t total = 0;
    for (const std::string& name : Files::List(keep)) {
        std::error_code error;
        fs::path path = keep / name;
        File file{path, fs::last_write_time(path, error), fs::file_size(path, error)};
        if (error || path.extension() != ".tbl") continue;
        total += file.size;
        files.push_back(std::move(file));
    }
    if (total <= CacheCapBytes) return;
    std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.lastUse < b.lastUse; });
    for (const File& file : files) {
        if (total <= bytesAfterSweep) return;
        total -= file.size;
        if (fs::remove(file.path, ignored)) ++evicted;
    }
}

/// Calls `produce` and writes the bytes that it returns to a file, all in the background. Does nothing while the file
/// is still being written.
void CacheQueueBytes(const std::string& key, std::function<std::string()> produce)
{
    std::string path = TableCache::CachePath(key);
    {
        std::lock_guard guard(GetPending().lock);
        if (!GetPending().paths.insert(path).second) return;
    }
    ++cacheCounts.queued;
    bool isFirst = !std::exchange(wasSwept, true);
    ThreadPool::Run([path, produce = std::move(produce), isFirst, root = Root(), folder = Folder()] {
        if (isFirst) CacheSweep(root, folder);
        ++(Files::Write(path, produce()) ? written : writeFailures);
        std::lock_guard guard(GetPending().lock);
        GetPending().paths.erase(path);
    });
}

}

void TableCache::CacheConfigure()
{
    cacheCounts = {};
    written = writeFailures = evicted = 0;
    isOn = !Files::Exists(DeterminismArming::PathFor(CacheOffSwitch));
}

std::string TableCache::CachePath(std::string_view key)
{
    return Text::Format("{0}/{1:x16}.tbl", Folder(), Fnv1a::Hash64(key));
}

bool TableCache::CacheRead(const Key& key, MotionTable& expected)
{
    if (!isOn) return false;
    if (!key) {
        ++cacheCounts.noSource;
        return false;
    }
    double start = Time::RealSinceStart();
    std::string path = CachePath(*key);
    Result<std::string> bytes = Files::Read(path);
    Result<bool> isFound = bytes ? TableFile::CacheDecode(*bytes, *key, expected) : false;
    if (!isFound) {
        ++cacheCounts.readFailures;
        Files::Delete(path);
    } else if (*isFound) {
        ++(expected.kind == TableKind::Root ? cacheCounts.rootHits : cacheCounts.boneHits);
        // the file's time becomes now, since files that weren't used for long are deleted
        std::error_code ignored;
        fs::last_write_time(path, fs::file_time_type::clock::now(), ignored);
    } else {
        ++cacheCounts.misses;
    }
    cacheCounts.loadMs += (Time::RealSinceStart() - start) * 1000.0;
    return isFound && *isFound;
}

void TableCache::CacheBaked(const Key& key, std::shared_ptr<const MotionTable> table)
{
    if (!isOn || !key) return;
    CacheQueueBytes(*key, [key = *key, table = std::move(table)] { return TableFile::CacheEncode(key, *table); });
}

std::string TableCache::CacheDescribe()
{
    if (!isOn) return "cache: off";
    return Text::Format("cache: rootHits={0} boneHits={1} misses={2} noSource={3} readFailures={4} loadMs={5:0.0} "
                        "queued={6} written={7} writeFailures={8} evicted={9} dir={10}",
                        cacheCounts.rootHits, cacheCounts.boneHits, cacheCounts.misses, cacheCounts.noSource,
                        cacheCounts.readFailures, cacheCounts.loadMs, cacheCounts.queued, written.load(),
                        writeFailures.load(), evicted.load(), TableKeys::VersionTag());
}

std::string TableCache::ClearPhoneCaches()
{
    int files = 0, folders = 0, failed = 0;
    uintmax_t bytes = 0;
    std::error_code error;
    for (const fs::path& folder : FoldersIn(Storage::Folder(), error)) {
        if (!folder.filename().string().starts_with(CacheFolderName)) continue;
        std::error_code ignored;
        for (const std::string& file : Files::ListDeep(folder)) {
            ++files;
            bytes += fs::file_size(folder / file, ignored);
        }
        fs::remove_all(folder, ignored);
        ++(ignored ? failed : folders);
    }
    if (error) return "failed: " + error.message();
    std::string told = Text::Format("cleared {0} tables, {1:0.0} MB in {2} folder(s)", files,
                                    static_cast<double>(bytes) / (1 << 20), folders);
    return failed > 0 ? told + Text::Format(", {0} could not be deleted", failed) : told;
}
