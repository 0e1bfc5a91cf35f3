/*
 * An EventPipeline runs here from a report to the request that a test server receives, with a file
 * of events in between. Report() sends an event, which the pipeline stores, and batches leave only
 * while the consent is Yes. Storing and sending go on while frames run, so the tests wait with
 * RunFramesUntil() before they look. Restarts are played within the process, but the test of a
 * kill starts real ones.
 */
#include "engine/base/EnumTable.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/SceneObject.h"
#include "services/Services.h"
#include "services/analytics/Consent.h"
#include "services/analytics/QVAEvent.h"
#include "services/analytics/pipeline/EventPipeline.h"
#include "services/remotedata/QVPluginsManager.h"
#include "services/utilities/ProjectManager.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "support/servers/StandInServer.h"

#include <algorithm>
#include <csignal>
#include <ctime>
#include <gmock/gmock.h>
#include <sys/resource.h>

using testing::ElementsAre;
using testing::IsEmpty;

/// Returns all events of a batch.
static std::vector<Json> EventsIn(const StandInRequest& request)
{
    // The events are wrapped twice: "qva" holds a text that is JSON itself, so it is parsed
    // separately. A body that can't be parsed yields no events.
    const Json envelope = Json::Parse(request.body).ValueOr({});
    const Json data = Json::Parse(envelope["__logs__"][0]["qva"].Text()).ValueOr({});
    std::vector<Json> events;
    for (const Json& session : data["Sessions"].AllItems()) events.push_back(session["Events"][0]);
    return events;
}

static void Report(const std::string& name) { QVAEvent{.name = name, .fields = {"a", "b"}}.Send(); }

/// A game that sends its reports to a test server after a short time.
class PipelineTest : public testing::Test
{
protected:
    PipelineTest()
    {
        Services::Start();
        // Consent outlasts a test, so each begins as a player who hasn't been asked.
        Consent::Set(Consent::Answer::None);
        // A process started by GameProcess keeps its files, since it must find what the killed one
        // before it left.
        if (GameProcess::DataFolder().empty())
            for (const std::string& file : Storage::List("QVAnalytics")) Storage::Delete("QVAnalytics/" + file);
        // The usual answer of the service. A test that needs another one calls On() again for the
        // same path.
        server.On("/events", StandInReply());
    }
    ~PipelineTest() override
    {
        // The pipeline goes first, while the server that it sends to still exists: members are
        // destroyed after this body.
        if (pipeline) pipeline->Object().DestroyNow();
    }

    /// Ends the pipeline, and waits until nothing uses the file any more.
    bool End()
    {
        pipeline->Object().DestroyNow();
        // SQLite removes the "-wal" file when the last connection closes, so its absence shows
        // that a test may now change the database.
        return RunFramesUntil([] { return !Files::Exists(EventPipeline::Path() + "-wal"); });
    }

    void Begin() { pipeline = &EventPipeline::Start({.Endpoint = server.Url("/events"), .MaxFlushSeconds = 0.05}); }
    /// Restarts the pipeline, as at the next start of the game.
    void BeginAgain()
    {
        // Unlike End(), this tells the pipeline that the game quits before it is destroyed.
        pipeline->OnQuit();
        pipeline->Object().DestroyNow();
        Begin();
    }
    // Lists what the server received, whatever it replied. A batch that was refused and sent again
    // is therefore listed twice.
    std::vector<std::string> Arrived() const
    {
        std::vector<std::string> names;
        for (const StandInRequest& request : server.Requests("/events"))
            for (const Json& event : EventsIn(request)) names.push_back(event["Name"].Text());
        return names;
    }
    // Waits for at least this many, so the tests compare the names afterwards to notice events
    // that are too many.
    bool Arrive(size_t count)
    {
        return RunFramesUntil([&] { return Arrived().size() >= count; });
    }
    /// The number of stored events. Opens the file only for reading, since two processes that created it at the same
    /// time would disturb each other.
    int Stored() const
    {
        if (!Files::Exists(EventPipeline::Path())) return 0;
        const auto rows = Sqlite::Open(EventPipeline::Path())->Run("select count(*) from EventRecord where State = 0");
        // A failed query gives -1, which no test waits for, so the wait simply goes on.
        return rows ? static_cast<int>((*rows)[0][0].Int64()) : -1;
    }

    StandInServer server;
    Ref<EventPipeline> pipeline;
};

TEST_F(PipelineTest, EventsWaitForAYes)
{
    Begin();
    Report("Before");
    ASSERT_TRUE(RunFramesUntil([&] { return Stored() == 1; }));
    BeginAgain();
    Report("Later");
    ASSERT_TRUE(RunFramesUntil([&] { return Stored() == 2; }));
    // Two starts and two reports have passed without a request, since nobody has said yes.
    EXPECT_THAT(server.Requests(), IsEmpty());
    Consent::Set(Consent::Answer::Yes);
    ASSERT_TRUE(Arrive(2));
    EXPECT_THAT(Arrived(), ElementsAre("Before", "Later"));
    const Json event = EventsIn(server.Requests().front()).front();
    EXPECT_EQ(event["Subevent"].Text(), "a;b");
    // Id and time differ in each run, so only their lengths can be compared.
    EXPECT_EQ(event["EventID"].Text().size(), 32u);
    EXPECT_EQ(event["Timestamp"].Text().size(), 17u);
}

