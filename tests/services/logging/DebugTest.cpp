/*
 * Checks the older logging calls by the text they write to stderr, and the replies of servers that
 * are saved for debugging. Each line begins with the class and the method that logged it, so the
 * names of the helpers here are part of what is expected.
 */
#include "services/logging/Debug.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "services/platform/Device.h"
#include "services/platform/QVEngineManager.h"

#include <gmock/gmock.h>

namespace {

struct Inbox
{
    static std::vector<std::string> Refresh(const std::string& name)
    {
        testing::internal::CaptureStderr();
        // Log leaves braces as they are, while LogFormat fills them in, giving "2.5 and 1".
        Debug::Log("a {0} line of " + name);
        Debug::LogFormat("{1} and {0}", 1, 2.5);
        // Asks for a second argument where there is one. The failure becomes a line of its own and
        // doesn't reach the caller.
        Debug::LogImportant("{1}", "one");
        Debug::LogException(std::runtime_error("broken"));
        return Text::Lines(testing::internal::GetCapturedStderr());
    }
};

}

TEST(Debug, KeepsTheLastReplyOfEachServerWithoutTheDevicesId)
{
    std::string folder = QVEngineManager::GetQVPluginsDataFolderPath() + "/Debug_Data";
    // Replaced by the new reply for the same name, while the file for News stays.
    ASSERT_TRUE(Files::Write(folder + "/Inbox_1.txt", "old"));
    ASSERT_TRUE(Files::Write(folder + "/News_1.txt", "other"));
    EXPECT_TRUE(Debug::SaveServerResponse("Inbox", "for " + Device::UniqueId()));
    std::vector<std::string> files = Files::List(folder);
    ASSERT_THAT(files, testing::ElementsAre(testing::StartsWith("Inbox_"), "News_1.txt"));
    EXPECT_EQ(*Files::Read(folder + "/" + files[0]), "for " + Device::IdForLogs());
    // A name that leads out of the folder is refused.
    EXPECT_FALSE(Debug::SaveServerResponse("../Inbox", "elsewhere"));

    testing::internal::CaptureStderr();
    Debug::Log(Device::UniqueId());
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::Not(testing::HasSubstr(Device::UniqueId())));
}

// Has no class, so the name of the file takes its place in the line.
static void Alone() { Debug::Log("no class"); }

TEST(Debug, LinesNameTheirCaller)
{
    testing::internal::CaptureStderr();
    Alone();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "QVLogs->DebugTest->Alone->>no class\n");
    EXPECT_THAT(Inbox::Refresh("x"),
                testing::ElementsAre("QVLogs->Inbox->Refresh->>a {0} line of x", "QVLogs->Inbox->Refresh->>2.5 and 1",
                                     testing::StartsWith("QVLogs->Exception->"),
                                     "error: QVLogs->Inbox->Refresh->>Exception:broken"));
}
