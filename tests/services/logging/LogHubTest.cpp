/*
 * Follows records through the whole logging system, from the game's calls, through levels, scopes
 * and categories, to the sinks. Most tests start QVLogs with a sink that remembers its records and
 * flush before they read it, because records are written on another thread. The hub is global and
 * its first configuration stays until Shutdown, so the fixture shuts it down after each test. The
 * last tests look at a child process: what is logged at its very end, and how it dies when logging
 * wasn't started.
 */
#include "services/logging/LogHub.h"
#include "engine/Engine.h"
#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "services/logging/EngineLogCapture.h"
#include "services/logging/GameLog.h"
#include "services/logging/QVLogs.h"
#include "services/logging/QVPluginLoggingBootstrap.h"
#include "services/logging/RecordingSink.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "support/Mishaps.h"

#include <gmock/gmock.h>
#include <thread>

using testing::AllOf;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;

struct Logging : testing::Test
{
    std::shared_ptr<RecordingSink> sink = std::make_shared<RecordingSink>();

    void Start(LogLevel minLevel = LogLevel::Trace)
    {
        QVLogsConfig config;
        config.minLevel = minLevel;
        // Keeps the engine's own lines out, which would otherwise mix with the records a test
        // expects.
        config.captureEngineLogs = false;
        config.sinks = {sink};
        QVLogs::Initialize(config);
    }
    std::vector<std::string> Logged()
    {
        QVLogs::FlushAsync().wait();
        return sink->Messages();
    }
    // Without this the next Start would be ignored, and its sink would stay empty.
    void TearDown() override { QVLogs::Shutdown(); }
};

TEST_F(Logging, ARecordTellsWhoLoggedWhatAndWhy)
{
    Start();
    {
        LogScope outer = GameLog::BeginScope("login");
        LogScope inner = GameLog::BeginScope("profile");
        GameLog::Error("no answer", std::runtime_error("time is up"));
        inner.Dispose();
        // Ending a scope twice must not end the outer one as well: the next record still has the
        // scope "login".
        inner.Dispose();
        GameLog::Info(42);
    }
    // The suffix is trimmed and joined with a dot, giving "Shop.prices".
    QVLogs::CreateLogger("Shop").WithSuffix(" prices ").Warn("old");
    // No exception to describe still makes a record, with an empty message.
    GameLog::Exception(nullptr);
    Logged();
    std::vector<LogRecord> records = sink->Records();
    ASSERT_EQ(records.size(), 4u);
    EXPECT_EQ(records[0].category, "Game");
    EXPECT_EQ(records[0].level, LogLevel::Error);
    EXPECT_EQ(records[0].scope, "login:profile");
    // Calls through GameLog name GameLog's own method and file. The logger used directly names its
    // caller, as the third record shows.
    EXPECT_EQ(records[0].memberName, "Error");
    EXPECT_EQ(records[0].filePath, "GameLog.h");
    EXPECT_EQ(records[0].exceptionMessage, "time is up");
    EXPECT_EQ(records[0].exceptionStackTrace, "std::runtime_error: time is up");
    EXPECT_EQ(records[1].message, "42");
    EXPECT_EQ(records[1].scope, "login");
    EXPECT_FALSE(records[1].HasException());
    EXPECT_EQ(records[2].category, "Shop.prices");
    EXPECT_EQ(records[2].scope, "");
    EXPECT_EQ(records[2].memberName, "TestBody");
    EXPECT_EQ(records[2].filePath, "LogHubTest.cpp");
    EXPECT_EQ(records[3].message, "");
}

TEST_F(Logging, AScopeEndsWithItsRoutineAndLeavesThatOfOthersAlone)
{
    struct Player : Component
    {
        Routine Login()
        {
            LogScope scope = LogScope::Begin("login");
            co_await NextFrame();
            GameLog::Info("in the routine");
            co_await NextFrame();
        }
    };
    Start();
    Player& player = SceneObject::Create("Player").Add<Player>();
    RoutineHandle login = player.StartRoutine(player.Login());
    // Opened while the routine waits inside its own scope. The routine's line must still say
    // "login" and the test's line "shop", so scopes can't simply be one stack for the thread.
    LogScope scope = LogScope::Begin("shop");
    Loop::Frame(0.01f);
    // The routine still waits at its second NextFrame, so its scope ends because the routine is
    // destroyed, not because it ran to its end.
    login.Stop();
    GameLog::Info("outside");
    Logged();
    EXPECT_EQ(sink->Records().at(0).scope, "login");
    EXPECT_EQ(sink->Records().at(1).scope, "shop");
}

TEST_F(Logging, OverridesLowerTheMinimumForACategoryAndThoseBelow)
{
    Start(LogLevel::Error);
    QVLogs::AllowCategoryLevel("Game", LogLevel::Info);
    // Doesn't take back the lower level set before: Info is still logged for "Game".
    QVLogs::AllowCategoryLevel("Game", LogLevel::Error);
    struct Case
    {
        const char* category;
        LogLevel level;
        bool isLogged;
    };
    std::vector<std::string> expected;
    // "Game.ui.shop" lies below "Game" and shares its level. "Games" merely begins with the same
    // letters and "game" differs in case, so both keep the minimum of Error.
    for (const Case& it : {Case{"Game", LogLevel::Info, true}, Case{"Game", LogLevel::Debug, false},
                           Case{"Game.ui.shop", LogLevel::Info, true}, Case{"Games", LogLevel::Info, false},
                           Case{"game", LogLevel::Warn, false}, Case{"Other", LogLevel::Error, true}}) {
        std::string message = std::string(it.category) + " " + EnumText(it.level);
        QVLogs::CreateLogger(it.category).Write(it.level, message);
        if (it.isLogged) expected.push_back(message);
    }
    EXPECT_EQ(Logged(), expected);
}

