/*
 * Checks what keeps data between runs, namely preferences, kept files and SQLite databases, and
 * also the XML reader. `KeptFiles::Write` takes a text, and `Finish` tells whether what was
 * waiting has reached the disk. Some tests need a second process: those with `DISABLED_` in their
 * names are skipped in a normal run and are started through `GameProcess` with a data folder of
 * their own, after which the parent examines that folder.
 */
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Sqlite.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Xml.h"
#include "support/Frames.h"
#include "support/GameProcess.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

TEST(Preferences, KeepTheirKindsBetweenRuns)
{
    Preferences::SetInt("wins", 3);
    Preferences::SetFloat("volume", 1.0f);
    Preferences::SetText("name", "Ünal \"x\"");
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    Preferences::Save();
    Preferences::SetInt("wins", 4); // never saved, so this value is lost
    Preferences::Load();
    EXPECT_EQ(Preferences::GetInt("wins"), 3);
    EXPECT_EQ(Preferences::GetFloat("volume"), 1.0f);
    EXPECT_EQ(Preferences::GetText("name"), "Ünal \"x\"");
    EXPECT_FALSE(Preferences::Has("gone"));
    // A value of another kind isn't converted: `volume` is a float, so asking for an int gives the
    // fallback.
    EXPECT_EQ(Preferences::GetInt("volume", 7), 7);
    EXPECT_EQ(Preferences::GetText("wins", "none"), "none");
}

/// Deletes the preferences, as on a new device.
static void ForgetPreferences()
{
    // Waiting writes must end first, or they could bring a file back after its deletion.
    KeptFiles::Finish();
    for (const std::string& file : Storage::List(""))
        if (file.starts_with("Preferences.json")) Storage::Delete(file);
    Preferences::Load();
}

TEST(Preferences, ADamagedFileStartsEmptyAndIsKept)
{
    // This deletes the earlier copy as well, so nothing is left to take the place of the damaged
    // file.
    ForgetPreferences();
    ASSERT_TRUE(Storage::Write("Preferences.json", "{\"wins\":"));
    Preferences::Load();
    EXPECT_FALSE(Preferences::Has("wins"));
    EXPECT_EQ(*Storage::Read("Preferences.json.damaged"), "{\"wins\":");
}

TEST(Preferences, OfADamagedFileTheCopyFromBeforeServes)
{
    ForgetPreferences();
    for (std::string damaged : {"", "{\"wins\":"}) {
        // Each round saves twice, so that the first text, with the new number of wins, becomes the
        // earlier copy. Then the newest file is damaged, and loading returns to that copy. The
        // first round gets from 0 to 1, the second from 1 to 2; a lost copy would start the count
        // again.
        Preferences::SetInt("wins", Preferences::GetInt("wins") + 1);
        Preferences::Save();
        ASSERT_TRUE(KeptFiles::Finish());
        // The text makes the second save differ from the first; it is lost with the damaged file.
        Preferences::SetText("loser", damaged + "x");
        Preferences::Save();
        ASSERT_TRUE(KeptFiles::Finish());
        ASSERT_TRUE(Storage::Write("Preferences.json", damaged));
        Preferences::Load();
    }
    EXPECT_EQ(Preferences::GetInt("wins"), 2);
    EXPECT_TRUE(Storage::Exists("Preferences.json.damaged"));
    EXPECT_TRUE(Storage::Exists("Preferences.json.damaged-2")) << "the second doesn't take the first one's place";
}

TEST(KeptFiles, WhatTheDiskRefusesIsTriedAgain)
{
    TemporaryFolder folder;
    std::string path = folder / "save.json";
    std::filesystem::create_directory(path); // prevents the file from being written
    // `Write` itself reports no failure. The text stays waiting after the failed `Finish`, so the
    // next one writes it once the folder is out of the way.
    KeptFiles::Write(path, "1");
    EXPECT_FALSE(KeptFiles::Finish());
    std::filesystem::remove(path);
    EXPECT_TRUE(KeptFiles::Finish());
    EXPECT_EQ(KeptFiles::ReadRecord<int>(path), 1);
}

