/*
 * Checks that rules from a JSON resource keep matching logs from the listeners and count them by
 * reason. The rule file must lie in a resource root, and the listener must be registered, before
 * Install runs, because that step reports unusable rules through the log itself. Uninstall ends
 * the filtering and clears the counts.
 */
#include "services/logging/filters/NativeLogExclusion.h"
#include "engine/base/program/Guarded.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "services/logging/filters/LogExclusionRule.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

TEST(NativeLogExclusion, KnownNoiseReachesNobodyAndIsCounted)
{
    Mishaps::Expect();
    TemporaryFolder package;
    Resources::AddRoot(package.Path());
    ASSERT_TRUE(Files::Write(package / "qv-log-exclude.json", R"({"rules":[
        {"logType":"Warning ","messageContains":"driver.","reason":"driver"},
        {"stackContains":"^in clean-?up$","isRegex":true,"reason":"driver"},
        {"logType":"error","exclude":false},
        {"reason":"matches everything"},
        {"logType":"verbose"},
        {"exceptionType":"Runtime_Error","reason":"type"},
        {"stackContains":".*","isRegex":true,"messageContains":"nowhere","reason":"stack"},
        {"isRegex":true,"messageContains":"("}]})"));
    std::vector<std::string> lines;
    int listener =
        Log::AddListener([&](LogKind, std::string_view line, std::string_view) { lines.emplace_back(line); });
    NativeLogExclusion::Install();
    // Three rules are reported: the one without a condition, the one with an unknown type and the
    // one whose regex doesn't compile. The rule with "exclude" set to false is passed over
    // silently.
    EXPECT_THAT(lines, ElementsAre(HasSubstr("(would match every log) - reason: matches everything"),
                                   HasSubstr("unknown logType 'verbose'"), HasSubstr("invalid regex: ")));
    lines.clear();

    // Only the first of these three is dropped: without isRegex the dot is an ordinary character,
    // and the rule is for warnings alone. The anchored stack regex takes "in cleanup" but not "in
    // cleanup of mine".
    Log::Warning("the driver. again");
    Log::Warning("the driver, again");
    Log::Info("the driver. again");
    Log::Exception("lost", "in cleanup");
    Log::Exception("lost", "in cleanup of mine");
    Log::Warning("from nowhere");
    Guarded([] { throw std::runtime_error("noise"); }, [] { return ""; });
    Guarded([] { throw std::logic_error("no noise"); }, [] { return ""; });
    EXPECT_THAT(lines, ElementsAre("the driver, again", "the driver. again", "lost", "from nowhere", "no noise"));
    // Rules with the same reason share a count: "driver" has one hit by message and one by stack.
    EXPECT_THAT(NativeLogExclusion::GetSuppressedCounts(), ElementsAre(Pair("driver", 2), Pair("type", 1)));

    NativeLogExclusion::Uninstall();
    Log::Warning("the driver. again");
    EXPECT_EQ(lines.back(), "the driver. again");
    EXPECT_THAT(NativeLogExclusion::GetSuppressedCounts(), IsEmpty());
    Log::RemoveListener(listener);
}
