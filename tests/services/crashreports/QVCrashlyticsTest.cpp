/*
 * Drives crash reporting from a recorded error to its delivery. The fixture starts the service
 * with a handler that gathers reports in memory, so its tests see what the filters and the
 * scrubbing hook let through. The native tests let child processes crash and then look at what was
 * left on disk, and the HTTP tests follow the stored queue of reports to a local server. The
 * service, the preferences and the queue file are static or stored state, so what a test sets
 * before Initialize is part of its scenario.
 */
#include "services/crashreports/QVCrashlytics.h"
#include "engine/base/program/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Loop.h"
#include "services/analytics/pipeline/QVACrashlyticsDiagnosticsListener.h"
#include "services/crashreports/CrashContext.h"
#include "services/crashreports/HttpCrashlyticsHandler.h"
#include "services/crashreports/ICrashlyticsHandler.h"
#include "services/crashreports/NativeCrashCapture.h"
#include "services/crashreports/ReportFilters.h"
#include "services/platform/Device.h"
#include "support/Frames.h"
#include "support/Mishaps.h"
#include "support/servers/StandInServer.h"

#include <csignal>
#include <gmock/gmock.h>
#include <mutex>
#include <thread>

using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::Pair;

namespace {

// Keeps the reports it is handed. The lock lets OnReport run on another thread than the test that
// reads them.
class Desk : public ICrashlyticsHandler
{
public:
    std::string Name() const override { return "Desk"; }
    void OnReport(const CrashReport& report) override
    {
        std::lock_guard guard(m_lock);
        m_reports.push_back(report);
    }
    /// Waits until the server has received this number of reports.
    std::vector<CrashReport> Wait(size_t count)
    {
        // Returns a copy made under the lock, so the checks can read it while further reports
        // arrive.
        auto reports = [&] {
            std::lock_guard guard(m_lock);
            return m_reports;
        };
        EXPECT_TRUE(RunFramesUntil([&] { return reports().size() >= count; }));
        // This condition can't come true, so frames run for the whole time. A surplus report gets
        // the chance to arrive and to break the exact count below.
        RunFramesUntil([] { return false; }, 0.02);
        EXPECT_EQ(reports().size(), count);
        return reports();
    }

private:
    std::mutex m_lock;
    std::vector<CrashReport> m_reports;
};

struct Crashlytics : testing::Test
{
    // Shared with the config's handler list, so the test can still read the reports after the
    // config was moved into the service.
    std::shared_ptr<Desk> desk = std::make_shared<Desk>();
    // Called by the tests themselves instead of a SetUp, because some must act before the service
    // is initialized.
    void Start(int captureMode = CaptureMode::None)
    {
        QVCrashlyticsConfig config;
        config.captureMode = captureMode;
        config.beforeSend = ScrubSensitiveReports;
        config.handlers = {desk};
        QVCrashlytics::Initialize(std::move(config));
    }
};

}

// Five calls may give three reports. The texts of the errors differ in their number (1000000,
// 1001000 and 1180000), so repeats have to be recognized without comparing the exact text. The
// time is passed in as milliseconds, so minutes go by without waiting.
TEST_F(Crashlytics, TheSameTroubleWithAnalyticsIsToldOnceInAWhile)
{
    Start();
    QVACrashlyticsDiagnosticsListener listener;
    constexpr int64_t minute = 60'000;
    for (int64_t now : {int64_t{0}, int64_t{1000}, 3 * minute})
        listener.OnError("HttpTransport", "no answer to " + std::to_string(1'000'000 + now), ErrorSeverity::Error, now);
    for (int64_t now : {int64_t{0}, minute})
        listener.OnQuarantine({.HttpStatus = 400, .ReasonTruncated = "deviceId=1234 is unknown"}, now);
    std::vector<std::string> messages;
    for (const CrashReport& report : desk->Wait(3)) messages.push_back(report.message);
    EXPECT_THAT(messages, Contains(HasSubstr("deviceId=[REDACTED] is unknown")));
}

