/*
 * Checks JSON text, the `Json` value and the conversion between JSON and structs. Parsing gives a
 * `Result`, which has either the value or an error with the place of the problem. Structs list
 * their members in `Describe`, and `ToJson`, `FromJson` and `ParseRecord` go by that list, so the
 * test types `Card` and `Deck` serve both directions.
 */
#include "engine/base/EnumTable.h"
#include "engine/base/program/Stopwatch.h"
#include "engine/data/JsonRecords.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Json, KeepsOrderAndKindsThroughTextAndBack)
{
    // 9007199254740993 is 2^53 + 1, which a double can't hold, so it proves that whole numbers are
    // kept as integers. `1.0` must stay a double and be written with its point again.
    const char* text =
        R"({"zeta":1,"alpha":1.0,"big":9007199254740993,"small":-5,"list":[true,null,"é\n\"x\""],"none":{}})";
    Result<Json> json = Json::Parse(text);
    ASSERT_TRUE(json) << json.Error();
    EXPECT_TRUE((*json)["zeta"].IsInt());
    EXPECT_TRUE((*json)["alpha"].IsDouble());
    EXPECT_EQ((*json)["big"].Int64(), 9007199254740993);
    EXPECT_EQ((*json)["list"][2].Text(), "é\n\"x\"");
    // An index past the end gives null, and so does a key asked of null, so lookups can be chained
    // without checks.
    EXPECT_TRUE((*json)["list"][7]["nothing"].IsNull());
    EXPECT_EQ(json->Write(), text);
    EXPECT_EQ(*Json::Parse(json->WriteIndented()), *json);
}

TEST(Json, RefusesWhatIsBroken)
{
    // The brackets are never closed, but the error must name the depth: parsing stops at its limit
    // before it gets to the end.
    std::string deep(10000, '[');
    struct Case
    {
        std::string text;
        const char* error;
    };
    for (const Case& bad : {Case{"{\n\"a\": 1,\n\"b\" 2}", "line 3"}, Case{"", "line 1"}, Case{"{} x", "line 1"},
                            Case{"[1,]", "line 1"}, Case{"\"\xff\"", "line 1"}, Case{deep, "deep"}}) {
        Result<Json> json = Json::Parse(bad.text);
        EXPECT_FALSE(json) << bad.text;
        EXPECT_THAT(json.Error(), HasSubstr(bad.error));
    }
    // The text has 7 bytes, more than the 3 allowed.
    EXPECT_FALSE(Json::Parse("[1,2,3]", {.bytes = 3}));
    // The list counts as a value itself, so three numbers need a limit of 4.
    EXPECT_TRUE(Json::Parse("[1,2,3]", {.values = 4}));
    EXPECT_THAT(Json::Parse("[1,2,3]", {.values = 2}).Error(), HasSubstr("Too many values"));
}

TEST(Json, ReadsNumbersOfEverySize)
{
    // Numbers too small for a double become zero, and integers beyond 64 bits become the nearest
    // double: -9223372036854775809 is one below the smallest `int64_t` and is read as -2^63. If a
    // text were refused, the fallback 7.0 would appear, which no case expects.
    for (auto [text, number] : {std::pair{"1.2345678901234567891234e-330", 0.0},
                                {"-1.2345678901234567891234e-325", -0.0},
                                {"2.2250738585072011e-308", 2.2250738585072011e-308},
                                {"5e-324", 5e-324},
                                {"0.1e-2147483649999", 0.0},
                                {"1.7976931348623157e308", 1.7976931348623157e308},
                                {"123456789012345678901234567890", 123456789012345678901234567890.0},
                                {"-9223372036854775809", -9223372036854775808.0}})
        EXPECT_EQ(Json::Parse(text).ValueOr("refused").Double(7.0), number) << text;
    // The largest double is about 1.797e308, so 1.8e308 is an error and doesn't become infinity.
    EXPECT_THAT(Json::Parse("[\n1.8e308]").Error(), HasSubstr("line 2: Number too big"));
}

TEST(Json, WhatIsWrittenCanBeRead)
{
    std::string half = Json::Parse(R"("half \udc00 a pair")")->Text(), latin = "caf\xe9";
    Json json;
    json.Set(latin, half);
    Result<Json> same = Json::Parse(json.Write());
    ASSERT_TRUE(same) << same.Error();
    EXPECT_EQ(same->AllMembers()[0].first, "caf\uFFFD");
}

TEST(Json, ChangesKeepTheirPlace)
{
    Json json;
    json.Set("a", 1);
    // `Set` gives access to the stored member, so `Add` changes the list inside `json`.
    json.Set("b", Json::List()).Add("x");
    // Setting a key again keeps its place before `b`. The float is written with the few digits
    // that identify it, not as 0.10000000149.
    json.Set("a", 0.1f);
    EXPECT_EQ(json.Write(), R"({"a":0.1,"b":["x"]})");
    EXPECT_TRUE(json.Remove("a"));
    EXPECT_FALSE(json.Remove("a"));
    // JSON has no infinity, so null is written in its place.
    EXPECT_EQ(Json(std::numeric_limits<double>::infinity()).Write(), "null");
    EXPECT_EQ(Json(1e300).Int(), std::numeric_limits<int>::max());
}

