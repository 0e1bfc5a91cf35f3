/*
 * Pins down small helpers for texts, numbers, lists and scene objects with edge cases and exact
 * results. Most tests are independent calls. The one about times changes the time zone and the
 * clock of the whole process, and the one about chance seeds the random source first so that its
 * counts are the same in each run.
 */
#include "core/helpers/IEnumeratorExtension.h"
#include "core/helpers/MathHelper.h"
#include "core/helpers/Meta.h"
#include "core/helpers/TransformExtension.h"
#include "core/helpers/stringExtension.h"
#include "engine/scene/SceneObject.h"

#include <climits>
#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(stringExtension, ReadsTheCellsOfTables)
{
    EXPECT_THAT(stringExtension::GetComponents("/a/", '/'), ElementsAre("", "a", ""));
    // An empty text has no cells at all, while empty cells next to a separator are kept.
    EXPECT_TRUE(stringExtension::GetComponents("", '/').empty());
    // A text that isn't a whole number from end to end gives 0, not the 12 in front of the point.
    EXPECT_EQ(stringExtension::ToInt("12.5"), 0);
    EXPECT_FALSE(stringExtension::ToBool("1"));

    // A fourth number is dropped. Two spaces in a row enclose an empty cell that counts as 0, so
    // the 3 below lands in z and not in y.
    EXPECT_EQ(stringExtension::ToVector("1 2 3 4"), Vec3(1.0f, 2.0f, 3.0f));
    EXPECT_EQ(stringExtension::ToVector("1  3"), Vec3(1.0f, 0.0f, 3.0f));
    EXPECT_EQ(stringExtension::ToVector("x"), Vec3(0.0f));
    Vec3 place(0.1f, -2.0f, 1e6f);
    // The comparison has no tolerance, so GetString must write enough digits to bring back the
    // very same floats.
    EXPECT_EQ(stringExtension::ToVector(stringExtension::GetString(place)), place);

    // Short forms double each digit, so #FC08 becomes FFCC00 with the alpha 88. The # may be left
    // out, and what can't be read becomes black with alpha 0.
    const std::pair<const char*, const char*> colors[] = {{"#fC0", "#FFCC00FF"},     {"#FC08", "#FFCC0088"},
                                                          {"FFCC0080", "#FFCC0080"}, {"Red", "#FF0000FF"},
                                                          {"#12", "#00000000"},      {"", "#00000000"}};
    for (const auto& [text, hex] : colors)
        EXPECT_EQ(stringExtension::ToHex(stringExtension::ToColor(text)), hex) << text;
}

TEST(stringExtension, TellsTimes)
{
    // 59.99999 has to be rounded before it is split, or the seconds would show 60. Days add a
    // fourth group: 90061 = 86400 + 3600 + 60 + 1.
    const std::pair<double, const char*> times[] = {
        {59.4, "00:00:59"}, {59.99999, "00:01:00"}, {3725, "01:02:05"}, {90061, "01:01:01:01"}};
    for (const auto& [seconds, text] : times) EXPECT_EQ(stringExtension::ToTime(seconds), text);
    EXPECT_EQ(stringExtension::ToTime(90, [](TimeSpan span) { return std::to_string(span.Seconds()); }), "30");

    setenv("TZ", "Asia/Tokyo", 1);
    // The C library takes over a changed TZ for certain only after this call.
    tzset();
    DateTime::SetClock([] { return *DateTime::From(2026, 12, 23, 3, 0, 0); }); // noon in Tokyo
    // Dates without a zone are local, the others are not: 03:59 at +01:00 is 02:59 UTC, 60 seconds
    // before the clock. The time since 1950 exceeds an int and stops at INT_MAX, a date alone
    // means midnight, and an unreadable one gives 0.
    const std::pair<const char*, int> dates[] = {{"2026-12-23 11:59:00", 60},
                                                 {"2026-12-23 12:01:00", -60},
                                                 {"2026-12-23T02:59:00Z", 60},
                                                 {"2026-12-23 03:59:00 +01:00", 60},
                                                 {"2026-12-23T03:59:00+0100", 60},
                                                 {"1950-01-01 0:00:00", INT_MAX},
                                                 {"2026-12-23", 43200},
                                                 {"yesterday", 0}};
    for (const auto& [text, seconds] : dates) EXPECT_EQ(stringExtension::SecondsPased(text), seconds) << text;
    // The clock is shared, so the fixed time must not outlast this test.
    DateTime::SetClock({});
}

