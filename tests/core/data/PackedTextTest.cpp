/*
 * Checks the text form that joins the fields of a record with a separator, in the order in which
 * its Pack method names them. The same method serves writing and reading, so a round trip and a
 * set of damaged texts cover both directions.
 */
#include "core/data/PackedText.h"
#include "game/kinds/eGameMode.h"

#include <gtest/gtest.h>

namespace {

struct Belt
{
    std::string name = "none";
    int64_t wonAt = -1;
    bool isWorn = false;
    double worth = 1.5;
    eGameMode mode = eGameMode::NONE;
    int defences = 7;

    // The order of these calls is the format. A field that can't be read takes the second argument
    // where there is one, while a field missing at the end leaves the member as it was: defences
    // becomes 0 for "many", but stays 7 for "Gold".
    void Pack(PackedText& f)
    {
        f(name);
        f(wonAt, -1);
        f(isWorn);
        f(worth);
        // Written as an empty field, which keeps mode and defences in their places.
        f.SkipField();
        f(mode);
        f(defences, 0);
    }
};

}

TEST(PackedText, WhatIsWrittenIsReadAgain)
{
    Belt belt{"Iron 14; Belt", 1'700'000'000'000, true, 0.1, eGameMode::QUEST, 25};
    std::string text = PackedText::Write("14;", belt);
    // the belt's name was written without the separator that it contained
    EXPECT_EQ(text, "Iron  Belt14;170000000000014;True14;0.114;14;614;25");
    Belt read;
    EXPECT_TRUE(PackedText::Read(text, "14;", read));
    EXPECT_EQ(PackedText::Write("14;", read), text);
    EXPECT_EQ(read.wonAt, belt.wonAt);
    EXPECT_EQ(read.defences, 25);

    // Taking "14;" out of "114;4;" leaves "14;", which has to go too, so the name ends up empty.
    belt.name = "114;4;"; // removing the separator from this name must not create a new one
    EXPECT_TRUE(PackedText::Read(PackedText::Write("14;", belt), "14;", read));
    EXPECT_EQ(read.name, "");
    EXPECT_EQ(read.wonAt, belt.wonAt);
}

TEST(PackedText, OldAndDamagedTextsGiveWhatTheyHave)
{
    struct Case
    {
        const char* text;
        bool isSound;
        Belt read;
    };
    const Case cases[] = {
        {"Gold", true, {.name = "Gold"}},
        {"Gold^^True", true, {.name = "Gold", .isWorn = true}},
        {"Gold^soon^maybe^2.5^^6^many", false, {.name = "Gold", .worth = 2.5, .mode = eGameMode::QUEST, .defences = 0}},
        {"^5^False^99999999999999999999999e999^x^1^3^more", false, {"", 5, false, 1.5, eGameMode::STORY_MODE, 3}},
    };
    for (const Case& it : cases) {
        Belt belt;
        EXPECT_EQ(PackedText::Read(it.text, "^", belt), it.isSound) << it.text;
        // Both belts are compared by their packed texts, which covers all members at once.
        EXPECT_EQ(PackedText::Write("^", belt), PackedText::Write("^", it.read)) << it.text;
    }
}
