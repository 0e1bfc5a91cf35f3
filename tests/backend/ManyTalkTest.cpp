// A whole alliance talks while its connections break.
#include "backend/chat/QV_ChatHandler.h"
#include "engine/data/Text.h"
#include "support/Frames.h"
#include "support/links/BreakingWire.h"
#include "support/servers/ServerCalls.h"

#include <atomic>
#include <ctime>
#include <gmock/gmock.h>
#include <numeric>

namespace {

// One run of the talk. Each member must end up with `members` times `lines` messages, written
// during `lines` times `secondsBetween` seconds of the chat's time.
struct Plan
{
    int members, lines; // number of members, and of lines that each of them writes
    double secondsBetween;
    int breaks;
    double speed; // factor by which the chat's time runs faster
};

class ManyTalk : public testing::Test
{
protected:
    void SetUp() override
    {
        ASSERT_TRUE(server.OpenChat());
        QV_ChatHandler::SilentMessagingEnable = QV_ChatHandler::ReConnectEnable = true;
    }
    // Takes back the clock that Talk() sets, since that one reads variables of Talk() itself.
    void TearDown() override { DateTime::SetClock({}); }

    void Talk(const Plan& plan);

    BackendServer server{{.linesASecond = 20.0}}; // the members' time runs faster than that of the server
};

/// Processor time of this thread only, so that a busy machine doesn't change it.
double ProcessorMilliseconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// Signs up the members, lets them write on a faster clock while connections are cut, then checks
// that each of them has every line exactly once. One loop drives the game's frames, the wire and
// all members in turn.
void ManyTalk::Talk(const Plan& plan)
{
    std::string clan;
    std::unique_ptr<BreakingWire> wire;
    std::vector<std::shared_ptr<QV_ChatHandler>> members;
    for (int i = 0; i < plan.members; ++i) {
        const std::string name = "Member" + std::to_string(i);
        Tell(server, "profile/username/" + name + "/new", {}, name);
        const Form form{{"name", "Oak Hill"}, {"attributes", R"({"tag":"OAK"})"}};
        // The first member founds the clan. Its id lets the others join and also names the
        // channel.
        if (i == 0)
            clan = Tell(server, "groups/clan/user/username/" + name + "/new", form, name)["clan"]["id"].Text();
        else
            Tell(server, "groups/clan/" + clan + "/user/username/" + name + "/join", {}, name);
        const Json told = Ask(server, "chat/user/username/" + name + "/join", name)["connect"];
        // All members share one wire. It leads to the chat port that the server named, and the
        // members are given the wire's port instead, so that their connections can be broken on
        // the way.
        if (!wire) wire = std::make_unique<BreakingWire>(*Text::ToInt(Text::Split(told["server"].Text(), ":")[1]));
        const Json& who = told["auth"];
        members.push_back(std::make_shared<QV_ChatHandler>());
        members.back()->RefreshChannelsConnected({"127.0.0.1:" + std::to_string(wire->Port()),
                                                  who["username"].Text(),
                                                  who["password"].Text(),
                                                  who["nick"].Text(),
                                                  {"#" + clan}},
                                                 clan);
        // The limit must stay above `members` times `lines`, or old messages would be dropped and
        // counted as lost.
        members.back()->GetChannel(clan)->SetMessagesLimit(100'000);
    }

    const DateTime begin = DateTime::UtcNow();
    std::atomic<double> now = 0.0;
    std::vector<double> frames; // duration of each frame in milliseconds
    DateTime::SetClock([&] { return begin + TimeSpan::FromSeconds(now); });
    std::vector<int> said(members.size());
    int broken = 0;
    const double end = plan.lines * plan.secondsBetween;
    const auto count = static_cast<size_t>(plan.members * plan.lines);
    // Uses "at least", so that lines heard twice end the loop as well; the exact numbers are
    // checked after it.
    const auto haveAll = [&] {
        return std::ranges::all_of(
            members, [&](const auto& member) { return member->GetChannel(clan)->messages.size() >= count; });
    };
    auto last = std::chrono::steady_clock::now();
    // If lines are lost, the loop gives up 300 s of chat time after the talk, and the checks below
    // fail instead of the test hanging.
    while (now < end + 300.0 && !haveAll()) {
        const auto real = std::chrono::steady_clock::now();
        // Real time multiplied by the speed, but at most 0.2 s: at speed 20, a frame of 5 ms
        // counts as 0.1 s, while one of 50 ms counts as 0.2 s instead of 1 s. A slow machine thus
        // makes the test longer, not its steps coarser.
        const double step = std::min(0.2, std::chrono::duration<double>(real - last).count() * plan.speed);
        last = real;
        now += step;
        Loop::Frame(static_cast<float>(step));
        wire->Pass();
        // Spreads the breaks evenly: 40 in 60 s are due 1.5 s apart. One counts when BreakOne()
        // succeeds, otherwise it is tried again in the next frame.
        if (broken < plan.breaks && now > end * broken / plan.breaks && wire->BreakOne()) ++broken;
        for (size_t i = 0; i < members.size(); ++i) {
            const double before = ProcessorMilliseconds();
            members[i]->Update();
            frames.push_back(ProcessorMilliseconds() - before);
            // The members take turns within each interval: with 8 members and 6 s, member 3 writes
            // at 2.25 s, 8.25 s and so on.
            const double turn = plan.secondsBetween * (said[i] + static_cast<double>(i) / plan.members);
            // If SendMessage() returns false, `said` stays as it is and the same line is tried
            // again in the next frame.
            if (said[i] < plan.lines && now > turn)
                said[i] += members[i]->SendMessage(*members[i]->GetChannel(clan),
                                                   // no two lines are alike
                                                   Text::Format("line {0} of {1}", said[i], i));
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    // Fewer different ids than lines mean that some were lost; more messages than lines mean that
    // some came twice.
    for (const auto& member : members) {
        std::set<std::string> ids;
        for (const auto& message : member->GetChannel(clan)->messages) ids.insert(message->id);
        EXPECT_EQ(ids.size(), count) << "lost";
        EXPECT_EQ(member->GetChannel(clan)->messages.size(), count) << "or heard twice";
    }
    EXPECT_EQ(broken, plan.breaks);
    // Sorted, so that places in the list give the slowest frames: of 10,000 frames, the printed
    // one has index 9,989, and ten took at least as long.
    std::ranges::sort(frames);
    const double mean = std::accumulate(frames.begin(), frames.end(), 0.0) / static_cast<double>(frames.size());
    printf("%d members, %zu lines, %d breaks in %.0f s: a frame of chat takes %.4f ms, one in 1,000 %.2f, the longest "
           "%.2f\n",
           plan.members, count, broken, now.load(), mean, frames[frames.size() - frames.size() / 1000 - 1],
           frames.back());
}

}

TEST_F(ManyTalk, EachLineReachesEachOnceWhateverBreaks)
{
    // Each member must hear 80 lines. The minute of talk takes at least 3 s of real time.
    Talk({.members = 8, .lines = 10, .secondsBetween = 6.0, .breaks = 40, .speed = 20.0});
}

/// Ten minutes of talk, which pass eight times as fast. Only run on demand, since it still takes more than a minute.
TEST_F(ManyTalk, DISABLED_ForTenMinutes)
{
    // Each member must hear 900 lines, while a connection breaks every 0.6 s of chat time.
    Talk({.members = 30, .lines = 30, .secondsBetween = 20.0, .breaks = 1000, .speed = 8.0});
}
