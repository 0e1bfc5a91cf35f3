/*
 * Checks a store of JSON documents, which are grouped by kind, found by keys and ranked by
 * numbers, against a real SQLite file in a temporary folder. Changes stay open until Keep stores
 * them together or Forget drops them, so most tests change something, call one of the two, and
 * look again through the same store or through another one on the same file. The keys come from a
 * function given for each kind, which derives them from a document's content; searches and
 * rankings go by them. The scopes Whole and ForAll decide whether long work can be broken off with
 * GivesWay.
 */
#include "server/data/Documents.h"

#include "engine/data/TemporaryFolder.h"

#include <gmock/gmock.h>

using Servers::Documents;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The name gives two keys, one for the whole of it and one from Beginning, which serves searches
// with "~". A player without a score gets no score key and so has no place in the ranking; the
// test that stores thousands of players called Cy relies on that.
Documents::Keys KeysOfPlayer(const Json& player)
{
    const std::string& name = player["name"].Text();
    Documents::Keys keys{{"name", name}, Documents::Beginning("name", name)};
    if (player.Has("score")) keys.push_back({"score", player["score"].Double()});
    return keys;
}

class DocumentsTest : public testing::Test
{
protected:
    void Add(const std::string& id, const std::string& name, double score)
    {
        documents.Make("player", id) = Json::Members{{"name", name}, {"score", score}};
    }
    // Lists the names in the order of the ranking, with a space after each, so expected texts end
    // with a space. It goes from ranking entries to documents, so a wrong entry shows up as a
    // wrong name.
    std::string Places()
    {
        const Servers::Ranking& ranking = documents.RankingOf("player", "score");
        std::string places;
        for (size_t i = 0; i < ranking.Count(); ++i) places += (*documents.At(ranking.At(i)))["name"].Text() + " ";
        return places;
    }

    // Each call makes another connection to the same file, so a second store sees just what was
    // written there.
    Sqlite Open() { return std::move(*Sqlite::Open(folder.Path() + "/all.db")); }

    // Must stand before the documents: members are initialised in this order, and Open needs the
    // folder's path. They are destroyed in reverse, so the store is gone before its folder.
    TemporaryFolder folder;
    Documents documents{Open(), {{"player", KeysOfPlayer}}};
};

}

TEST_F(DocumentsTest, KeepAllOfARequestOrNothing)
{
    Add("1", "Ann", 10.0);
    Add("2", "Bo", 20.0);
    ASSERT_TRUE(documents.Keep());

    documents.Change("player", "1")->Set("score", 0);
    documents.Remove("player", "2");
    Add("3", "Cy", 30.0);
    // Nothing is kept yet, but the search must go by the open changes: Ann has 0, Bo is removed
    // and Cy has 30, so just "3" is above 5.
    EXPECT_THAT(documents.IdsWhere("player", {{"score", ">", 5.0}}, 9), ElementsAre("3")) << "it sees its own changes";
    documents.Forget();
    EXPECT_EQ((*documents.Find("player", "1"))["score"].Int(), 10);
    EXPECT_EQ(documents.IdBy("player", "name", "Bo"), "2");
    EXPECT_EQ(documents.Find("player", "3"), nullptr);
    documents.Forget();

    documents.Change("player", "1")->Set("name", "Di");
    documents.Remove("player", "2");
    ASSERT_TRUE(documents.Keep());
    const auto byNote = [](const Json& player) { return Documents::Keys{{"note", player["name"].Text()}}; };
    // The documents were stored with keys for name and score. A store with another function for
    // the keys and another number must still find them by "note", so it has to derive the keys of
    // existing documents again. The next store goes back to the first function with yet another
    // number.
    EXPECT_EQ(Documents(Open(), {{"player", byNote}}, 2).IdBy("player", "note", "Di"), "1") << "a new index";
    Documents later(Open(), {{"player", KeysOfPlayer}}, 3);
    EXPECT_EQ(later.IdBy("player", "name", "Di"), "1");
    // The key of the former name must be gone too; IdBy returns an empty text when nothing is
    // found.
    EXPECT_EQ(later.IdBy("player", "name", "Ann"), "");
    EXPECT_EQ(later.Find("player", "2"), nullptr);
}

TEST_F(DocumentsTest, KeepNothingOfARequestForWhichTheDiskHasNoRoom)
{
    Add("1", "Ann", 10.0);
    Add("2", "Bo", 20.0);
    ASSERT_TRUE(documents.Keep());
    Sqlite fullDisk = Open();
    // SQLite doesn't go below the present size with this limit, so the file just can't grow any
    // more. The limit holds for this connection alone.
    ASSERT_TRUE(fullDisk.Run("pragma max_page_count = 1"));
    Documents full(std::move(fullDisk), {{"player", KeysOfPlayer}});
    // A million characters don't fit into the file as it is, while the small change to the other
    // player might. That one must be undone as well, so its score is 20 again.
    full.Change("player", "1")->Set("note", std::string(1'000'000, 'x'));
    full.Change("player", "2")->Set("score", 30);
    EXPECT_FALSE(full.Keep());
    EXPECT_EQ((*full.Find("player", "2"))["score"].Int(), 20);
}

