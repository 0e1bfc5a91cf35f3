// What happens to the servers' database between two runs.
#include "server/data/OwnFolder.h"

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "server/data/Database.h"
#include "support/Asked.h"
#include "support/GameProcess.h"

#include <chrono>
#include <filesystem>
#include <gmock/gmock.h>
#include <thread>

using Servers::OwnFolder;
namespace Database = Servers::Database;

namespace {

// Checks that a database is recognised after an orderly stop, refused when damaged, and keeps all
// its rows if the process that renews its pages is killed. Each test that runs on its own makes a
// database with MakeOld in a temporary folder. An OwnFolder has to be taken before IsAsLeft means
// anything, and Leave records the state that the next one compares with. The disabled test is the
// process to be killed, which the last test starts by its name.
constexpr int rows = 3000;

/// Makes a database as earlier versions did. Its last changes are still in the log.
void MakeOld(const std::string& folder)
{
    Result<Sqlite> database = Sqlite::Open(Database::PathIn(folder));
    // The page size has to come first, since SQLite can't change it any more once the database is
    // in WAL mode.
    for (const char* statement : {"pragma page_size = 16384", "pragma journal_mode = wal", "pragma user_version = 7",
                                  "create table notes(number integer primary key, text)"})
        ASSERT_TRUE(database->Run(statement));
    // One transaction for all rows, as SQLite would otherwise commit each of the 3000 inserts by
    // itself, which takes far longer.
    Sqlite::Transaction all(*database);
    for (int i = 0; i < rows; ++i)
        ASSERT_TRUE(database->Run("insert into notes values(?, ?)", i, std::string(5000, 'x')));
    ASSERT_TRUE(all.Commit());
}

// Answers a question with the first column of its first row, so the question must yield at least
// one row.
int64_t Number(const std::string& folder, const char* question)
{
    Result<Sqlite> database = Sqlite::Open(Database::PathIn(folder));
    return (*database->Run(question))[0][0].Int64();
}

}

TEST(OwnFolderTest, IsCheckedUnlessTheServersLeftItInGoodOrder)
{
    const auto change = [](const std::string& folder) {
        ASSERT_TRUE(Sqlite::Open(Database::PathIn(folder))->Run("update notes set text = text || 'y'"));
    };
    // The reason is also the expectation: only the case with an empty one should be found as it
    // was left.
    const std::pair<const char*, std::function<void(const std::string& folder)>> cases[] = {
        {"", [](const auto&) {}},
        {"the operator has deleted something", change},
        {"a copy was put in its place", [](const std::string& folder) {
             const std::string path = Database::PathIn(folder);
             // The copy has the same bytes but is another file, so comparing contents alone
             // wouldn't notice the exchange.
             std::filesystem::copy(path, path + ".copy");
             std::filesystem::rename(path + ".copy", path);
         }}};
    for (const auto& [why, happens] : cases) {
        TemporaryFolder data;
        MakeOld(data.Path());
        {
            // The braces end this OwnFolder before anything happens to the database, as if the
            // servers had stopped.
            OwnFolder folder(data.Path());
            ASSERT_TRUE(folder.Take());
            EXPECT_FALSE(folder.IsAsLeft()) << "nobody knows who has made it";
            EXPECT_THAT(OwnFolder(data.Path()).Take().Error(), testing::HasSubstr("run with")) << "it is in use";
            // A change made before Leave is part of the state that was left, so it must not cause
            // a check at the next start.
            change(data.Path());
            folder.Leave();
        }
        happens(data.Path());
        OwnFolder next(data.Path());
        ASSERT_TRUE(next.Take());
        EXPECT_EQ(next.IsAsLeft(), std::string(why).empty()) << why;
        // Read gives "?" if there is no such file. So the file must exist and be empty as soon as
        // the folder is taken.
        EXPECT_EQ(Files::Read(data.Path() + "/running").ValueOr("?"), "") << "the next start should notice a crash";
    }
}

TEST(OwnFolderTest, IsRefusedIfItsDatabaseIsDamaged)
{
    TemporaryFolder data;
    MakeOld(data.Path());
    std::string bytes = Files::Read(Database::PathIn(data.Path())).ValueOr("");
    // Every hundredth byte of the second half is overwritten. The file's header stays intact, so
    // opening it isn't enough to notice the damage.
    for (size_t i = bytes.size() / 2; i < bytes.size(); i += 100) bytes[i] = '!';
    ASSERT_TRUE(Files::Write(Database::PathIn(data.Path()), bytes));
    EXPECT_THAT(OwnFolder(data.Path()).Take().Error(), testing::HasSubstr("is damaged"));
}

// GoogleTest skips tests whose names begin with DISABLED_ unless told otherwise. It needs a folder
// with an old database, which the next test prepares.
TEST(OwnFolderTest, DISABLED_RenewsPages)
{
    const std::string folder = GameProcess::DataFolder();
    ASSERT_TRUE(Database::HasOldPages(folder));
    EXPECT_TRUE(Database::RenewPages(folder));
}

/// The servers may be killed while they bring an old database into today's form.
TEST(OwnFolderTest, LosesNothingWhenItsPagesAreRenewed)
{
    const auto expectAll = [](const TemporaryFolder& data) {
        EXPECT_EQ(Number(data.Path(), "pragma quick_check(1)"), 0);
        EXPECT_EQ(Number(data.Path(), "select count(*) from notes where length(text) = 5000"), rows);
        EXPECT_EQ(Number(data.Path(), "pragma user_version"), 7) << "keys would be made anew";
    };
    const int kills = Asked("ROUNDS", 6);
    for (int i = 0; i < kills; ++i) {
        TemporaryFolder data;
        MakeOld(data.Path());
        {
            GameProcess renewing("OwnFolderTest.DISABLED_RenewsPages", data.Path());
            // The time before the kill grows by 30 milliseconds each round, from 0 to 150 in six
            // rounds, so it strikes at different stages of the work.
            std::this_thread::sleep_for(std::chrono::milliseconds(30 * i));
        }
        // Looks at the database before anything is repaired: the kill itself must not have cost a
        // row.
        expectAll(data);
        // A late kill may come after the renewal was complete, and then nothing is left to do.
        if (Database::HasOldPages(data.Path())) EXPECT_TRUE(Database::RenewPages(data.Path()));
        expectAll(data);
        EXPECT_FALSE(Database::HasOldPages(data.Path()));
        const std::vector<std::string> files = Files::List(data.Path());
        EXPECT_THAT(files, testing::IsSubsetOf({"servers.db", "running.lock"}))
            << "nothing of the killed one should take up the disk";
    }
}