TEST_F(Crashlytics, AReportTellsHowTheGameCameToIt)
{
    // Recorded before the service starts, this error is not among the two reports awaited below,
    // whereas the user id and the marks set before the start do show up in them.
    QVCrashlytics::RecordError("too early");
    QVCrashlytics::SetUserId(Device::UniqueId());
    QVCrashlytics::SetCustomKey("gone", "1");
    QVCrashlytics::SetCustomKey("gone", std::nullopt);
    // More marks than there is room for, so the early ones are pushed out and "early 199" is still
    // there at the end.
    for (int i = 0; i < 200; ++i) QVCrashlytics::Mark("early " + std::to_string(i));
    Start();
    for (const char* state : {"MENU", "MENU", "GAME"}) QVCrashlytics::SetGameState(state);
    // Added last, yet the last breadcrumb of the report is the change to GAME: a breadcrumb with a
    // token is taken out whole, not blanked out.
    QVCrashlytics::AddBreadcrumb("Authorization: Bearer abc", "web");
    QVCrashlytics::RecordMissingFieldError("cards", "tier");
    QVCrashlytics::RecordException(std::out_of_range("beyond " + Device::UniqueId()), true);

    std::vector<CrashReport> reports = desk->Wait(2);
    // Sorted by severity so that the test doesn't depend on the order of arrival. The fatal
    // exception ends up second.
    std::sort(reports.begin(), reports.end(), [](auto& a, auto& b) { return a.severity < b.severity; });
    EXPECT_EQ(reports[0].message, "Required field 'tier' missing in 'cards'");
    EXPECT_EQ(reports[0].category, ErrorCategory::JsonMissingField);
    EXPECT_EQ(reports[0].userId, Device::IdForLogs());
    // The list is exact, so it also proves that setting "gone" to nullopt removed the key.
    EXPECT_THAT(reports[0].customKeys, ElementsAre(Pair("qv_game_state", "GAME"), Pair("qv_scene", testing::_)));
    ASSERT_EQ(reports[0].breadcrumbs.size(), 127u) << "the capacity, without the one that held a token";
    EXPECT_THAT(reports[0].breadcrumbs.back(), EndsWith("][state] state: MENU -> GAME"));
    EXPECT_THAT(reports[0].breadcrumbs, Contains(EndsWith("][mark] early 199")));

    EXPECT_EQ(reports[1].category, "std::out_of_range");
    EXPECT_EQ(reports[1].message, "beyond " + Device::IdForLogs());
    EXPECT_TRUE(reports[1].isFatal);
    EXPECT_THAT(reports[1].stackTrace, Not(IsEmpty()));
}

// Of seven calls, one report gets through: the first "again". Its repeats, the test report, the
// text with a password and the one recorded while collection was off must all be missing, or the
// count of one fails.
TEST_F(Crashlytics, RepeatedHarmlessAndSecretReportsStayHere)
{
    Start();
    for (const std::string& message : std::vector<std::string>(3, "again")) QVCrashlytics::RecordError(message);
    QVCrashlytics::SendTestReport();
    QVCrashlytics::RecordError("wrong PassWord for Kim");
    QVCrashlytics::SetCollectionEnabled(false);
    QVCrashlytics::RecordError("unheard");
    // Switched on again before the wait, so that a report which was merely held back would arrive
    // as a second one.
    QVCrashlytics::SetCollectionEnabled(true);
    EXPECT_EQ(desk->Wait(1)[0].message, "again");

    RateLimitFilter limit(2);
    // With a window of zero this filter lets equal reports through, so the refusal of the third
    // comes from the limit of two.
    DeduplicationFilter brief(std::chrono::milliseconds(0));
    std::vector<bool> allowed;
    for (int i = 0; i < 3; ++i) allowed.push_back(brief.ShouldAllow({}) && limit.ShouldAllow({}));
    EXPECT_THAT(allowed, ElementsAre(true, true, false));

    using enum ReportCategoryFilter::Mode;
    for (const ReportCategoryFilter::Mode mode : {AllowList, DenyList}) {
        ReportCategoryFilter filter(mode, {"Network"});
        // The category is written in lower case here but not in the filter's list, so this also
        // checks that case is ignored.
        EXPECT_EQ(filter.ShouldAllow({.category = "network"}), mode == AllowList);
        EXPECT_EQ(filter.ShouldAllow({.category = "Disk"}), mode == DenyList);
    }
}