TEST(MathHelper, HoldsNumbersWithinBounds)
{
    EXPECT_EQ(MathHelper::Clamp(5, 0, 3), 3);
    EXPECT_EQ(MathHelper::Clamp(-1, 0, 3), 0);
    // With the bounds the wrong way round the first one decides: 2 is below 3, so 3 comes back.
    EXPECT_EQ(MathHelper::Clamp(2, 3, 1), 3);
    EXPECT_EQ(FloatExtension::Repeat(-1.0f, 0.0f, 10.0f), 9.0f);
    EXPECT_EQ(FloatExtension::Repeat(12.0f, 0.0f, 10.0f), 2.0f);
    // The value moves by one span at most: 25 - 10 = 15 is still outside, so callers must not be
    // further away than that.
    EXPECT_EQ(FloatExtension::Repeat(25.0f, 0.0f, 10.0f), 15.0f);
}

TEST(IEnumeratorExtension, ChanceDrawsEveryItemAsOftenAsItWeighs)
{
    Random::Start(7);
    const std::vector<int> weights{1, 0, 2, 5, 0};
    std::vector<int> drawn(weights.size());
    for (int i = 0; i < 8000; ++i) {
        // The 8 is the sum of the weights. The result points into the list itself, which is why
        // subtracting data() gives the index.
        const int* item = IEnumeratorExtension::Random(weights, [](int weight) { return weight; }, 8.0f);
        ++drawn[static_cast<size_t>(item - weights.data())];
    }
    // The tolerance grows with the weight: 5 allows 5000 ± 750, while 0 allows nothing, so such an
    // item must not be drawn even once.
    for (size_t i = 0; i < weights.size(); ++i) EXPECT_NEAR(drawn[i], weights[i] * 1000, weights[i] * 150) << i;

    auto nothing = [](int) { return 0; };
    // Without any weight, or without items, there is nothing to draw and the result is null, which
    // callers have to expect.
    EXPECT_EQ(IEnumeratorExtension::Random(weights, nothing, 8.0f), nullptr);
    EXPECT_EQ(IEnumeratorExtension::Random(std::vector<int>()), nullptr);
    EXPECT_NE(IEnumeratorExtension::Random(weights), nullptr);
}

TEST(IEnumeratorExtension, KnowsTheEndsOfLists)
{
    std::vector<std::string> names{"a", "b", "c"};
    EXPECT_TRUE(IEnumeratorExtension::IsFirstOrLast(names, std::string("c")));
    EXPECT_FALSE(IEnumeratorExtension::IsFirstOrLast(names, std::string("b")));
    EXPECT_TRUE(IEnumeratorExtension::IsFirst(std::vector<int>(), 0));
    IEnumeratorExtension::Trim(names, 5);
    IEnumeratorExtension::Trim(names, 2);
    EXPECT_THAT(names, ElementsAre("a", "b"));
}

TEST(TransformExtension, FindsTheChildThatHoldsAnObject)
{
    SceneObject& root = SceneObject::Create("root");
    SceneObject& original = SceneObject::Create("cell");
    SceneObject& inner = SceneObject::Create("inner", &original);
    for (int i = 0; i < 2; ++i) TransformExtension::InstantiateChild(root, original, false);
    std::vector<SceneObject*> cells = TransformExtension::GetChilds(root);
    ASSERT_EQ(cells.size(), 2u);
    EXPECT_EQ(cells[0]->Name(), cells[1]->Name());
    // The object asked for lies one level below the cell, so the search has to climb until it
    // reaches a direct child of root. The original inner isn't below root and gives -1.
    EXPECT_EQ(TransformExtension::GetChildIndex(cells[1]->Child(0), root), 1);
    EXPECT_EQ(TransformExtension::GetChildIndex(inner, root), -1);
    EXPECT_EQ(TransformExtension::InstantiateChild(root, original, true).Parent(), nullptr);
}

TEST(Meta, IsANameAndItsValue)
{
    EXPECT_EQ(Meta(" speed = 5 ").name, "speed");
    EXPECT_EQ(Meta(" speed = 5 ").value, "5");
    EXPECT_EQ(Meta("speed=").name, "speed");
    // A second equals sign makes the text unreadable and leaves the name empty, whereas an empty
    // value is fine.
    EXPECT_EQ(Meta("a=b=c").name, "");
}
