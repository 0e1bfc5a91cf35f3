#include "engine/base/Log.h"
#include "engine/data/Storage.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "services/platform/Device.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/DeviceInformation.h"
#include "services/platform/QVEngineMainThreadHelper.h"
#include "services/platform/QVEngineManager.h"

#include <gmock/gmock.h>
#include <thread>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Platform, IsWhatTheInstalledProviderSays)
{
    struct Amazon : DeviceInformation
    {
        Plateform GetPlatform() override { return Plateform::Amazon; }
    };
    struct Broken : DeviceInformation
    {
        Plateform GetPlatform() override { throw std::runtime_error("no answer"); }
    };
    static DeviceInformation plain;
    static Amazon amazon;
    static Broken broken;
    EXPECT_EQ(DeviceInfoManager::GetPlatform(), Plateform::None) << "nobody is installed yet";
    for (auto [provider, platform] : std::initializer_list<std::pair<DeviceInformation*, Plateform>>{
             {&plain, Plateform::Android}, {&amazon, Plateform::Amazon}, {&broken, Plateform::None}}) {
        DeviceInfoManager::Initialize(*provider);
        EXPECT_EQ(DeviceInfoManager::GetPlatform(), platform);
    }
    EXPECT_EQ(Util::GetRuntimePlatform(), Plateform::Android);
    EXPECT_EQ(Util::SetPlatform(), Device::OperatingSystem());
}

TEST(QVEngineManager, KeepsTheServicesFilesInTheDataFolder)
{
    EXPECT_EQ(QVEngineManager::GetQVPluginsDataFolderPath(), Storage::Folder() + "/corvandata");
    EXPECT_EQ(QVEngineManager::GetExternalQVPluginsDataFolder(), Storage::Folder() + "/QuovaneGames");
}

TEST(QVEngineMainThreadHelper, RunsActionsOfOtherThreadsInTheNextFrame)
{
    std::vector<std::string> steps, lines;
    int listener =
        Log::AddListener([&](LogKind, std::string_view line, std::string_view) { lines.emplace_back(line); });
    QVEngineMainThreadHelper::ExecuteActionOnMainThread([&] { steps.push_back("too early"); });
    EXPECT_THAT(lines, Contains("QVEngineMainThreadHelper->>ExecuteActionOnMainThread->>Not Initialized"));
    Log::RemoveListener(listener);

    Ref<QVEngineMainThreadHelper> helper = QVEngineMainThreadHelper::Instance();
    EXPECT_EQ(helper, QVEngineMainThreadHelper::CreateInstance());
    std::thread([&] {
        QVEngineMainThreadHelper::ExecuteActionOnMainThread([&] {
            steps.push_back("first");
            QVEngineMainThreadHelper::ExecuteActionOnMainThread([&] { steps.push_back("a frame later"); });
        });
        QVEngineMainThreadHelper::ExecuteLogsOnMainThread([&] { steps.push_back("second"); }, "a line");
    }).join();
    EXPECT_THAT(steps, IsEmpty());
    Loop::Frame(0.01f);
    EXPECT_THAT(steps, ElementsAre("first", "second"));
    Loop::Frame(0.01f);
    EXPECT_THAT(steps, ElementsAre("first", "second", "a frame later"));

    QVEngineMainThreadHelper::ExecuteActionOnMainThread([&] { steps.push_back("lost with it"); });
    helper->Object().DestroyNow();
    Loop::Frame(0.01f);
    EXPECT_EQ(steps.size(), 3u);
    EXPECT_NE(QVEngineMainThreadHelper::Instance(), nullptr);
}

TEST(QVEngineMainThreadHelper, TellsWhenTheGamePausesAndWhoIsAboutToHandleIt)
{
    QVEngineMainThreadHelper& helper = *QVEngineMainThreadHelper::Instance();
    std::vector<std::string> steps;
    auto start = helper.OnApplicationPauseStart.Connect([&](const std::string& who) { steps.push_back("> " + who); });
    auto pause = helper.OnApplicationPaused.Connect([&](bool on) { steps.push_back(on ? "paused" : "resumed"); });
    auto end = helper.OnApplicationPauseEnd.Connect([&](const std::string& who) { steps.push_back("< " + who); });
    Loop::SetPaused(true);
    const std::string name = "QVPlugins.Utilities.QVEngineMainThreadHelper";
    EXPECT_THAT(steps, ElementsAre("> " + name, "paused", "< " + name));
    Loop::SetPaused(false);
    EXPECT_THAT(steps, Contains("resumed"));
}