TEST_F(Crashlytics, TheEnginesLogMakesReportsOfWhatWasAskedFor)
{
    Mishaps::Expect();
    Start(CaptureMode::UnhandledExceptions);
    // Gives no report in this capture mode. The exception after it does, with its stack trace
    // passed on unchanged.
    Log::Error("only an error");
    Log::Exception("lost its target", "in a moment of Titan");
    std::vector<CrashReport> reports = desk->Wait(1);
    EXPECT_EQ(reports[0].message, "lost its target");
    EXPECT_EQ(reports[0].stackTrace, "in a moment of Titan");
    EXPECT_EQ(reports[0].severity, ErrorSeverity::Fatal);
}

TEST_F(Crashlytics, ARunThatWasCutOffIsReportedByTheNext)
{
    // A value of 1 at the start means that the run before did not end cleanly. Initialize reports
    // that and sets 1 again for its own run, and pausing sets 0, so a game that is ended while
    // paused leaves no such trace.
    Preferences::SetInt("qv_crashlytics_session_active", 1);
    Start();
    EXPECT_EQ(desk->Wait(1)[0].message, "Previous session ended without clean exit");
    EXPECT_EQ(Preferences::GetInt("qv_crashlytics_session_active"), 1);
    Loop::SetPaused(true);
    EXPECT_EQ(Preferences::GetInt("qv_crashlytics_session_active"), 0);
    Loop::SetPaused(false);
}

// Both the session flag and a captured crash are there at the start, yet the three requests are
// attempts at one report: two are answered with 500, the third with 200. The crash thus takes the
// place of the report about a session that was cut off.
TEST(NativeCrash, ReachesTheServiceOnceThoughItRefusesAtFirst)
{
    Preferences::SetInt("qv_crashlytics_session_active", 1); // the game leaves this value behind when it crashes
    // The statement runs in a child process. The exception leaves its thread uncaught, which ends
    // the child by abort, and the parent then finds the record on disk.
    EXPECT_DEATH(
        {
            NativeCrashCapture::Install(true);
            std::thread([] { throw std::runtime_error("no ring for " + Device::UniqueId()); }).join();
        },
        "");
    ASSERT_EQ(NativeCrashCapture::Find().size(), 1u);
    // The device's id is already replaced in the stored text, before any report is made of it.
    EXPECT_THAT(NativeCrashCapture::Find()[0].text, HasSubstr("nobody caught: no ring for " + Device::IdForLogs()));
    StandInServer server;
    std::atomic<int> asked = 0;
    server.On("/crashes", [&](const StandInRequest&) { return StandInReply{.status = ++asked < 3 ? 500 : 200}; });
    QVCrashlyticsConfig config;
    config.beforeSend = ScrubSensitiveReports;
    config.handlers = {std::make_shared<HttpCrashlyticsHandler>(server.Url("/crashes"), 0.01f)};
    QVCrashlytics::Initialize(std::move(config));

    // An empty array in the queue file means that nothing waits for delivery any more. The frames
    // after it would reveal a fourth request.
    EXPECT_TRUE(RunFramesUntil([&] { return Storage::Read("qv_crashlytics_queue.json").ValueOr("") == "[]"; }));
    RunFramesUntil([] { return false; }, 0.1);
    std::vector<StandInRequest> requests = server.Requests("/crashes");
    ASSERT_EQ(requests.size(), 3u);
    Json report = *Json::Parse(requests[2].body);
    EXPECT_EQ(requests[0].headers.Get("X-QV-Report-Id"), report["id"].Text()) << "so that the service knows it again";
    EXPECT_EQ(report["kind"].Text(), "NativeCrash");
    EXPECT_EQ(report["isFatal"].Text(), "true");
    EXPECT_THAT(report["stackTrace"].Text(), testing::StartsWith("version " + Device::BuildVersion() + "\n"));
    EXPECT_THAT(report["stackTrace"].Text(), HasSubstr("\naborted\n"));
    // The record is gone after delivery, so that the next run doesn't report the same crash again.
    EXPECT_THAT(NativeCrashCapture::Find(), IsEmpty());
}

// After writing its record the capture must let the signal take its usual effect, so that whoever
// watches the process still sees SIGILL as the cause.
TEST(NativeCrash, EndsTheProgramAsItWouldHave)
{
    EXPECT_EXIT(
        {
            NativeCrashCapture::Install(false);
            raise(SIGILL);
        },
        testing::KilledBySignal(SIGILL), "");
    ASSERT_EQ(NativeCrashCapture::Find().size(), 1u);
    EXPECT_THAT(NativeCrashCapture::Find()[0].text, HasSubstr("an illegal access or instruction"));
}

