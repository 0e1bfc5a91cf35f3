/*
 * Hands clip tables to the cache, runs frames until their files exist, and reads them back by key.
 * TableCache is used through static functions, so its folder and counters carry over from step to
 * step, and the order of the calls decides the expected numbers. The second test fills the folder
 * by hand and checks what a write leaves of it.
 */
#include "determinism/tables/TableCache.h"

#include "engine/data/Files.h"
#include "support/Frames.h"

#include <filesystem>
#include <gmock/gmock.h>

using testing::HasSubstr;

namespace fs = std::filesystem;

namespace {

std::shared_ptr<ClipTable> MakeTable(int32_t value)
{
    auto table = std::make_shared<ClipTable>(0.1f);
    table->values.assign(table->ValueCount(), value);
    return table;
}

// Waits for the file, because the tests read or damage it right afterwards. A failed ASSERT_TRUE
// ends only this helper, not the test that calls it.
void Write(const std::string& key, std::shared_ptr<ClipTable> table)
{
    TableCache::CacheBaked(key, std::move(table));
    ASSERT_TRUE(RunFramesUntil([&] { return Files::Exists(TableCache::CachePath(key)); }));
}

}

TEST(TableCache, KeepsTablesFromOneFightToTheNext)
{
    TableCache::CacheConfigure();
    Write("one", MakeTable(7));
    Write("other", MakeTable(8));

    TableCache::CacheConfigure(); // the game calls this before each fight
    ClipTable read(0.1f);
    EXPECT_TRUE(TableCache::CacheRead("one", read));
    EXPECT_EQ(read.values, MakeTable(7)->values);
    EXPECT_FALSE(TableCache::CacheRead("nobody's", read));
    EXPECT_FALSE(TableCache::CacheRead(std::nullopt, read));

    // A cached file whose content belongs to another name is kept; a damaged one is deleted.
    fs::copy_file(TableCache::CachePath("other"), TableCache::CachePath("third"));
    EXPECT_FALSE(TableCache::CacheRead("third", read));
    EXPECT_TRUE(Files::Exists(TableCache::CachePath("third")));
    std::string bytes = *Files::Read(TableCache::CachePath("one"));
    // damages a byte of the checksum, then one of the data that it covers
    for (size_t damaged : {bytes.size() - 8, bytes.size() - 12}) {
        bytes[damaged] = static_cast<char>(~bytes[damaged]);
        ASSERT_TRUE(Files::Write(TableCache::CachePath("one"), bytes));
        EXPECT_FALSE(TableCache::CacheRead("one", read));
        EXPECT_FALSE(Files::Exists(TableCache::CachePath("one")));
    }
    // The misses are "nobody's" and "third"; the read without a key counts as noSource, and the
    // two damaged files as readFailures.
    EXPECT_THAT(TableCache::CacheDescribe(), HasSubstr("rootHits=1 boneHits=0 misses=2 noSource=1 readFailures=2"));

    // "one" was deleted as damaged, which leaves "other" and "third".
    EXPECT_THAT(TableCache::ClearPhoneCaches(), testing::StartsWith("cleared 2 tables, 0.0 MB in 1 folder(s)"));
    EXPECT_FALSE(TableCache::CacheRead("other", read));
}

TEST(TableCache, TheFirstWriteLetsGoOfOldVersionsAndOfWhatNobodyUses)
{
    fs::path folder = fs::path(TableCache::CachePath("")).parent_path();
    ASSERT_TRUE(Files::Write(folder.parent_path() / "0.9_1_f2" / "old.tbl", "old"));
    auto now = fs::file_time_type::clock::now();
    for (int i = 0; i < 7; ++i) { // 70 MB, of which the first table is the least recently used
        fs::path path = folder / (std::to_string(i) + ".tbl");
        ASSERT_TRUE(Files::Write(path, ""));
        fs::resize_file(path, 10 << 20);
        fs::last_write_time(path, now - std::chrono::hours(10 - i));
    }
    TableCache::CacheConfigure();
    Write("one", MakeTable(7));
    // Nothing here waits for the cleanup, so it has to be finished by the time the new file
    // exists.
    EXPECT_FALSE(fs::exists(folder.parent_path() / "0.9_1_f2"));
    // Tables 0 and 1, 10 and 9 hours old, must go; the five newer ones stay.
    for (int i = 0; i < 7; ++i) EXPECT_EQ(Files::Exists(folder / (std::to_string(i) + ".tbl")), i >= 2) << i;
}
