/*
 * Checks how log records become text and JSON lines, how they are spread over a limited set of
 * files, and what filters and wrapping sinks hold back. RecordOf supplies records with a fixed
 * timestamp, so that whole lines can be compared. The LogFiles fixture reads written files back
 * through the JSON parser, so its tests depend on the sink's line format as well as on its choice
 * of file. Wrapping sinks are tested with a RecordingSink innermost and a clock that the test
 * moves by hand.
 */
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "services/logging/RecordingSink.h"
#include "services/logging/enrichers/LogEnrichmentState.h"
#include "services/logging/enrichers/SessionEnricher.h"
#include "services/logging/filters/CategoryFilter.h"
#include "services/logging/filters/LevelFilter.h"
#include "services/logging/filters/PiiRedactionFilter.h"
#include "services/logging/sinks/FileSink.h"
#include "services/logging/sinks/FilteringSink.h"
#include "services/logging/sinks/LogLineJsonWriter.h"
#include "services/logging/sinks/LogTextFormatter.h"
#include "services/logging/sinks/ThrottlingSink.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::MatchesRegex;

static LogRecord RecordOf(std::string message, std::string category = "Game", LogLevel level = LogLevel::Error)
{
    LogRecord record;
    record.utcTimestamp = DateTime::From(2026, 3, 1, 18, 2, 11).value();
    record.level = level;
    record.category = std::move(category);
    record.message = std::move(message);
    return record;
}

TEST(LogLines, ArePlainTextForPeopleAndJsonForPrograms)
{
    LogRecord record = RecordOf("line\nbreak\t\"quote\" \x01 \\ é");
    record.scope = "login";
    record.memberName = "Refresh";
    record.filePath = "Inbox.cpp";
    record.lineNumber = 7;
    // The device id is static state that the JSON writer adds to the line; the record itself
    // doesn't carry it. The session id and the platform are expected as empty strings, not left
    // out.
    LogEnrichmentState::DeviceId = "device";
    EXPECT_EQ(LogLineJsonWriter::WriteLine(record),
              R"({"ts":"2026-03-01T18:02:11.0000000Z","level":"Error","category":"Game","scope":"login",)"
              R"("message":"line\nbreak\t\"quote\" \u0001 \\ é","member":"Refresh","file":"Inbox.cpp","line":7,)"
              R"("deviceId":"device","sessionId":"","platform":""})");
    // The exception field appears only once there is a message for it: the line expected above
    // ends with the platform.
    record.exceptionMessage = "broken";
    EXPECT_THAT(LogLineJsonWriter::WriteLine(record), testing::EndsWith(R"("platform":"","exception":"broken"})"));

    record.message = "hello";
    // The text format shows local time, so the expected text goes through the same conversion and
    // holds in whatever time zone the test runs.
    std::string time = record.utcTimestamp.ToLocal().ToText("yyyy-MM-dd HH:mm:ss");
    // The pattern's own trailing space adds to the separator, hence two spaces before the scope.
    // Below, an empty pattern falls back to the category in brackets, and a pattern that comes out
    // empty takes its separator with it.
    EXPECT_EQ(LogTextFormatter::Format(record, "KX", "[{Category}] "), time + " [KX] [Game]  [login] hello\nbroken");
    EXPECT_EQ(LogTextFormatter::Format(RecordOf("hello"), "", ""), time + " [Game] hello");
    EXPECT_EQ(LogTextFormatter::Format(RecordOf("hello", ""), "", "{Category}"), time + " hello");
}

struct LogFiles : testing::Test
{
    // With 300 bytes a file takes two of the short test records, so the third one already goes to
    // the next file.
    FileSinkOptions options{.directoryName = "logs/test", .maxBytes = 300, .maxFileCount = 3};
    std::string folder = Storage::PathOf("logs/test");

    void Write(FileSink& sink, const std::string& message) { sink.Write(RecordOf(message)); }
    /// Returns the messages in each file.
    std::vector<std::string> Contents()
    {
        std::vector<std::string> contents;
        for (const std::string& name : Files::List(folder)) {
            // A file without lines still gets an entry, such as "session_2.log:", so that a test
            // can see a file that exists but is empty.
            contents.push_back(name + ":");
            for (const std::string& line : Text::Lines(Files::Read(folder + "/" + name).ValueOr({})))
                contents.back() += " " + Json::Parse(line).ValueOr({})["message"].Text();
        }
        return contents;
    }
};

TEST_F(LogFiles, FormARingThatTheNextRunGoesOnWith)
{
    {
        FileSink sink(options);
        // writes three lines, of which two fill a file
        for (const char* message : {"a", "b", "c"}) Write(sink, message);
        EXPECT_THAT(Contents(), ElementsAre("session_0.log: a b", "session_1.log: c"));
        sink.Dispose();
        // A disposed sink still takes a record: "d" lands behind "c" in session_1.log.
        Write(sink, "d");
    }
    EXPECT_THAT(Contents(), ElementsAre("session_0.log: a b", "session_1.log: c d", "session_2.log:"));
    // The file system's own times are too coarse for files that are written this quickly.
    fs::last_write_time(folder + "/session_2.log", fs::file_time_type::clock::now() + std::chrono::seconds(1));
    {
        // The new sink goes on with the newest file, which is why the time of session_2.log was
        // moved ahead. There "e" and "f" fill it, and "g" wraps around to session_0.log, whose "a"
        // and "b" are replaced.
        FileSink sink(options);
        for (const char* message : {"e", "f", "g"}) Write(sink, message);
    }
    EXPECT_THAT(Contents(), ElementsAre("session_0.log: g", "session_1.log: c d", "session_2.log: e f"));
}

