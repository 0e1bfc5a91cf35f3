#include "game/reports/Catalogue.h"
#include "engine/data/Files.h"
#include "game/RemoteSwitches.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/analytics/ReportReader.h"

#include <gmock/gmock.h>
#include <re2/re2.h>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ReportCatalogue, RowsNameOnlyWhatIsThere)
{
    RegisterReports();
    EXPECT_THAT(Reports::FaultsOfCatalogue(), IsEmpty());
}

/// The servers print reports with the names of their fields, and read these from a list, since they don't contain the
/// game's catalogue. WRITE=1 writes it anew.
TEST(ReportCatalogue, IsKnownToTheServers)
{
    RegisterReports();
    const std::string file = std::string("content/") + ReportReader::file, list = ReportReader::ListKnownReports();
    if (std::getenv("WRITE")) EXPECT_TRUE(Files::Write(file, list));
    EXPECT_TRUE(Files::Read(file).ValueOr("") == list)
        << "Run this: WRITE=1 build/game_tests --gtest_filter=ReportCatalogue.IsKnownToTheServers";
}

/// The names that the pattern captures in the folder's sources.
static std::set<std::string> AllIn(const std::string& folder, const char* pattern)
{
    const RE2 use(pattern);
    std::set<std::string> names;
    for (const std::string& path : Files::ListDeep(folder)) {
        if (path.ends_with(".md")) continue;
        const std::string source = Files::Read(folder + "/" + path).ValueOr("");
        re2::StringPiece rest(source);
        for (std::string name; RE2::FindAndConsume(&rest, use, &name);) names.insert(name);
    }
    return names;
}

/// Each row of the table of reports must be used by a call of Reports::Record, and each call must name a row.
/// Development builds stop at a call without a row.
TEST(ReportCatalogue, EachRowIsToldSomewhereAndEachLineHasARow)
{
    const std::set<std::string> rows = AllIn("src/game/reports", R"re(\n        \{"(\w+)",\s+"[^"]*",\s+\d+)re");
    std::set<std::string> lines = AllIn("src", R"re(\n[^/\n]*Reports::Record\(\s*"(\w+)")re");
    lines.merge(
        AllIn("src/game/reports", R"re(\bRecord\(\s*"((?:On|VH|Alliance_)\w+)")re")); // reports that other reports send
    ASSERT_FALSE(rows.empty());
    std::set<std::string> alone;
    std::ranges::set_symmetric_difference(rows, lines, std::inserter(alone, alone.end()));
    EXPECT_THAT(alone, IsEmpty());
}

TEST(ReportCatalogue, RemoteSwitchesSilenceReports)
{
    using enum Reports::Switch;
    RegisterReports();
    RemoteSwitches& remote = RemoteSwitches::Get();
    remote = {};
    const auto heard = [] {
        return std::vector{Reports::isHeard(All), Reports::isHeard(Lessons), Reports::isHeard(Developers),
                           Reports::isHeard(None)};
    };
    EXPECT_THAT(heard(), ElementsAre(true, false, true, true));
    remote.BlockGameQVA = remote.EnabledDeveloperQVA = false;
    EXPECT_THAT(heard(), ElementsAre(true, true, false, true));
    remote.BlockAllQVA = remote.EnabledDeveloperQVA = true;
    EXPECT_THAT(heard(), ElementsAre(false, false, false, true));
    remote = {};
}
