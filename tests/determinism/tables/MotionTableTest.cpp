/*
 * Checks tables of sampled motion, first how they are sampled and read, then how they are stored
 * in a file. Positions are integers in 1/65536 of a unit and are interpolated between samples. A
 * file has a plain header, which says what table it holds, and a compressed body with the values.
 * Reading compares the header with an expected table and tells three outcomes apart: found,
 * another table, or damaged.
 */
#include "determinism/tables/MotionTable.h"

#include "determinism/tables/TableFile.h"
#include "engine/data/bytes/Compression.h"
#include "engine/data/bytes/Encoding.h"

#include <gmock/gmock.h>

TEST(MotionTable, HasASampleAtBothEndsAndAtLeast120ASecond)
{
    struct Case
    {
        float length;
        int intervals;
        float step;
    };
    // 0.51 s * 120 = 61.2, so 62 intervals are needed to stay at 120 or more a second. A clip of
    // no length still gets one interval, with a step of 1 rather than 0. N intervals have N + 1
    // samples.
    for (const Case& c :
         {Case{0.5f, 60, 0.5f / 60.0f}, Case{0.51f, 62, 0.51f / 62.0f}, Case{0.001f, 1, 0.001f}, Case{0.0f, 1, 1.0f}}) {
        EXPECT_EQ(ClipTable(c.length).N, c.intervals);
        EXPECT_EQ(ClipTable(c.length).Step, c.step);
    }
    // Halves are rounded to the even neighbour.
    EXPECT_EQ(MotionTable::ToUnits(0.5), 0);
    EXPECT_EQ(MotionTable::ToUnits(1.5), 2);
    EXPECT_EQ(MotionTable::ToUnits(-2.5), -2);
}

TEST(MotionTable, IsReadBetweenItsSamplesAndNeverBeyondThem)
{
    ClipTable way(1.0f / 60.0f); // three samples of a position: all x, then all y, then all z, in 1/65536 of a unit
    way.values = {0, 65536, 131072, 0, -32768, 0, 5 << 16, 5 << 16, 5 << 16};
    EXPECT_EQ(way.At(way.Step), Vec3(1, -0.5f, 5));
    EXPECT_EQ(way.At(way.Step * 1.5f), Vec3(1.5f, -0.25f, 5));
    EXPECT_EQ(way.At(7.0f), Vec3(2, 0, 5));
    // the figure's way is measured from the clip's beginning, so it is zero there, whatever the table contains
    EXPECT_EQ(way.At(-1.0f), Vec3(0.0f));

    BoneTable bones(1.0f / 120.0f, 2);
    // Unlike the table above, this one goes sample by sample, and within a sample bone by bone
    // with x, y and z together. Bone 1 moves from (0, 1, 0) to (0, 0, 1), so a quarter of the step
    // gives (0, 0.75, 0.25).
    bones.values = {65536, 0, 0, 0, 65536, 0, 131072, 0, 0, 0, 0, 65536};
    EXPECT_EQ(bones.BoneAt(0, 0.0f), Vec3(1, 0, 0));
    EXPECT_EQ(bones.BoneAt(1, bones.Step / 4.0f), Vec3(0, 0.75f, 0.25f));
    EXPECT_EQ(bones.BoneAt(0, 1.0f), Vec3(2, 0, 0));
}

namespace {

ClipTable SomeWay()
{
    ClipTable way(1.0f / 40.0f);
    // Four samples for each axis. The jump from the highest to the lowest int makes differences
    // that don't fit in 32 bits.
    way.values = {0, 10, 20, 29, 0, -3, INT32_MAX, INT32_MIN, 0, 0, 0, 0};
    return way;
}

}

TEST(TableFile, KeepsItsFormat)
{
    std::string file = TableFile::CacheEncode("key", SomeWay());
    // Magic and version, then the key with its length byte, then 17 bytes that describe the table:
    // one byte and four fields of 4 bytes.
    constexpr size_t headerBytes = 8 + 4 + 17;
    EXPECT_EQ(Encoding::ToHex(file.substr(0, headerBytes)), "4454433103000000" // "DTC1", version 3
                                                            "036b6579"         // "key" with its length
                                                            "00"
                                                            "03000000"
                                                            "8988083c" // seconds between samples
                                                            "cdcccc3c"
                                                            "00000000");
    // Each value is predicted from the two before it. Only the difference is stored, and small ones take a single byte.
    auto body = Compression::Inflate(file.substr(headerBytes), Compression::Wrapper::Gzip);
    // For x, 10 is stored as 20 (hex 14), because signs are folded into the lowest bit. 20 is
    // predicted as 2 * 10 - 0, so 0 is stored; 29 misses its prediction of 30 by -1, stored as 1.
    // The prediction starts anew with each axis.
    EXPECT_EQ(Encoding::ToHex(*body), "00140001"
                                      "00"
                                      "05"
                                      "8a80808010"
                                      "8180808030"
                                      "00000000");
    EXPECT_EQ(SomeWay().ContentHash(), 5613922334999702039u);
}

TEST(TableFile, GivesBackOnlyTheExpectedTable)
{
    BoneTable bones(0.1f, 3);
    for (size_t i = 0; i < bones.ValueCount(); ++i) bones.values.push_back(static_cast<int32_t>(i * i * 977));
    ClipTable way = SomeWay();
    for (const MotionTable* table : std::initializer_list<const MotionTable*>{&bones, &way}) {
        std::string file = TableFile::CacheEncode("key", *table);
        auto read = [&](std::string_view bytes, std::string_view key, const MotionTable& like) {
            MotionTable expected = like;
            // Emptied first, so the values can match only if decoding filled them in.
            expected.values.clear();
            Result<bool> isFound = TableFile::CacheDecode(bytes, key, expected);
            if (isFound && *isFound) EXPECT_EQ(expected.values, table->values);
            return !isFound ? "damaged" : *isFound ? "found" : "another";
        };
        EXPECT_STREQ(read(file, "key", *table), "found");
        EXPECT_STREQ(read(file, "other", *table), "another");
        // A different length, or below a different number of bones, means a valid file for some
        // other table, not a damaged one.
        EXPECT_STREQ(read(file, "key", ClipTable(9.0f)), "another");
        EXPECT_STREQ(read(file, "key", BoneTable(table->Length, 4)), "another");
        // A file cut off at any byte must be reported as damaged, even within the header.
        for (size_t size = 0; size < file.size(); ++size)
            EXPECT_STREQ(read(file.substr(0, size), "key", *table), "damaged") << size;

        std::string header = file.substr(0, 8 + 4 + 17);
        auto body = Compression::Inflate(file.substr(header.size()), Compression::Wrapper::Gzip);
        // A single byte too many after the last value is an error as well.
        std::string longer = header + Compression::Deflate(*body + '\0', Compression::Wrapper::Gzip);
        EXPECT_STREQ(read(longer, "key", *table), "damaged");
        // A megabyte of zeros packs into very little, so the small size of a file says nothing
        // about how much it unpacks to.
        std::string endless = header + Compression::Deflate(std::string(1 << 20, '\0'), Compression::Wrapper::Gzip);
        EXPECT_STREQ(read(endless, "key", *table), "damaged");
        // Sets the lowest byte of the bone count to 65. This changes header itself but not its
        // size, so the body is still cut at the right place.
        std::string manyBones = header.replace(header.size() - 4, 1, 1, 65);
        EXPECT_STREQ(read(manyBones + file.substr(header.size()), "key", *table), "damaged");
    }
}
