/*
 * Covers what the game learns about its device and how it talks to native code: providers of
 * device information, ids, locale settings, native calls by name and the handover of work to the
 * main thread. DeviceInfoManager stands between callers and a provider and turns exceptions and
 * unusable values into fixed answers. Native methods are played by lambdas added to
 * AndroidNativeManager. Much of this state is static, so checks of the answers before a provider
 * is installed must run before the first call of Initialize in the process.
 */
#include "engine/base/program/Log.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "services/logging/enrichers/DeviceEnricher.h"
#include "services/logging/enrichers/LogEnrichmentState.h"
#include "services/platform/Device.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/DeviceInformation.h"
#include "services/platform/QVEngineMainThreadHelper.h"
#include "services/platform/QVEngineManager.h"
#include "services/platform/android/AndroidNativeManager.h"
#include "services/platform/android/DeviceInfoAndroid.h"
#include "services/platform/android/QVAndroidNativeManager.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <thread>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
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
    // The providers are static because the manager goes on using the object that it was given.
    static DeviceInformation plain;
    static Amazon amazon;
    static Broken broken;
    EXPECT_EQ(DeviceInfoManager::GetPlatform(), Plateform::None) << "nobody is installed yet";
    // The base class already answers Android, an override replaces that, and an exception counts
    // as None.
    for (auto [provider, platform] : std::initializer_list<std::pair<DeviceInformation*, Plateform>>{
             {&plain, Plateform::Android}, {&amazon, Plateform::Amazon}, {&broken, Plateform::None}}) {
        DeviceInfoManager::Initialize(*provider);
        EXPECT_EQ(DeviceInfoManager::GetPlatform(), platform);
    }
    // The broken provider is still installed here, so this answer doesn't come from it.
    EXPECT_EQ(Util::GetRuntimePlatform(), Plateform::Android);
    EXPECT_EQ(Util::SetPlatform(), Device::OperatingSystem());
}

TEST(DeviceInfoManager, AnswersBeforeAndDespiteAProvider)
{
    // These are the fixed answers while no provider is installed.
    EXPECT_EQ(DeviceInfoManager::GetBuildVersion(), "null");
    EXPECT_EQ(DeviceInfoManager::GetDeviceOSVersion(), "1.0.0");
    EXPECT_EQ(DeviceInfoManager::GetDeviceUniqueIdentifier(), "");
    EXPECT_EQ(DeviceInfoManager::GetLanguage(), "English");

    struct Odd : DeviceInformation
    {
        std::string GetDeviceUniqueIdentifier() override { return id; }
        std::string GetAdvertiserId() override { return advertiserId; }
        std::string GetDeviceModel() override { throw std::runtime_error("no answer"); }
        std::string id, advertiserId;
    };
    static Odd odd;
    DeviceInfoManager::Initialize(odd);
    // An exception from the provider must not reach the caller; an empty text takes its place.
    EXPECT_EQ(DeviceInfoManager::GetDeviceModel(), "");
    // An id of up to 60 characters is kept, but a longer one is cut to 59, not 60: 61 and 100 both
    // give 59.
    for (auto [given, told] : {std::pair{0, 0}, {60, 60}, {61, 59}, {100, 59}}) {
        odd.id = std::string(static_cast<size_t>(given), 'x');
        EXPECT_EQ(DeviceInfoManager::GetDeviceUniqueIdentifier().size(), static_cast<size_t>(told));
    }
    // Blank texts, "NULL" and ids made up only of zeros and hyphens count as no id. A single other
    // digit, as in "0000-0001" below, makes it a real one.
    for (const char* none : {"", "  ", "NULL", "00000000-0000-0000"}) {
        odd.advertiserId = none;
        EXPECT_EQ(DeviceInfoManager::GetAdvertiserId(), "") << none;
    }
    odd.advertiserId = "0000-0001";
    EXPECT_EQ(DeviceInfoManager::GetAdvertiserId(), "0000-0001");
}

TEST(DeviceInfoAndroid, KnowsTheDeviceByItsVendorIdWhereThereIsOne)
{
    QVAndroidNativeManager::Initilize();
    std::string vendorId;
    // The lambda reads the variable at each call, so the test can change the vendor id after the
    // provider is installed.
    AndroidNativeManager::Add(AndroidNativeManager::CLASS_DEVICE_UTILITIES,
                              {{"getVendorId", [&] { return vendorId; }}});
    DeviceInfoAndroid::Initialize();
    // The vendor id is still empty, so the device's own id steps in.
    EXPECT_EQ(DeviceInfoManager::GetDeviceUniqueIdentifier(), Device::UniqueId());
    vendorId = "vendor's";
    EXPECT_EQ(DeviceInfoManager::GetDeviceUniqueIdentifier(), "vendor's");
    EXPECT_EQ(DeviceInfoManager::GetBuildVersion(), Device::BuildVersion());
    EXPECT_EQ(DeviceInfoManager::GetPlatform(), Plateform::Android);
    EXPECT_GT(DeviceInfoManager::GetMillsecondsSinceBoot(), 0);
}

