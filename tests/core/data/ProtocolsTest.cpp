#include "core/data/iCDNEngineJSON.h"
#include "support/DataFiles.h"

#include <gmock/gmock.h>

namespace {

struct Boost
{
    int id = 0;
    float strength = 1.0f;
    void Describe(Fields& f) { MEMBERS(f, id, strength); }
};
struct Boosts
{
    std::vector<Boost> m_BoostList{{7}};
    int version = 1;
    void Describe(Fields& f) { MEMBERS(f, m_BoostList, version); }
};

}

TEST(iCDNEngineJSON, ATableThatCannotBeReadLeavesThePackagedValues)
{
    DataFiles files;
    files.Deliver("Good.txt", R"({"m_BoostList":[{"id":1},{"id":2,"strength":0.5}],"unknown":[1]})");
    files.Deliver("Empty.txt", R"({"m_BoostList":[]})");
    const char* broken[] = {"", "{", R"({"m_BoostList":[{"id":1},{"id":"x"}],"version":5})", R"({"version":1e99})",
                            "[]"};
    iCDNEngineJSON loader;

    Boosts packaged;
    for (const char* text : broken) {
        files.Deliver("Broken.txt", text);
        EXPECT_FALSE(loader.GetObject("Broken.txt", packaged)) << text;
        EXPECT_FALSE(loader.GetObject<Boosts>("Broken.txt")) << text;
        EXPECT_FALSE(loader.GetObject<Boosts>(text, true)) << text;
        EXPECT_EQ(packaged.m_BoostList.at(0).id, 7) << text;
        EXPECT_EQ(packaged.version, 1) << text;
    }
    EXPECT_FALSE(loader.GetObject<Boosts>("Missing.txt"));
    EXPECT_TRUE(loader.GetObject<Boosts>("Empty.txt")->m_BoostList.empty());

    packaged.version = 3;
    ASSERT_TRUE(loader.GetObject("Good.txt", packaged));
    EXPECT_EQ(packaged.version, 3);
    ASSERT_EQ(packaged.m_BoostList.size(), 2u);
    EXPECT_EQ(packaged.m_BoostList[1].strength, 0.5f);
}

TEST(iCDNEngineJSON, KeepsTheHashOfWhatItReadWhereAskedTo)
{
    iCDNEngineJSON loader;
    EXPECT_TRUE(loader.GetObject<Boosts>(R"({"version":1})", true));
    EXPECT_EQ(loader.hash, 0);
    loader.calcHash = true;
    EXPECT_TRUE(loader.GetObject<Boosts>(R"({"version":1})", true));
    int first = loader.hash;
    EXPECT_TRUE(loader.GetObject<Boosts>(R"({"version":2})", true));
    EXPECT_NE(loader.hash, first);
}
