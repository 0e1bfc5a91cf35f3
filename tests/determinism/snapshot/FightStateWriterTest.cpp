/*
 * Checks a writer that hashes a sequence of values and can also print them as text, one name and
 * value per line. Some hashes are compared with fixed numbers, so a change in how values are
 * turned into bytes fails here.
 */
#include "determinism/snapshot/FightStateWriter.h"

#include <gtest/gtest.h>

TEST(FightStateWriter, HashesValuesInTheirOrderAndNothingElse)
{
    FightStateWriter writer;
    EXPECT_EQ(writer.Hash(), 0xCBF29CE484222325u);
    // Resets the writer first, so each result stands for its own values alone.
    auto hashOf = [&](const auto&... values) {
        writer.Reset();
        (writer.Add("any", values), ...);
        return writer.Hash();
    };
    EXPECT_EQ(hashOf(1), 0x89cd31291d2aefa4u);
    EXPECT_EQ(hashOf(true), hashOf(1));
    EXPECT_EQ(hashOf(-1), hashOf(int64_t{0xFFFFFFFF})); // a negative number of 32 bits is hashed without its sign
    EXPECT_NE(hashOf(-1), hashOf(int64_t{-1}));
    // The two zeros compare equal as floats but differ in their sign bit, and the hash tells them
    // apart.
    EXPECT_NE(hashOf(0.0f), hashOf(-0.0f));
    EXPECT_NE(hashOf(1, 2), hashOf(2, 1));
    EXPECT_EQ(hashOf(static_cast<const char*>(nullptr)), hashOf(""));
    EXPECT_EQ(writer.Count(), 1u);
}

TEST(FightStateWriter, DumpsWhatItHashed)
{
    FightStateWriter writer;
    writer.Add("state", -3);
    writer.Add("draws", int64_t{1} << 40);
    writer.Add("dead", true);
    writer.Add("x", 1.0f);
    writer.Add("move", "Headbutt");
    // A null text hashes like an empty one, but the dump shows the difference. Floats are printed
    // with their bits as well: 1.0 is 3f800000.
    writer.Add("card", static_cast<const char*>(nullptr));
    std::string dump;
    writer.WriteDump(dump);
    EXPECT_EQ(dump, "state=-3\ndraws=1099511627776\ndead=1\nx=1/3f800000\nmove=Headbutt\ncard=<null>\n");
}

TEST(Fnv1a, HasThePublishedValues)
{
    EXPECT_EQ(Fnv1a::Hash64("foobar"), 0x85944171f73967e8u);
    EXPECT_EQ(Fnv1a::Hash32("foobar"), 0xbf9cf968u);
}