/// Another player has signed in on the device, and wasn't asked yet.
TEST_F(PipelineTest, EventsOfTheNextPlayerWaitForTheirOwnYes)
{
    Consent::Set(Consent::Answer::Yes);
    Begin();
    Report("Ann's");
    ASSERT_TRUE(Arrive(1));
    Consent::Set(Consent::Answer::None);
    Report("Beth's");
    const auto hasBeths = [this] { return std::ranges::count(Arrived(), "Beth's") > 0; };
    // Must run into its time limit. The 0.3 seconds are six times the flush time, enough for an
    // event sent by mistake to arrive.
    EXPECT_FALSE(RunFramesUntil(hasBeths, 0.3));
    Consent::Set(Consent::Answer::Yes);
    EXPECT_TRUE(RunFramesUntil(hasBeths));
}

TEST_F(PipelineTest, ANoDeletesWhatWaitedAndEndsIt)
{
    Begin();
    Report("Before");
    ASSERT_TRUE(RunFramesUntil([&] { return Stored() == 1; }));
    Consent::Set(Consent::Answer::No);
    // No frame runs after the No, so the file must be gone when Set() returns.
    EXPECT_FALSE(Files::Exists(EventPipeline::Path()));
    EXPECT_FALSE(QVPluginsManager::OnQVAEventReceived.Any());
    Report("After");
    BeginAgain();
    Report("After");
    // The condition never holds, so this just lets frames pass, long enough for several flushes.
    RunFramesUntil([] { return false; }, 0.2);
    EXPECT_FALSE(Files::Exists(EventPipeline::Path()));
    EXPECT_THAT(server.Requests(), IsEmpty());

    // The running pipeline takes up its work again without a restart. That only "Agreed" arrives
    // proves that the three earlier reports are really gone.
    Consent::Set(Consent::Answer::Yes); // the player now agrees to reports
    Report("Agreed");
    ASSERT_TRUE(Arrive(1));
    EXPECT_THAT(Arrived(), ElementsAre("Agreed"));
}

/// The service doesn't confirm that it has the first batch of events. So this batch must be sent again, with the same
/// ids.
TEST_F(PipelineTest, ABusyServiceLosesNothingAndDoublesKeepTheirIds)
{
    std::atomic<int> asked = 0;
    server.On("/events", [&](const StandInRequest&) {
        // Only the first request is turned away, with a wait of one second before the next.
        return ++asked == 1 ? StandInReply{.status = 503, .headers = {{"Retry-After", "1"}}} : StandInReply();
    });
    Consent::Set(Consent::Answer::Yes);
    Begin();
    Report("One");
    // Makes sure that "One" travels alone before "Two" is reported. The third arrival below is the
    // repeated "One".
    ASSERT_TRUE(Arrive(1));
    Report("Two");
    ASSERT_TRUE(Arrive(3));
    EXPECT_THAT(Arrived(), ElementsAre("One", "One", "Two"));
    // The same id lets the service recognise the double.
    EXPECT_EQ(EventsIn(server.Requests()[0])[0]["EventID"], EventsIn(server.Requests()[1])[0]["EventID"]);
}

TEST_F(PipelineTest, WhatAServiceWillNeverTakeStopsNobodyElse)
{
    // Status 400 refuses a batch for good, unlike the 503 above, so "Bad" must arrive only once.
    server.On("/events", [](const StandInRequest& request) {
        return StandInReply{.status = EventsIn(request)[0]["Name"].Text() == "Bad" ? 400 : 200};
    });
    Consent::Set(Consent::Answer::Yes);
    Begin();
    Report("Bad");
    // "Bad" must have left before "Good" is reported. The server judges a batch by its first event
    // and would otherwise refuse both.
    ASSERT_TRUE(Arrive(1));
    Report("Good");
    ASSERT_TRUE(Arrive(2));
    EXPECT_THAT(Arrived(), ElementsAre("Bad", "Good"));
}