TEST(KeptFiles, WhatTheDiskRefusesIsReadAllTheSame)
{
    TemporaryFolder folder;
    const std::string path = folder / "save.json";
    KeptFiles::Write(path, "1");
    ASSERT_TRUE(KeptFiles::Finish());
    // The first write may not have made an earlier copy; removing a file that doesn't exist is no
    // error here.
    std::filesystem::remove(path + ".previous");
    std::filesystem::create_directory(path + ".previous"); // prevents the file from being written
    KeptFiles::Write(path, "2");
    // The new text hasn't reached the disk, so the answer comes from what is waiting, not from the
    // older file.
    EXPECT_EQ(KeptFiles::ReadRecord<int>(path), 2);
    std::filesystem::remove(path + ".previous");
    // With the obstacle gone, the waiting text is written while the temporary folder still exists.
    EXPECT_TRUE(KeptFiles::Finish());
}

TEST(KeptFiles, WhatWasDeletedDoesntComeBackOnceTheDiskTakesIt)
{
    TemporaryFolder folder;
    const std::string path = folder / "save.json";
    std::filesystem::create_directory(path); // prevents the file from being written
    KeptFiles::Write(path, "1");
    EXPECT_FALSE(KeptFiles::Finish());
    // Deleting also withdraws the waiting text; otherwise the next `Finish` would create the file
    // after all.
    KeptFiles::Delete(path);
    std::filesystem::remove(path);
    EXPECT_TRUE(KeptFiles::Finish());
    EXPECT_FALSE(Files::Exists(path));
}

/// If a file can't be read, the game must report it. This happens, for example, if the disk fails, or if an
/// administrator has restored the file from a backup, so that it belongs to another user.
TEST(KeptFiles, DISABLED_FindsOneThatItCantRead)
{
    const std::string path = Storage::PathOf("save.json");
    EXPECT_FALSE(KeptFiles::ReadRecord<int>(path));
    // An unreadable file is remembered by its path, apart from one that simply doesn't exist. A
    // later write to it is refused, because it would replace content that nobody has seen.
    EXPECT_EQ(KeptFiles::Unreadable(), path);
    KeptFiles::Write(path, "1");
    EXPECT_FALSE(KeptFiles::Finish()) << "nothing has been kept";
}
TEST(KeptFiles, LeaveAloneWhatCantBeRead)
{
    TemporaryFolder data;
    constexpr size_t size = Files::largestRead + 1; // too large to be read, even for an administrator
    // The earlier copy could be read, but the child must neither return its 1 nor overwrite it: it
    // may be older than the file that can't be read.
    ASSERT_TRUE(Files::Write(data / "save.json", "") && Files::Write(data / "save.json.previous", "1"));
    // This changes just the length, so no large content has to be written.
    std::filesystem::resize_file(data / "save.json", size);
    // The child runs the named test with this folder as its storage. The exit code 0 means that
    // its checks passed.
    EXPECT_EQ(GameProcess("KeptFiles.DISABLED_FindsOneThatItCantRead", data.Path()).Wait(), 0);
    EXPECT_EQ(std::filesystem::file_size(data / "save.json"), size);
    EXPECT_EQ(Files::Read(data / "save.json.previous").ValueOr(""), "1");
}

TEST(KeptFiles, DISABLED_FindsAnotherInItsPlace)
{
    const std::string path = Storage::PathOf("save.json");
    // There are two ways to the same conflict. With the late disk, the game finds no file at first
    // and one appears afterwards; with the second game, its own file is replaced. In both, the
    // file on the disk is no longer the one that `KeptFiles` knows.
    if (GameProcess::Argument() == "a late disk") {
        EXPECT_FALSE(KeptFiles::ReadRecord<int>(path));
    } else {
        KeptFiles::Write(path, "1");
        ASSERT_TRUE(KeptFiles::Finish());
    }
    // This goes past `KeptFiles`, as a write by another program would.
    ASSERT_TRUE(Files::Write(path, "2"));
    KeptFiles::Write(path, "3");
    EXPECT_FALSE(KeptFiles::Finish());
    EXPECT_EQ(KeptFiles::Replaced(), path);
    // This gives up the waiting 3. The other's file must stay, as the parent still expects to read
    // 2.
    KeptFiles::Delete(path);
}
TEST(KeptFiles, NeverReplaceWhatOthersHaveWritten)
{
    for (const char* others : {"a late disk", "a second game"}) {
        TemporaryFolder data;
        EXPECT_EQ(GameProcess("KeptFiles.DISABLED_FindsAnotherInItsPlace", data.Path(), others).Wait(), 0) << others;
        EXPECT_EQ(Files::Read(data / "save.json").ValueOr(""), "2") << others;
    }
}