TEST(Device, HasAnIdOfItsOwnThatNoLogNames)
{
    EXPECT_NE(Device::NewId(), Device::NewId());
    std::string id = Device::UniqueId();
    EXPECT_EQ(Storage::Read("device-id").ValueOr(""), id) << "the next run finds it again";
    // The secret must differ from the id, since the id is handed out and the secret is not meant
    // to follow from it.
    EXPECT_NE(Device::Secret(), id);
    const auto others = std::filesystem::perms::group_all | std::filesystem::perms::others_all;
    // The mask keeps just the bits for the group and for others, and none of them may be set: only
    // the owner can use the file.
    EXPECT_EQ(std::filesystem::status(Storage::PathOf("device-secret")).permissions() & others,
              std::filesystem::perms::none);
    // The id for logs must not simply be a piece of the real one, or a log would give part of it
    // away.
    EXPECT_THAT(id, testing::Not(HasSubstr(Device::IdForLogs().substr(0, 8))));
    DeviceEnricher().Register();
    EXPECT_EQ(LogEnrichmentState::DeviceId, Device::IdForLogs());
}

TEST(Device, KnowsItsCountryByTheLanguageSettings)
{
    // A locale has the form language_COUNTRY.charset@modifier. The number 419 names a region, not
    // a country, so code and name stay empty while the language is still known. "fil" and "C" fall
    // back to English.
    for (auto [locale, code, country, language] : {std::tuple{"de_AT.UTF-8", "AT", "Austria", "German"},
                                                   {"es_ES@euro", "ES", "Spain", "Spanish"},
                                                   {"fil_PH", "PH", "Philippines", "English"},
                                                   {"es_419.UTF-8", "", "", "Spanish"},
                                                   {"fr", "", "", "French"},
                                                   {"C.UTF-8", "", "", "English"}}) {
        // LC_ALL outranks the other locale variables, so the result doesn't depend on the settings
        // of the machine. It is read anew for each row.
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(Device::CountryCode(), code) << locale;
        EXPECT_EQ(Device::CountryName(), country) << locale;
        EXPECT_EQ(Texts::DeviceLanguage(), language) << locale;
    }
}

TEST(AndroidNativeManager, CallsByNameAndAnswersWhateverIsWrong)
{
    std::vector<std::string> told;
    // The types of the lambda's parameters decide how the arguments of a call are read.
    AndroidNativeManager::Add(
        "Ring", {{"join", [](const std::vector<std::string>& names,
                             int times) { return Text::Join(names, "+") + std::to_string(times); }},
                 {"tell", [&](const std::string& text, bool isLoud) { told.push_back(text + (isLoud ? "!" : "")); }},
                 {"fail", []() -> int { throw std::runtime_error("broken"); }}});
    using AndroidNativeManager::CallStatic;
    EXPECT_EQ(CallStatic<std::string>("Ring", "join", std::vector<std::string>{"a", "b"}, 3), "a+b3");
    CallStatic("Ring", "tell", "bell", true);
    // The missing second argument is taken as false, so there is no exclamation mark.
    CallStatic("Ring", "tell", "gong");
    EXPECT_THAT(told, ElementsAre("bell!", "gong"));

    std::vector<std::string> lines;
    int listener =
        Log::AddListener([&](LogKind, std::string_view line, std::string_view) { lines.emplace_back(line); });
    // Whatever goes wrong, the caller gets the default value of the type it asked for, and the
    // cause goes to the log. In the next call the method does run, but its answer "a1" can't
    // become an int.
    EXPECT_EQ(CallStatic<int>("Ring", "fail"), 0);
    EXPECT_EQ(CallStatic<int>("Ring", "join", std::vector<std::string>{"a"}, 1), 0) << "a text is no number";
    EXPECT_FALSE(CallStatic<bool>("Ring", "unknown"));
    // A list is no text, so the method isn't run at all and "told" keeps its two entries.
    CallStatic("Ring", "tell", std::vector<int>{1});
    Log::RemoveListener(listener);
    EXPECT_THAT(told, testing::SizeIs(2));
    EXPECT_THAT(lines, ElementsAre("Ring.fail: broken", HasSubstr("Ring.join: the answer: "),
                                   "Ring.unknown: the device has no such method", HasSubstr("Ring.tell: ")));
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
    // Without an instance the action is dropped with a log line, not kept for later: "too early"
    // is missing from all the steps below.
    QVEngineMainThreadHelper::ExecuteActionOnMainThread([&] { steps.push_back("too early"); });
    EXPECT_THAT(lines, Contains("QVEngineMainThreadHelper->>ExecuteActionOnMainThread->>Not Initialized"));
    Log::RemoveListener(listener);

    Ref<QVEngineMainThreadHelper> helper = QVEngineMainThreadHelper::Instance();
    EXPECT_EQ(helper, QVEngineMainThreadHelper::CreateInstance());
    // The thread is joined before the frame runs, so both actions are already waiting, in a fixed
    // order.
    std::thread([&] {
        QVEngineMainThreadHelper::ExecuteActionOnMainThread([&] {
            steps.push_back("first");
            // This is queued while the frame works through its actions, and so waits for the next
            // frame. Actions that queue others therefore can't keep one frame busy without end.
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
    // Actions that are still waiting go with the helper when it is destroyed; asking for the
    // instance afterwards makes a new one.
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
    // The start and end signals enclose the pause itself and carry the name of the class that
    // handles it, so a listener can tell who is at work.
    EXPECT_THAT(steps, ElementsAre("> " + name, "paused", "< " + name));
    Loop::SetPaused(false);
    EXPECT_THAT(steps, Contains("resumed"));
}
