/*
 * Compares the map with a plain list of pairs through thousands of random changes, then sends it
 * through JSON and back. The list is the model: an overwritten key keeps its place, while an
 * erased one that returns goes to the end.
 */
#include "engine/base/OrderedMap.h"

#include "engine/data/JsonRecords.h"

#include <gtest/gtest.h>
#include <random>

TEST(OrderedMap, KeepsTheOrderOfItsEntriesHoweverManyThereAre)
{
    OrderedMap<int, int> map;
    std::vector<std::pair<int, int>> expected;
    // The fixed seed repeats the same sequence in each run.
    std::minstd_rand random(7);
    for (int i = 0; i < 5000; ++i) {
        // There are 300 possible keys, so many are hit again. As multiples of 64 they share their
        // low six bits.
        int key = static_cast<int>(random() % 300) * 64;
        auto known = std::find_if(expected.begin(), expected.end(), [&](auto& entry) { return entry.first == key; });
        EXPECT_EQ(map.contains(key), known != expected.end());
        if (random() % 3 == 0) {
            EXPECT_EQ(map.erase(key), known != expected.end() ? 1u : 0u);
            if (known != expected.end()) expected.erase(known);
        } else {
            map[key] = i;
            if (known != expected.end())
                known->second = i;
            else
                expected.emplace_back(key, i);
        }
    }
    EXPECT_GT(map.size(), 100u);
    EXPECT_TRUE(std::equal(map.begin(), map.end(), expected.begin(), expected.end()));
    // 1 isn't a multiple of 64 and so was never a key.
    EXPECT_THROW(map.at(1), std::out_of_range);
}

TEST(OrderedMap, IsARecordLikeAnyOther)
{
    struct Record
    {
        OrderedMap<std::string, int> byName;
        std::map<int, std::string> byNumber;
        void Describe(Fields& f) { MEMBERS(f, byName, byNumber); }
    };
    Record record;
    record.byName = {{"z", 1}, {"a", 2}};
    record.byNumber = {{10, "ten"}, {9, "nine"}};
    Json json = ToJson(record);
    // The ordered map keeps z before a, while std::map sorts its keys as numbers: 9 before 10,
    // although "10" comes first as text.
    EXPECT_EQ(json.Write(), R"({"byName":{"z":1,"a":2},"byNumber":{"9":"nine","10":"ten"}})");
    Record read;
    EXPECT_TRUE(FromJson(json, read));
    EXPECT_EQ(read.byName, record.byName);
    EXPECT_EQ(read.byNumber, record.byNumber);
}