TEST_F(DocumentsTest, KeepNothingOfARequestThatGivesWay)
{
    Add("1", "Ann", 10.0);
    Add("2", "Bo", 20.0);
    ASSERT_TRUE(documents.Keep());
    bool othersWait = false;
    // The scope of Whole lies within this function, so the exception has already ended it when the
    // results are looked at below.
    const auto change = [&] {
        const Documents::Whole whole(documents, 1.0, [&] { return othersWait; });
        for (const char* id : {"1", "2"}) documents.Change("player", id)->Set("score", 30);
        // The search makes the store write the open changes to the database. Giving way must
        // therefore take them back there too, not just in memory.
        EXPECT_EQ(documents.IdsWhere("player", {{"score", "=", 30.0}}, 9).size(), 2u);
        // Set after the search, so that it is Keep that gives way.
        othersWait = true;
        return documents.Keep();
    };
    // a change by an earlier request, which isn't written to the database yet
    documents.Change("player", "1")->Set("name", "Di");
    EXPECT_THROW((void)change(), Documents::GivesWay);
    EXPECT_EQ((*documents.Find("player", "1"))["score"].Int(), 10);
    EXPECT_EQ(documents.IdsWhere("player", {{"score", "=", 30.0}}, 9).size(), 0u);
}

/// Long work gives way to others even if it needs only documents that are in memory, but never if it is for all.
TEST_F(DocumentsTest, LetOthersGoFirstThoughNothingIsRead)
{
    Add("1", "Ann", 10.0);
    ASSERT_TRUE(documents.Keep());
    const Documents::Whole whole(documents, 1.0, [] { return true; });
    const auto lookAgainAndAgain = [&] {
        // Which of the hundred calls gives way is left open; one of them has to.
        for (int i = 0; i < 100; ++i) (void)documents.Find("player", "1");
    };
    EXPECT_THROW(lookAgainAndAgain(), Documents::GivesWay);
    // The outer scope still exists and its function still says that others wait, but ForAll takes
    // precedence.
    const Documents::ForAll all(documents);
    EXPECT_NO_THROW(lookAgainAndAgain());
}

TEST_F(DocumentsTest, GetTheirNewKeysLaterWhereTheDiskHadNoRoomForThem)
{
    Add("1", "Ann", 10.0);
    ASSERT_TRUE(documents.Keep());
    const auto byNote = [](const Json& player) {
        return Documents::Keys{{"note", player["name"].Text()}, {"rest", std::string(1'000'000, 'x')}};
    };
    // The key "rest" has a million characters, so this store can't write the new keys into a file
    // that may not grow.
    Sqlite fullDisk = Open();
    ASSERT_TRUE(fullDisk.Run("pragma max_page_count = 1"));
    (void)Documents(std::move(fullDisk), {{"player", byNote}}, 2);
    // It has the same number as the store that failed. If the failed attempt had been noted as
    // done, the keys would be missing here for good.
    EXPECT_EQ(Documents(Open(), {{"player", byNote}}, 2).IdBy("player", "note", "Ann"), "1");
}

TEST_F(DocumentsTest, AreFoundByAllOfSeveralConditions)
{
    Add("1", "oak hill", 5.0);
    Add("2", "oak vale", 50.0);
    Add("3", "elm", 50.0);
    const auto found = [&](const std::vector<Documents::Condition>& conditions) {
        return documents.IdsWhere("player", conditions, 9);
    };
    EXPECT_THAT(found({{"name", "~", "oak"}}), ElementsAre("1", "2"));
    // The name fits "1" and "2", the score "2" and "3", so both conditions together leave "2".
    EXPECT_THAT(found({{"name", "~", "oak"}, {"score", ">=", 50.0}}), ElementsAre("2"));
    EXPECT_THAT(found({{"score", "<", 50.0}, {"name", "=", "elm"}}), IsEmpty());
    // An unknown operator finds nothing. The search after it still works, so its text wasn't run
    // as a command.
    EXPECT_THAT(found({{"name", "; drop table keys", "elm"}}), IsEmpty());
    // The last number says how many to pass over: "2" and "3" have 50 points, and after the first
    // of them "3" is left.
    EXPECT_THAT(documents.IdsWhere("player", {{"score", "=", 50.0}}, 1, 1), ElementsAre("3"));
    // All three players would meet these conditions, so an empty result means that the search was
    // refused for its length.
    const std::vector<Documents::Condition> all(100, {"score", ">", 0.0});
    EXPECT_THAT(found(all), IsEmpty()) << "everybody would wait for that";
}

