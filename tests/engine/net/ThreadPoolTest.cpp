/*
 * Checks that work runs away from the main thread and that its results and posted actions come
 * back on it, in order and only while frames run. The tests therefore start work, then run frames
 * until an expected change shows. Latches and joined threads fix the order where chance would
 * otherwise decide it.
 */
#include "engine/net/ThreadPool.h"
#include "engine/base/Flow.h"
#include "engine/base/program/Log.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "support/Frames.h"
#include "support/Mishaps.h"

#include <atomic>
#include <gmock/gmock.h>
#include <latch>
#include <thread>

using testing::ElementsAre;

namespace {

struct Owner : Component
{};
Owner& MakeOwner() { return SceneObject::Create("Owner").Add<Owner>(); }

}

TEST(ThreadPool, HandsEachResultToItsOwnerOnTheMainThread)
{
    Owner& owner = MakeOwner();
    int sum = 0;
    bool wasMain = true, workedOnMain = false;
    for (int i = 1; i <= 100; ++i)
        ThreadPool::Run(
            owner, [i] { return std::pair(i, MainThread::IsCurrent()); },
            [&](std::pair<int, bool> result) {
                sum += result.first;
                workedOnMain |= result.second;
                wasMain &= MainThread::IsCurrent();
            });
    // No frame has run yet, so even finished work can't have changed the sum. Since results arrive
    // on this thread, the plain variables need no lock.
    EXPECT_EQ(sum, 0) << "results come at the hand-over only";
    // 1 + 2 + ... + 100 = 5050, so the sum is reached when each result has come once.
    EXPECT_TRUE(RunFramesUntil([&] { return sum == 5050; }));
    EXPECT_TRUE(wasMain);
    EXPECT_FALSE(workedOnMain);
}

TEST(ThreadPool, DropsTheResultOfAnOwnerThatIsGone)
{
    // Objects that the work has captured are destroyed on the main thread, even after a failure.
    struct Held
    {
        bool* freedOnMain;
        ~Held() { *freedOnMain = MainThread::IsCurrent(); }
    };
    Ref<Owner> owner = MakeOwner();
    bool hasCome = false, freedOnMain = false;
    // Holds the work back until its owner is destroyed, so that the result surely comes too late.
    std::latch mayEnd(1);
    auto held = std::make_shared<Held>(&freedOnMain);
    ThreadPool::Run(
        owner,
        [&mayEnd, held] {
            mayEnd.wait();
            return 1;
        },
        [&](int) { hasCome = true; });
    // After the reset below only the work holds the object, so `watched` expires just when the
    // pool lets go of it.
    std::weak_ptr<Held> watched = held;
    held.reset();
    owner->Object().DestroyNow();
    mayEnd.count_down();
    EXPECT_TRUE(RunFramesUntil([&] { return watched.expired(); }));
    EXPECT_FALSE(hasCome);
    EXPECT_TRUE(freedOnMain);
}

TEST(ThreadPool, LogsWhatWorkThrowsAndWorksOn)
{
    Mishaps::Expect();
    std::atomic<int> logged = 0;
    int listener = Log::AddListener([&](LogKind kind, std::string_view message, std::string_view) {
        if (kind == LogKind::Exception && message == "no such luck") ++logged;
    });
    bool hasCome = false;
    // Work with and without a receiver for its result must both log the exception, which makes two
    // entries. The receiver must not be called.
    ThreadPool::Run({}, []() -> int { throw std::runtime_error("no such luck"); }, [&](int) { hasCome = true; });
    ThreadPool::Run([] { throw std::runtime_error("no such luck"); });
    EXPECT_TRUE(RunFramesUntil([&] { return logged == 2; }));
    bool worksOn = false;
    ThreadPool::Run({}, [] { return true; }, [&](bool result) { worksOn = result; });
    EXPECT_TRUE(RunFramesUntil([&] { return worksOn; }));
    EXPECT_FALSE(hasCome);
    Log::RemoveListener(listener);
}

TEST(ThreadPool, WorksAndHandsOverInTheScopeItWasStartedIn)
{
    std::string atWork, atHandOver;
    {
        // The scope ends with this block, before any frame hands over the result. It must
        // therefore be remembered when the work is started.
        Flow::Within flow(std::make_shared<const std::string>("shop"));
        ThreadPool::Run(
            {}, [] { return *Flow::CurrentScope(); },
            [&](std::string scope) {
                atWork = scope;
                atHandOver = *Flow::CurrentScope();
            });
    }
    EXPECT_TRUE(RunFramesUntil([&] { return !atWork.empty(); }));
    EXPECT_EQ(atWork, "shop");
    EXPECT_EQ(atHandOver, "shop");
}

TEST(MainThread, RunsActionsInOrderAndWhatTheyPostOneFrameLater)
{
    Mishaps::Expect();
    std::vector<std::string> steps;
    // The thread is joined before the first frame, so all three actions are queued by then, in
    // this order. "third" is posted while that frame's actions run and has to wait for the next
    // one.
    std::thread([&] {
        MainThread::Post([&] {
            steps.push_back("first");
            MainThread::Post([&] { steps.push_back("third"); });
        });
        MainThread::Post([] { Ref<Owner>()->Object(); }); // this action throws; the next one must run all the same
        MainThread::Post([&] { steps.push_back("second"); });
    }).join();
    Loop::Frame(0.01f);
    EXPECT_THAT(steps, ElementsAre("first", "second"));
    Loop::Frame(0.01f);
    EXPECT_THAT(steps, ElementsAre("first", "second", "third"));
}