namespace {

// Both numbers are written with the same value, so a file mixed from two writes would show itself
// by a difference. The zeros stand for a file that couldn't be read.
struct Counts
{
    int first = 0, second = 0;
    void Describe(Fields& f) { MEMBERS(f, first, second); }
};

}

TEST(KeptFiles, DISABLED_AreWrittenWithoutEnd)
{
    // The loop ends when the parent kills the process. `Finish` is called after every third write,
    // so a kill can come while texts wait as well as during the wait for the disk.
    for (int i = 1;; ++i) {
        KeptFiles::Write(Storage::PathOf("save.json"), ToJson(Counts{i, i}).WriteIndented());
        if (i % 3 == 0) KeptFiles::Finish();
    }
}

TEST(KeptFiles, SurviveThatTheGameIsKilled)
{
    TemporaryFolder data;
    auto text = [&] { return Files::Read(data / "save.json").ValueOr(""); };
    for (int kill = 0; kill < 20; ++kill) {
        std::string before = text();
        GameProcess game("KeptFiles.DISABLED_AreWrittenWithoutEnd", data.Path());
        // The child must have written something new before it is killed; otherwise the round would
        // test only the file from the round before.
        ASSERT_TRUE(RunFramesUntil([&] { return text() != before; }));
        // The pause grows from 0 to 19 * 1300 = 24,700 microseconds, so the kills come at
        // different moments of the writing.
        std::this_thread::sleep_for(std::chrono::microseconds(1300 * kill));
        game.Kill();
        // If no usable file were left, the default would give 0 and fail the check below.
        auto counts = KeptFiles::ReadRecord<Counts>(data / "save.json").value_or(Counts{});
        EXPECT_GT(counts.first, 0);
        EXPECT_EQ(counts.first, counts.second);
    }
}

TEST(Sqlite, KeepsValuesAsTheyAreAndNeverReadsThemAsStatements)
{
    TemporaryFolder folder;
    // The first text would end the statement and drop the table if it were pasted into the SQL.
    // The two bytes contain a null and are no valid UTF-8; the length keeps them whole.
    std::string hostile = "x'); drop table cards; --", bytes("\0\xff", 2);
    {
        // The inner scope closes this connection, so the rows below come from the file. The folder
        // `new` doesn't exist yet and is created on opening.
        Result<Sqlite> db = Sqlite::Open(folder / "new/cards.db");
        ASSERT_TRUE(db) << db.Error();
        ASSERT_TRUE(db->Run("create table cards(id integer primary key, name text, odds real, extra blob)"));
        ASSERT_TRUE(
            db->Run("insert into cards(name, odds, extra) values(?, ?, ?)", hostile, 0.5, Sqlite::Value::Bytes(bytes)));
        ASSERT_TRUE(db->Run("insert into cards(name, odds) values(?, ?)", "", 2));
        EXPECT_EQ(db->LastId(), 2);
    }
    Result<Sqlite> db = Sqlite::Open(folder / "new/cards.db");
    Result<Sqlite::Rows> rows = db->Run("select * from cards order by id");
    ASSERT_TRUE(rows);
    ASSERT_EQ(rows->size(), 2u);
    EXPECT_EQ((*rows)[0]["name"].Text(), hostile);
    EXPECT_EQ((*rows)[0]["odds"].Double(), 0.5);
    EXPECT_EQ((*rows)[0]["extra"].Text(), bytes);
    EXPECT_TRUE((*rows)[1]["extra"].IsNull());
    // A column that the result doesn't have gives null, just as an empty cell does.
    EXPECT_TRUE((*rows)[1]["nothing"].IsNull());

    EXPECT_THAT(db->Run("select * from decks").Error(), HasSubstr("no such table"));
    // One call runs one statement. A second one is refused, and so is a parameter without a value;
    // the two rows would otherwise be at risk from a text with a semicolon.
    EXPECT_FALSE(db->Run("delete from cards; delete from cards"));
    EXPECT_FALSE(db->Run("select * from cards where id = ?"));
    EXPECT_FALSE(db->Run(""));
}