TEST_F(DocumentsTest, KnowTheirPlacesAfterEachChange)
{
    Add("1", "Ann", 10.0);
    Add("2", "Bo", 30.0);
    Add("3", "Cy", 30.0);
    ASSERT_TRUE(documents.Keep());
    EXPECT_EQ(Places(), "Bo Cy Ann ") << "of equals, the older one comes first";
    // Places count from 0, so Ann, the third, is at 2.
    EXPECT_EQ(documents.RankingOf("player", "score").PlaceOf(*documents.EntryOf("player", "score", "1")), 2u);

    documents.Change("player", "1")->Set("score", 40);
    EXPECT_TRUE(documents.Keep());
    EXPECT_EQ(Places(), "Ann Bo Cy ");
    // The sum has to follow the change: 40 + 30 + 30.
    EXPECT_EQ(documents.RankingOf("player", "score").Sum(), 100.0);
    documents.Remove("player", "1");
    (void)documents.IdsWhere("player", {}, 1); // a search first writes all open changes to the database
    documents.Forget();
    EXPECT_EQ(Places(), "Ann Bo Cy ") << "what was refused has moved nobody";
}

/// Documents stay in memory after a request, as long as there is room for them.
TEST_F(DocumentsTest, AreAsTheyWereStoredLastHoweverManyAreReadBetween)
{
    // These are 4000 documents of 15,000 characters, 60 million in all, and each round reads 100
    // others.
    constexpr int rounds = 40, inRound = 100;
    const std::string text(15'000, 'a');
    for (int i = 0; i < rounds * inRound; ++i)
        documents.Make("player", std::to_string(i)) = Json::Members{{"name", "Cy"}, {"text", text}};
    ASSERT_TRUE(documents.Keep());
    for (int round = 0; round < rounds; ++round) {
        // The name differs in each round, so a document left in memory under a number that is used
        // again would show the wrong name.
        const std::string name = "Bo" + std::to_string(round);
        Add("first", "Ann", 10.0 + round);
        Add(name, name, 1.0); // the database gives it the number of the one that was removed in the last round
        ASSERT_TRUE(documents.Keep());
        for (int i = 0; i < inRound; ++i)
            ASSERT_NE(documents.Find("player", std::to_string(round * inRound + i)), nullptr);
        documents.Forget();
        EXPECT_EQ((*documents.Find("player", "first"))["score"].Int(), 10 + round);
        ASSERT_EQ(Places(), "Ann " + name + " ");
        documents.Remove("player", name);
        ASSERT_TRUE(documents.Keep());
    }
}

/// Lists show only the short members of each document, but always as they are now.
TEST_F(DocumentsTest, AreLookedAtWithoutWhatIsLongest)
{
    Add("1", "Ann", 10.0);
    documents.Change("player", "1")->Set("book", "long");
    ASSERT_TRUE(documents.Keep());
    // A new store has nothing in memory from the changes above, so it has to read the document
    // from the file.
    Documents later(Open(), {{"player", KeysOfPlayer}});
    later.SetLongest("book");
    const auto shown = [&] { return later.Look("player", "1")->Write(); };
    EXPECT_EQ(shown(), R"({"name":"Ann","score":10.0})");
    // Having looked at the short form must not keep Find from getting the whole document.
    EXPECT_EQ((*later.Find("player", "1"))["book"].Text(), "long");
    later.Forget();

    Documents again(Open(), {{"player", KeysOfPlayer}});
    again.SetLongest("book");
    // Goes through the ranking's entry instead of the id, and must follow open, forgotten and kept
    // changes in the same way.
    const auto name = [&] { return (*again.LookAt(again.RankingOf("player", "score").At(0)))["name"].Text(); };
    EXPECT_EQ(name(), "Ann");
    again.Change("player", "1")->Set("name", "Di");
    EXPECT_EQ(name(), "Di");
    again.Forget();
    EXPECT_EQ(name(), "Ann");
    again.Change("player", "1")->Set("name", "Di");
    ASSERT_TRUE(again.Keep());
    EXPECT_EQ(name(), "Di");
    again.Remove("player", "1");
    EXPECT_EQ(again.Look("player", "1"), nullptr);
    ASSERT_TRUE(again.Keep());
    EXPECT_EQ(again.Look("player", "1"), nullptr);
}

TEST_F(DocumentsTest, AreAllInMemoryOnceTheyWereLookedAtAhead)
{
    constexpr int count = 25;
    for (int i = 0; i < count; ++i) Add(std::to_string(i), "Ann", i);
    ASSERT_TRUE(documents.Keep());
    Documents later(Open(), {{"player", KeysOfPlayer}});
    // Each call looks at a further part and notes in `last` how far it came, until it returns
    // false. Forget in between must not drop what was read.
    for (std::string last; later.LookAhead("player", last);) later.Forget();
    later.Forget();
    // Another connection empties the table, so LookAt can succeed below just with what is in
    // memory.
    ASSERT_TRUE(Open().Run("delete from documents"));
    for (int place = 0; place < count; ++place)
        EXPECT_NE(later.LookAt(later.RankingOf("player", "score").At(static_cast<size_t>(place))), nullptr) << place;
}

TEST_F(DocumentsTest, AreOnlyMadeOfKindsThatSayWhomTheyAreAbout)
{
    documents.AllowOnly({"player"});
    Add("1", "Ann", 10.0);
    // Add has shown that the listed kind still works; a kind that isn't listed is an error of the
    // program, hence logic_error.
    EXPECT_THROW(documents.Make("motto", "1"), std::logic_error);
}