TEST_F(Logging, TheFirstConfigurationStaysUntilShutdown)
{
    Start(LogLevel::Error);
    // Has no effect, or the Info below would be logged.
    Start(LogLevel::Trace);
    GameLog::Info("too low");
    EXPECT_THAT(Logged(), IsEmpty());
    GameLog::Error("written before the end");
    // Writes what still waits before it disposes of the sinks.
    QVLogs::Shutdown();
    EXPECT_THAT(sink->Messages(), ElementsAre("written before the end"));
    EXPECT_TRUE(sink->isDisposed);
    EXPECT_FALSE(QVLogs::IsInitialized());
    GameLog::Error("starts a new one");
    EXPECT_TRUE(QVLogs::IsInitialized());
}

TEST_F(Logging, TakesInTheEnginesOwnLinesButNotThoseOfItsOwnSinks)
{
    Mishaps::Expect();
    // The default settings include the console sink, which itself writes lines to the engine's log.
    QVLogsConfig config = QVLogsConfig::CreateDefault();
    config.captureEngineLogs = true;
    config.sinks.push_back(sink);
    QVLogs::Initialize(config);
    Log::Warning("from the engine");
    Log::Exception("broken", "in a wheel");
    GameLog::Error("from the game");
    std::jthread other;
    {
        // Holds for this thread alone, so the line of the other thread is still taken in.
        EngineLogCapture::Suppression quiet;
        Log::Warning("unheard");
        other = std::jthread([] { Log::Info("from another thread"); });
        // Joined inside the block, so that the other line is certain to be written while the
        // suppression lasts.
        other.join();
    }
    // The list is exact. If a line of the console sink were taken in again, it would show up here
    // as a further record.
    EXPECT_THAT(Logged(), ElementsAre("from the engine", "broken", "from the game", "from another thread"));
    std::vector<LogRecord> records = sink->Records();
    EXPECT_EQ(records[0].category, "Engine");
    EXPECT_EQ(records[0].level, LogLevel::Warn);
    EXPECT_EQ(records[1].level, LogLevel::Error);
    EXPECT_EQ(records[1].exceptionStackTrace, "in a wheel");
}

TEST_F(Logging, PausingFlushesWithoutWaitingForIt)
{
    struct SlowSink : RecordingSink
    {
        void Flush(LogDeadline until) override
        {
            // Long enough that a pause which waited for the flush would find the count at 1 in the
            // next check.
            std::this_thread::sleep_for(std::chrono::milliseconds(200));
            ++flushes;
        }
    };
    auto slow = std::make_shared<SlowSink>();
    Start();
    QVLogs::AddSink(slow);
    Loop::SetPaused(true);
    EXPECT_EQ(slow->flushes, 0);
    EXPECT_TRUE(RunFramesUntil([&] { return slow->flushes == 1; }));
    Loop::SetPaused(false);
}

TEST_F(Logging, StartsWithTheSettingsThatShipWithTheGame)
{
    TemporaryFolder package;
    ASSERT_TRUE(Files::Write(package / "QVLogsConfig.json", R"({"minLevel":3,"applicationPrefix":"KX"})"));
    // Has to come before Init, which looks for the settings among the resources.
    Resources::AddRoot(package.Path());
    std::vector<std::string> lines;
    int listener =
        Log::AddListener([&](LogKind, std::string_view line, std::string_view) { lines.emplace_back(line); });
    QVPluginLoggingBootstrap::Init();
    GameLog::Info("too low");
    GameLog::Warn("heard");
    // The lines reach the listener from another thread, so they are waited for before it is
    // removed.
    Logged();
    Log::RemoveListener(listener);
    EXPECT_THAT(lines.back(), HasSubstr(" [KX] [Game]  heard"));
    EXPECT_THAT(lines, Not(Contains(HasSubstr("too low"))));
}

// Disabled in a normal run. The test below starts it by name in a process of its own, since the
// program has to end for the line to be logged.
TEST(LogAtTheEnd, DISABLED_BeginsWithTheLastThingThatIsDone)
{
    Engine::AtEnd([] { GameLog::Info("the last thing"); });
}

TEST(LogAtTheEnd, IsKeptThoughNothingWasLoggedBefore)
{
    for (int run = 0; run < 5; ++run) {
        // A fresh folder for each run, so the log that is found can't be from the run before.
        const TemporaryFolder data;
        EXPECT_EQ(GameProcess("LogAtTheEnd.DISABLED_BeginsWithTheLastThingThatIsDone", data.Path()).Wait(), 0);
        EXPECT_THAT(Files::Read(data / "QVLogs/session_0.log").ValueOr(""), HasSubstr("the last thing"));
    }
}

using LoggingDeathTest = Logging;
TEST_F(LoggingDeathTest, RefusesToLogWhenNobodyStartedIt)
{
    // Starts the child as a new run of the test program instead of a bare fork, which is
    // unreliable once other threads exist.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    QVLogs::SetAutoInitializeOnFirstLog(false);
    EXPECT_DEATH(GameLog::Error("lost"), "QV Logs is not initialized");
    // This setting is global too, and other tests rely on logging that starts by itself.
    QVLogs::SetAutoInitializeOnFirstLog(true);
}
