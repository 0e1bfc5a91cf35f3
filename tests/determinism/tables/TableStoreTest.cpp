/*
 * Builds a small compressed table file in memory, reads it with TableStore and compares the
 * values. The first test also reorders the bones for a fighter that lists them differently; the
 * second feeds in files with another rate, an unknown variant or a missing end. StoreFile has to
 * write its fields in exactly the order in which the reader expects them.
 */
#include "determinism/tables/TableStore.h"

#include "determinism/tables/TableFigure.h"
#include "engine/data/bytes/ByteWriter.h"
#include "engine/data/bytes/Compression.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// A file with two motion tables of one model: how far the fighter moves, and where the bones are. `rate`: samples for
/// each second.
std::string StoreFile(int32_t rate = 120, uint8_t variant = 2)
{
    ByteWriter file;
    for (int32_t number : {0x31425444, 1, rate, 65536}) file.Write(number);
    for (const char* text : {"Titan__Titan", "MC_Controller"}) file.WriteText(text);
    for (float scale : {1.0f, 1.0f, 2.0f}) file.Write(scale);
    file.Write(int32_t{2});
    for (const char* path : {"Root/Head", "Root/Hand"}) file.WriteText(path);
    file.Write(int32_t{2});

    file.WriteText("Jab");
    file.Write(uint8_t{0});
    file.Write(int32_t{2});
    for (float time : {0.5f, 1.0f}) file.Write(time);
    file.WriteBytes("\x0A\x04\x01"); // the values 5, 7, 6, stored as differences
    for (int i = 0; i < 6; ++i) file.Write(uint8_t{0});

    file.WriteText("Jab");
    file.Write(uint8_t{1});
    file.Write(int32_t{1});
    for (float time : {1.0f, 1.0f}) file.Write(time);
    file.Write(variant);
    file.Write(int32_t{2});
    // Two samples of two bones with three values each. The second sample holds differences to the
    // first, so 1 and 10 are read as 1 and 11.
    for (int value : {1, 2, 3, 4, 5, 6, 10, 10, 10, 10, 10, 10}) file.WritePackedSigned(value);
    return Compression::Deflate(file.Bytes(), Compression::Wrapper::Gzip);
}

}

TEST(TableStore, ReadsAModelsTablesAndPutsBonesInTheFightersOrder)
{
    auto read = TableStore::ReadStore(StoreFile());
    ASSERT_TRUE(read && *read) << read.Error();
    const StoreModel& model = **read;
    EXPECT_EQ(model.Scale, Vec3(1, 1, 2));
    // The differences 5, +2 and -1 add up to 5, 7 and 6.
    EXPECT_THAT(model.Roots.at("Jab")->values, ElementsAre(5, 7, 6, 0, 0, 0, 0, 0, 0));
    const BoneTable& bones = *model.Bones.at("Jab")[2];
    EXPECT_THAT(bones.values, ElementsAre(1, 2, 3, 4, 5, 6, 11, 12, 13, 14, 15, 16));

    TableFigure fighter;
    fighter.Paths = {"Root/Hand", "Root/Head"};
    auto perm = TableStore::PermFor(fighter, model);
    ASSERT_TRUE(perm);
    EXPECT_THAT(TableStore::Permuted(bones, *perm)->values, ElementsAre(4, 5, 6, 1, 2, 3, 14, 15, 16, 11, 12, 13));
    // The model has no such bone, so there is no order to be found, and the description names the
    // model.
    fighter.Paths.push_back("Root/Foot");
    EXPECT_FALSE(TableStore::PermFor(fighter, model));
    EXPECT_THAT(TableStore::StoreDescribe(), testing::EndsWith("notes=bonePathsDiffer:Titan__Titan"));
}

TEST(TableStore, RefusesWhatItCantRead)
{
    // Another rate isn't an error: the read succeeds, but yields no model.
    auto otherRate = TableStore::ReadStore(StoreFile(60));
    EXPECT_TRUE(otherRate && !*otherRate);
    EXPECT_FALSE(TableStore::ReadStore(StoreFile(120, 4))); // there is no variant 4
    EXPECT_FALSE(TableStore::ReadStore("nonsense"));
    std::string whole = *Compression::Inflate(StoreFile(), Compression::Wrapper::Gzip);
    // Starts behind the four leading 32-bit numbers. Each part is compressed anew, so that the
    // gzip data is whole and only the content ends too early.
    for (size_t size = 16; size < whole.size(); ++size)
        EXPECT_FALSE(TableStore::ReadStore(
            Compression::Deflate(std::string_view(whole).substr(0, size), Compression::Wrapper::Gzip)))
            << size;
}
