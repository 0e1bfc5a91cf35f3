/*
 * Times nested scopes in three frames, of which just the middle one is recorded, and checks both
 * the summary and the trace. A scope lasts until its variable is destroyed, so the braces in
 * Frame() decide what is nested in what.
 */
#include "engine/base/program/TimeScope.h"
#include "engine/data/Json.h"

#include <gmock/gmock.h>
#include <thread>

using testing::ElementsAre;

static void Frame(int steps)
{
    TimeScope frame("Frame");
    for (int i = 0; i < steps; ++i) {
        TimeScope step("Step");
        TimeScope hits("Hits");
    }
    {
        TimeScope draw("Draw");
    }
    // Comes after the drawing, yet is added to the same line as the steps of the loop.
    TimeScope late("Step");
    TimeScope hits("Hits");
}

TEST(TimeScopes, ListAFrameAndWriteATraceOfAllThreads)
{
    Frame(1);
    TimeScopes::SetRecording(true);
    Frame(2);
    std::thread([] { TimeScope load("Load"); }).join();
    TimeScopes::SetRecording(false);
    Frame(1);

    std::vector<std::string> lines;
    for (const TimeScopes::Line& line : TimeScopes::LastFrame()) {
        lines.push_back(std::string(static_cast<size_t>(line.depth), ' ') + line.name + " x" +
                        std::to_string(line.count));
        EXPECT_GE(line.milliseconds, 0.0);
    }
    // Two steps of the loop and the late one make three.
    EXPECT_THAT(lines, ElementsAre("Frame x1", " Step x3", "  Hits x3", " Draw x1"));

    Json trace = *Json::Parse(TimeScopes::Trace());
    // Eight scopes of the recorded frame and one of the thread. A scope is written when it ends,
    // so the innermost comes first.
    ASSERT_EQ(trace["traceEvents"].Count(), 9u);
    const Json& first = trace["traceEvents"][0];
    EXPECT_EQ(first["name"].Text() + first["ph"].Text(), "HitsX");
    EXPECT_TRUE(first["ts"].IsNumber() && first["dur"].IsNumber() && first["pid"].IsInt());
    EXPECT_NE(trace["traceEvents"][8]["tid"], first["tid"]);
}