TEST_F(PipelineTest, ADamagedRowOrFileStopsNobodyElse)
{
    Begin();
    for (const char* name : {"One", "Two", "Three"}) Report(name);
    ASSERT_TRUE(RunFramesUntil([&] { return Stored() == 3; }));
    ASSERT_TRUE(End());
    // A lone brace is no complete JSON, so the row between two good ones can't be sent.
    ASSERT_TRUE(
        Sqlite::Open(EventPipeline::Path())->Run("update EventRecord set PayloadJson = '{' where Name = 'Two'"));
    Consent::Set(Consent::Answer::Yes);
    Begin();
    ASSERT_TRUE(Arrive(2));
    EXPECT_THAT(Arrived(), ElementsAre("One", "Three"));
    // Arrival only means that the server has the events. The store forgets them a little later,
    // once the reply is handled, so this waits until no batch is in flight.
    ASSERT_TRUE(RunFramesUntil([] {
        const auto store = EventStore::Open(EventPipeline::Path(), 1 << 20);
        const auto left = store ? (*store)->ReadInflight() : store.Why();
        return left && left->empty();
    })) << "what has arrived would be sent again";
    ASSERT_TRUE(End());
    // This is no database at all, so the pipeline must start with a new file. The third arrival is
    // then "Four", after "One" and "Three".
    ASSERT_TRUE(Files::Write(EventPipeline::Path(), std::string(10'000, 'x')));
    Begin();
    Report("Four");
    ASSERT_TRUE(Arrive(3));
    EXPECT_EQ(Arrived().back(), "Four");
}

/// If no file can grow, as on a full disk, no event may be lost.
TEST_F(PipelineTest, AFullDiskLosesNothing)
{
    Begin();
    Report("One");
    ASSERT_TRUE(RunFramesUntil([&] { return Stored() == 1; }));
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Lowers only the soft limit. The hard one stays, since a process without privileges couldn't
    // raise it again.
    const rlimit full{.rlim_cur = 1, .rlim_max = usual.rlim_max};
    // By default this signal ends the process when a write exceeds the limit. Ignored, it lets the
    // write fail with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    Report("Two");
    RunFramesUntil([] { return false; }, 0.3);
    setrlimit(RLIMIT_FSIZE, &usual);
    // "Two" couldn't be written while the limit held, so the pipeline must have kept it until now.
    Consent::Set(Consent::Answer::Yes);
    ASSERT_TRUE(Arrive(2));
    EXPECT_THAT(Arrived(), ElementsAre("One", "Two"));
}

/// If the game is killed while it sends its first batch of events, the next start must send it again.
TEST_F(PipelineTest, AKillWhileSendingLosesNothing)
{
    const TemporaryFolder data;
    std::atomic<bool> answers = false;
    // The delay of 30 seconds keeps the first batch unconfirmed until the kill.
    server.On("/events", [&](const StandInRequest&) { return StandInReply{.delaySeconds = answers ? 0.0 : 30.0}; });
    GameProcess game("PipelineTest.DISABLED_Reports", data.Path(), server.Url("/events"));
    ASSERT_TRUE(RunFramesUntil([&] { return Arrived().size() == 1; }));
    game.Kill();
    // Set before the next process starts, so that its requests are answered at once.
    answers = true;
    GameProcess next("PipelineTest.DISABLED_Reports", data.Path(), server.Url("/events"));
    // One event comes from the killed process, one is its repetition, and one is the second
    // process's own.
    ASSERT_TRUE(Arrive(3));
    EXPECT_THAT(Arrived(), ElementsAre("Started", "Started", "Started"));
    const auto idOf = [&](int request) { return EventsIn(server.Requests()[request])[0]["EventID"]; };
    EXPECT_EQ(idOf(0), idOf(1));
    EXPECT_NE(idOf(0), idOf(2));
}

// Not a test of its own: GoogleTest skips it unless asked, and AKillWhileSendingLosesNothing runs
// it as the game to be killed. The server's address comes as the argument.
TEST_F(PipelineTest, DISABLED_Reports)
{
    Consent::Set(Consent::Answer::Yes);
    pipeline = &EventPipeline::Start({.Endpoint = GameProcess::Argument(), .MaxFlushSeconds = 0.05});
    Report("Started");
    RunFramesUntil([] { return false; }, 60.0);
}

/// Even 10,000 events in a minute must not slow the game's frames down. Only the main thread's own time counts,
/// regardless of what else the machine does.
TEST_F(PipelineTest, ManyEventsHoldUpNoFrame)
{
    // 1080 frames at 60 a second are 18 seconds, and 3000 events in that time make 10,000 a
    // minute.
    constexpr int frames = 1080, events = 3000;
    const auto threadSeconds = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    };
    // Shared with the handler, because the server outlives this function's local variables.
    const auto arrived = std::make_shared<std::atomic<size_t>>(0);
    server.On("/events", [arrived](const StandInRequest& request) {
        *arrived += EventsIn(request).size();
        return StandInReply();
    });
    Consent::Set(Consent::Answer::Yes);
    Begin();
    std::vector<double> times;
    for (int frame = 0, sent = 0; frame < frames; ++frame) {
        const double from = threadSeconds();
        // Spreads the events evenly: the total is 2 after the first frame, 5 after the second, 8
        // after the third, and exactly 3000 after the last.
        for (; sent < (frame + 1) * events / frames; ++sent) Report("Many");
        Loop::Frame(1.0f / 60.0f);
        times.push_back(threadSeconds() - from);
    }
    std::ranges::sort(times);
    // After sorting, index 1069 of 1080 leaves out the ten slowest frames.
    EXPECT_LT(times[frames * 99 / 100], 0.016) << "but for one in a hundred, which the machine may hold up itself";
    RecordProperty("longest frame in ms", std::to_string(times.back() * 1000.0));
    ASSERT_TRUE(RunFramesUntil([&] { return *arrived >= events; }, 120.0));
}