TEST(Sqlite, ATransactionHappensWholeOrNotAtAll)
{
    Result<Sqlite> db = Sqlite::Open("");
    ASSERT_TRUE(db->Run("create table hits(id integer)"));
    auto count = [&] { return (*db->Run("select count(*) from hits"))[0][0].Int64(); };
    {
        // A transaction that is destroyed without `Commit` is undone. The inner one takes back its
        // row 2 alone, while row 1 of the outer one stays and can still be committed.
        Sqlite::Transaction outer(*db);
        ASSERT_TRUE(db->Run("insert into hits values(1)"));
        {
            Sqlite::Transaction inner(*db);
            ASSERT_TRUE(db->Run("insert into hits values(2)"));
        }
        EXPECT_EQ(count(), 1);
        EXPECT_TRUE(outer.Commit());
    }
    EXPECT_EQ(count(), 1);
    {
        Sqlite::Transaction undone(*db);
        ASSERT_TRUE(db->Run("delete from hits"));
    }
    EXPECT_EQ(count(), 1);
}

TEST(Sqlite, ATransactionThatAFullDiskBreaksOffKeepsNothing)
{
    const TemporaryFolder folder;
    Result<Sqlite> db = Sqlite::Open(folder / "money.db");
    ASSERT_TRUE(db->Run("create table purses(gold integer, notes text)"));
    ASSERT_TRUE(db->Run("insert into purses values(10, '')"));
    // SQLite doesn't set this limit below the present size, so the 1 stops further growth and the
    // existing pages stay usable.
    ASSERT_TRUE(db->Run("pragma max_page_count = 1")); // the database can't grow, as on a full disk
    const auto gold = [&] { return (*db->Run("select gold from purses"))[0][0].Int64(); };
    {
        Sqlite::Transaction payment(*db);
        // The long text needs more pages than there are, so the statement fails.
        EXPECT_FALSE(db->Run("update purses set notes = ?", std::string(100'000, 'x')));
        // SQLite may end a transaction by itself when the disk is full. A further statement would
        // then run on its own and be kept at once, leaving 20 without the rest of the payment. So
        // after the failure, statements and the commit must fail until `payment` is gone.
        EXPECT_FALSE(db->Run("update purses set gold = 20"));
        EXPECT_FALSE(payment.Commit());
    }
    EXPECT_EQ(gold(), 10);
    // The failure belongs to the transaction, not to the connection, so a new one works again.
    Sqlite::Transaction another(*db);
    EXPECT_TRUE(db->Run("update purses set gold = 30"));
    EXPECT_TRUE(another.Commit());
    EXPECT_EQ(gold(), 30);
}

TEST(Xml, ReadsLayoutsWithTheirLines)
{
    Result<Xml> parsed = Xml::Parse("<dialog name=\"A &amp; B\">\n  <!-- no child -->\n  <label y='-50'> Hi "
                                    "</label>\n\n  <button/>\n  <label/>\n</dialog>");
    ASSERT_TRUE(parsed) << parsed.Error();
    Xml document = std::move(*parsed); // nodes must stay valid when the document is moved
    XmlNode root = document.Root();
    EXPECT_EQ(root["name"], "A & B");
    // The comment isn't counted, so the children are label, button and label.
    ASSERT_EQ(root.Children().size(), 3u);
    EXPECT_EQ(root.Children("label").size(), 2u);
    EXPECT_EQ(root.Children()[0].Text(), "Hi");
    // A node's line is that of its opening tag, counted from 1; the comment and the empty line
    // count too.
    EXPECT_EQ(root.Children()[0].Line(), 3);
    EXPECT_EQ(root.Children()[1].Line(), 5);
    EXPECT_TRUE(root.Child("label").Has("y"));
    EXPECT_FALSE(root.Child("label").Has("x"));
    // A missing child is an empty node that can be asked further, so a path of names needs one
    // check at its end.
    XmlNode absent = root.Child("grid").Child("cell");
    EXPECT_FALSE(absent);
    EXPECT_EQ(absent["size"], "");
    EXPECT_TRUE(absent.Children().empty());

    // The error names the line of the end tag that doesn't fit, not the line where `b` was opened.
    EXPECT_THAT(Xml::Parse("<a>\n<b>\n</a>").Error(), HasSubstr("line 3"));
    EXPECT_FALSE(Xml::Parse(""));
    std::string deep;
    // The tags are closed properly below, so only the depth can be the reason for refusing this
    // document.
    for (int i = 0; i < 100000; ++i) deep += "<a>";
    for (int i = 0; i < 100000; ++i) deep += "</a>";
    EXPECT_THAT(Xml::Parse(deep).Error(), HasSubstr("deep"));
}