TEST_F(LogFiles, OfALongerRingGoWhileTheCurrentOnesStay)
{
    // Six files stand for a ring that was longer than the three files allowed now.
    for (int i = 0; i < 6; ++i) ASSERT_TRUE(Files::Write(folder + "/session_" + std::to_string(i) + ".log", "{}\n"));
    ASSERT_TRUE(Files::Write(folder + "/notes.txt", "mine"));
    FileSink sink(options);
    for (const char* message : {"a", "b", "c"}) Write(sink, message);
    // Three files of the ring and notes.txt are left; a file whose name doesn't belong to the ring
    // must not be deleted.
    EXPECT_EQ(Files::List(folder).size(), 4u);
    EXPECT_TRUE(Files::Exists(folder + "/notes.txt"));
    EXPECT_THAT(Contents(), testing::Contains(testing::EndsWith(": c")));
}

TEST_F(LogFiles, StayInsideTheDataFolder)
{
    // An empty, blank or absolute name and one that climbs out of the folder all fall back to
    // QVLogs, and the blank prefix falls back to "session".
    for (const char* name : {"", "  ", "/tmp/elsewhere", "../elsewhere"}) {
        options.directoryName = name;
        options.fileNamePrefix = " ";
        FileSink sink(options);
    }
    EXPECT_THAT(Files::List(Storage::PathOf("QVLogs")), ElementsAre("session_0.log", "session_1.log", "session_2.log"));
}

TEST(LogFilters, LetThroughWhatTheyShould)
{
    struct Case
    {
        std::shared_ptr<const ILogFilter> filter;
        LogRecord record;
        bool isLogged;
    };
    auto pii = std::make_shared<PiiRedactionFilter>();
    auto game = std::make_shared<CategoryFilter>(std::set<std::string>{"Game"});
    auto warn = std::make_shared<LevelFilter>(LogLevel::Warn);
    // The redaction filter rejects a whole record and ignores case, but takes the space after
    // "bearer" literally. The category filter compares exactly, so neither "game" nor "Game.ui"
    // passes for "Game", and without a set it passes "any" too. The level filter lets its own
    // threshold through.
    for (const Case& it : {Case{pii, RecordOf(""), true}, Case{pii, RecordOf("header BeaReR abc"), false},
                           Case{pii, RecordOf("bearer\tabc"), true}, Case{pii, RecordOf("?PassWord=x"), false},
                           Case{game, RecordOf("", "Game"), true}, Case{game, RecordOf("", "game"), false},
                           Case{game, RecordOf("", "Game.ui"), false},
                           Case{std::make_shared<CategoryFilter>(), RecordOf("", "any"), true},
                           Case{warn, RecordOf("", "Game", LogLevel::Warn), true},
                           Case{warn, RecordOf("", "Game", LogLevel::Info), false}})
        EXPECT_EQ(it.filter->ShouldLog(it.record), it.isLogged) << it.record.category << " " << it.record.message;
    // The message is harmless here, so the refusal can only come from the exception message.
    LogRecord secret = RecordOf("failed");
    secret.exceptionMessage = "refused: Bearer abc";
    EXPECT_FALSE(pii->ShouldLog(secret));
}

TEST(LogSinks, ThatWrapOthersPassOnOnlySoMuch)
{
    DateTime now = DateTime::From(2026, 3, 1).value();
    // The clock reads the local variable by reference, so assigning to it moves the time for the
    // sinks.
    DateTime::SetClock([&] { return now; });
    auto inner = std::make_shared<RecordingSink>();
    auto filter = std::make_shared<FilteringSink>(inner, std::make_shared<LevelFilter>(LogLevel::Error));
    // The limit is two records a second for a category: the third "Game" record is held back,
    // while "c" from "Shop" still passes.
    ThrottlingSink sink(filter, TimeSpan::FromSeconds(1), 2);
    EXPECT_EQ(sink.Name(), "Recording:Filter:Throttle");
    for (const char* message : {"a", "b", "dropped"}) sink.Write(RecordOf(message));
    sink.Write(RecordOf("c", "Shop"));
    sink.Write(RecordOf("filtered", "Shop", LogLevel::Info));
    now = now + TimeSpan::FromSeconds(2);
    for (const char* message : {"d", "e"}) sink.Write(RecordOf(message));
    // "d" and "e" have used up the limit, and the clock now lies before the start of their period.
    // The period has to begin anew, or "Game" would stay silent until the clock caught up an hour
    // later.
    now = now - TimeSpan::FromSeconds(3600);
    sink.Write(RecordOf("when the clock was put right"));
    // The clock refers to a local variable, so it must be taken out before the test returns.
    DateTime::SetClock({});
    EXPECT_THAT(inner->Messages(), ElementsAre("a", "b", "c", "d", "e", "when the clock was put right"));
}

TEST(SessionEnricher, NamesTheRunOnce)
{
    EXPECT_THAT(SessionEnricher::SessionId(), MatchesRegex("[0-9a-f]{32}"));
    EXPECT_EQ(SessionEnricher::SessionId(), SessionEnricher::SessionId());
}
