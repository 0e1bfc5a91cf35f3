#include "services/logging/Debug.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"

#include <gmock/gmock.h>

namespace {

struct Inbox
{
    static std::vector<std::string> Refresh(const std::string& name)
    {
        Debug::Log("a {0} line of " + name);
        Debug::LogFormat("{1} and {0}", 1, 2.5);
        Debug::LogImportant("{1}", "one");
        Debug::LogException(std::runtime_error("broken"));
        return Text::Lines(*Storage::Read("native.log"));
    }
};

}

TEST(Debug, LinesNameTheirCaller)
{
    EXPECT_THAT(Inbox::Refresh("x"),
                testing::ElementsAre("QVLogs->Inbox->Refresh->>a {0} line of x", "QVLogs->Inbox->Refresh->>2.5 and 1",
                                     testing::StartsWith("QVLogs->Exception->"),
                                     "QVLogs->Inbox->Refresh->>Exception:broken"));
}