#if !__has_feature(address_sanitizer) // not tested with the sanitizer, which ends the program by itself
// Calls itself with 1, 2, 3 and so on, and uses up the stack long before depth could become
// negative. The addition after the call keeps it from being a plain tail call.
static int64_t Sink(int64_t depth) { return depth < 0 ? 0 : Sink(depth + 1) + depth; }

// A signal handler can't run on a stack that is used up, so it needs one of its own, and that on a
// pool thread as well as on the main one. WaitUntilIdle keeps the child alive until the overflow
// happens.
TEST(NativeCrash, IsReportedOfAThreadWithoutAnyStackLeft)
{
    EXPECT_EXIT(
        {
            NativeCrashCapture::Install(false);
            ThreadPool::Run([] { Sink(0); });
            ThreadPool::WaitUntilIdle();
        },
        testing::KilledBySignal(SIGSEGV), "");
    ASSERT_EQ(NativeCrashCapture::Find().size(), 1u);
    EXPECT_THAT(NativeCrashCapture::Find()[0].text, HasSubstr("an illegal access or instruction"));
}
#endif

TEST(HttpCrashlyticsHandler, KeepsReportsForTheNextRun)
{
    SceneObject& object = SceneObject::Create("Host");
    Component& host = object.Add<Component>();
    // A queue that can't be parsed must not keep new reports from being stored.
    ASSERT_TRUE(Storage::Write("qv_crashlytics_queue.json", "damaged"));
    HttpCrashlyticsHandler offline("");
    offline.Initialize(host);
    // Of the ids 0 to 101 the queue keeps the last 100, so the first one sent later is "2". The
    // quotes and the tab have to survive being written as JSON and read back.
    for (int i = 0; i < 102; ++i) offline.OnReport({.id = std::to_string(i), .message = "a \"quoted\"\tline"});

    StandInServer server;
    // A 400 is final: the report leaves the queue after one attempt, unlike one answered with 500.
    // A hundred reports therefore make exactly a hundred requests.
    server.On("/crashes", {.status = 400});
    HttpCrashlyticsHandler online(server.Url("/crashes"));
    online.Initialize(host);
    EXPECT_TRUE(RunFramesUntil([&] { return Storage::Read("qv_crashlytics_queue.json").ValueOr("") == "[]"; }));
    std::vector<StandInRequest> requests = server.Requests("/crashes");
    ASSERT_EQ(requests.size(), 100u) << "the oldest have gone, and what is refused isn't sent again";
    EXPECT_EQ(requests[0].headers.Get("X-QV-Report-Id"), "2");
    EXPECT_EQ((*Json::Parse(requests[0].body))["message"].Text(), "a \"quoted\"\tline");
    object.DestroyNow();
}

TEST(HttpCrashlyticsHandler, SendsNothingWhileCollectionIsOff)
{
    // Without a URL the report can't be sent and stays in storage, where the handler below finds
    // it.
    HttpCrashlyticsHandler("").OnReport({.id = "of an earlier run"});
    StandInServer server;
    QVCrashlyticsConfig config;
    config.collectionEnabled = false;
    config.handlers = {std::make_shared<HttpCrashlyticsHandler>(server.Url("/crashes"))};
    QVCrashlytics::Initialize(std::move(config));
    RunFramesUntil([] { return false; }, 0.1);
    EXPECT_THAT(server.Requests(), IsEmpty());
    // Sends the waiting report without another Initialize.
    QVCrashlytics::SetCollectionEnabled(true);
    EXPECT_TRUE(RunFramesUntil([&] { return !server.Requests().empty(); }));
}

TEST(CrashContext, DropsNoKeyAndKeepsFiftyBreadcrumbsWhereNoneAreAskedFor)
{
    CrashContext context;
    // Zero doesn't mean none here: of the 100 breadcrumbs 50 remain, while the keys have no such
    // limit at this count.
    context.SetBreadcrumbCapacity(0);
    for (int i = 0; i < 100; ++i) {
        context.SetKey(std::to_string(i), "x");
        context.AddBreadcrumb("x", "");
    }
    CrashReport report;
    context.FillIn(report);
    EXPECT_EQ(report.customKeys.size(), 100u);
    EXPECT_EQ(report.breadcrumbs.size(), 50u);
}
