/*
 * Checks how assets are read from JSON files below the resource roots. The tests register `Deck`,
 * write small files into temporary folders, add these as roots and load by path without the
 * extension. `Describe` ties JSON keys to members, and `base` names another deck, so loading one
 * asset can load a second.
 */
#include "engine/data/DataAsset.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

struct Deck : DataAsset
{
    // The default 7 shows later whether a file has set the cards.
    std::vector<int> cards{7};
    std::shared_ptr<Deck> base;
    // `Describe` leaves this out, so no file sets it; it counts the calls of `OnLoaded`.
    int loads = 0;
    void Describe(Fields& f) override { MEMBERS(f, cards, base); }
    void OnLoaded() override { ++loads; }
};

}

TEST(DataAsset, ComesFromTheJsonOfItsMembersWithTheAssetsItNames)
{
    TemporaryFolder package;
    Resources::AddRoot(package.Path());
    DataAsset::Register<Deck>();
    ASSERT_TRUE(Files::Write(package / "decks/Basic.json", R"({"cards":[1,2]})"));
    ASSERT_TRUE(Files::Write(package / "decks/Special.json", R"({"base":"decks/Basic"})"));
    ASSERT_TRUE(Files::Write(package / "decks/Broken.json", R"({"cards":["x"]})"));
    ASSERT_TRUE(Files::Write(package / "decks/Lost.json", R"({"base":"decks/None"})"));
    // This deck names itself as its base, so loading it must end in failure, not in endless
    // recursion.
    ASSERT_TRUE(Files::Write(package / "decks/Circle.json", R"({"base":"decks/Circle"})"));

    auto special = Resources::Load<Deck>("decks/Special");
    ASSERT_TRUE(special && special->base);
    EXPECT_EQ(special->Name(), "Special");
    EXPECT_EQ(special->loads, 1);
    // Special.json has no cards, so the default stays; nothing is inherited from the base.
    EXPECT_EQ(special->cards, std::vector{7});
    EXPECT_EQ(special->base->cards, (std::vector{1, 2}));
    EXPECT_EQ(special->base, Resources::Load<Deck>("decks/Basic"));
    for (const char* bad : {"decks/Broken", "decks/Lost", "decks/Circle"}) EXPECT_FALSE(Resources::Load<Deck>(bad));
}

TEST(DataAsset, ComesFromAnEarlierPackageWhereALaterOneCannotBeRead)
{
    TemporaryFolder package, update;
    DataAsset::Register<Deck>();
    ASSERT_TRUE(Files::Write(package / "decks/Basic.json", R"({"cards":[1,2]})"));
    // Text where numbers belong makes the later root's file unreadable, so the load falls back to
    // the earlier root.
    ASSERT_TRUE(Files::Write(update / "decks/Basic.json", R"({"cards":["of a newer kind"]})"));
    Resources::AddRoot(package.Path());
    Resources::AddRoot(update.Path());
    const auto deck = Resources::Load<Deck>("decks/Basic");
    ASSERT_TRUE(deck);
    EXPECT_EQ(deck->cards, (std::vector{1, 2}));
}

TEST(DataAsset, NamesMembersThatNobodyKnows)
{
    TemporaryFolder package;
    Resources::AddRoot(package.Path());
    DataAsset::Register<Deck>();
    ASSERT_TRUE(Files::Write(package / "decks/Misspelt.json", R"({"crads":[1,2],"cards":[3]})"));
    std::string said;
    // The listener holds a reference to `said`, so it must be removed before `said` goes.
    const int listener =
        Log::AddListener([&said](LogKind, std::string_view message, std::string_view) { said += message; });
    auto deck = Resources::Load<Deck>("decks/Misspelt");
    Log::RemoveListener(listener);
    EXPECT_TRUE(deck && deck->cards == std::vector{3});
    EXPECT_EQ(said, "decks/Misspelt: crads: nobody knows this member");
}