namespace {

enum class Tier : int
{
    Bronze,
    Silver,
    Gold
};
// The parameter is there only to select this function by its type; its value isn't used.
const EnumTable& NamesOf(Tier)
{
    static const EnumTable table{{"Bronze", 0}, {"Silver", 1}, {"Gold", 2}};
    return table;
}

struct Card
{
    Tier tier = Tier::Silver;
    int8_t level = 1;
    std::string name = "nobody";
    void Describe(Fields& f)
    {
        // `Key` sets the name used in JSON where the field's own name differs: the text has
        // `tier`, not `m_tier`.
        f("m_tier", tier).Key("tier");
        MEMBERS(f, level, name);
    }
    bool operator==(const Card&) const = default;
};

struct Deck
{
    std::vector<Card> cards = {Card{.name = "default"}};
    std::map<std::string, float> odds;
    uint64_t seed = 0;
    Vec3 place{1, 2, 3};
    std::array<int, 2> pair{};
    int cache = 7;
    void Describe(Fields& f)
    {
        MEMBERS(f, cards, odds, seed, place, pair);
        // A skipped member stays out of the JSON, so it keeps its default 7 when a deck is read.
        SKIPPED(f, cache);
    }
    bool operator==(const Deck&) const = default;
};

}

TEST(JsonRecords, LeaveObjectsAloneThatNobodyCanMakeFromThem)
{
    struct Body
    {
        std::vector<Ptr<HeapObject>> boxes;
        void Describe(Fields& f) { f("boxes", boxes).Owned(); }
    };
    Heap heap;
    // The body has two objects and the JSON list one. Reading succeeds, yet the list is neither
    // shortened nor refilled, and the same pointers remain.
    Body body{{heap.Make<HeapObject>(), heap.Make<HeapObject>()}};
    const std::vector<Ptr<HeapObject>> before = body.boxes;
    EXPECT_TRUE(FromJson(*Json::Parse(R"({"boxes":[{}]})"), body));
    EXPECT_EQ(body.boxes, before);
}

TEST(JsonRecords, ComeBackTheSame)
{
    // The values lie at the edges: the largest `uint64_t` fits neither a signed integer nor a
    // double exactly, and the floats must return bit for bit.
    Deck deck{{{Tier::Gold, -100, "x"}, {}}, {{"hit", 0.1f}, {"miss", 1e-30f}}, ~uint64_t{0}, {0.3f, -1, 0}, {4, 5}};
    Json json = ToJson(deck);
    EXPECT_EQ(json["cards"][0].Write(), R"({"tier":2,"level":-100,"name":"x"})");
    EXPECT_FALSE(json.Has("cache"));
    Result<Deck> same = ParseRecord<Deck>(json.Write());
    ASSERT_TRUE(same) << same.Error();
    EXPECT_EQ(*same, deck);
}

TEST(JsonRecords, MissingKeysKeepDefaultsAndMisfitsAreNamed)
{
    // An unknown key is ignored, null is accepted for a map, and an enum may be given by name
    // although it is written as a number by default.
    Result<Deck> partial = ParseRecord<Deck>(R"({"cards":[{"level":3,"unknown":1},{"tier":"Gold"}],"odds":null})");
    ASSERT_TRUE(partial) << partial.Error();
    EXPECT_THAT(partial->cards, ElementsAre(Card{.level = 3}, Card{.tier = Tier::Gold}));
    EXPECT_EQ(partial->place, Vec3(1, 2, 3));
    // With exact matching only `name` fits, so the level stays 1. With any case `Level` counts
    // too, but the exact spelling still wins over `NAME` before it and `Name` after it.
    const char* lax = R"({"Level":2,"NAME":"other","name":"exact","Name":"third"})";
    EXPECT_EQ(*ParseRecord<Card>(lax), (Card{.name = "exact"}));
    EXPECT_EQ(*ParseRecord<Card>(lax, KeyMatch::AnyCase), (Card{.level = 2, .name = "exact"}));
    std::string repeated = R"({"name":"exact")";
    // All 200,000 further keys match the same member. A search through the earlier keys for each
    // of them would exceed the time limit below.
    for (int i = 0; i < 200'000; ++i) repeated += R"(,"NAME":"x")";
    Stopwatch watch;
    EXPECT_EQ(ParseRecord<Card>(repeated + "}", KeyMatch::AnyCase)->name, "exact");
    EXPECT_LT(watch.Milliseconds(), 5000.0) << "it takes no longer for each further key";

    EXPECT_EQ(ParseRecord<Card>(R"({"name":42,"level":"7"})")->name, "42");
    EXPECT_EQ(ToJson(Card(), EnumStyle::Names)["tier"].Text(), "Silver");
    using Switches = std::map<std::string, bool>;
    EXPECT_EQ(*ParseRecord<Switches>(R"({"a":1,"b":0,"c":"True"})"),
              (Switches{{"a", true}, {"b", false}, {"c", true}}));

    // The error names the path to the misfit, such as `cards[1].level` for 300, which is above the
    // 127 of an `int8_t`. A fixed array needs its exact number of elements, an unsigned member no
    // negative number, and a float one within its range.
    for (auto [text, problem] : {std::pair{R"({"cards":[{},{"level":300}]})", "cards[1].level"},
                                 {R"({"cards":[{"level":1.5}]})", "cards[0].level"},
                                 {R"({"cards":{}})", "cards"},
                                 {R"({"odds":{"hit":"often"}})", "odds[hit]"},
                                 {R"({"pair":[1]})", "pair"},
                                 {R"({"seed":-1})", "seed"},
                                 {R"({"odds":{"hit":1e300}})", "odds[hit]: no number that fits"},
                                 {R"({"place":{"x":1e300}})", "place"},
                                 {"[]", "no object"}})
        EXPECT_THAT(ParseRecord<Deck>(text).Error(), HasSubstr(problem)) << text;
}
