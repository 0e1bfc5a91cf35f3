/*
 * Runs functions on a few threads that take them from one queue, oldest first. Run fills the queue
 * and starts threads as they are needed, Start adds a step that finishes on the main thread, and
 * RunApart goes around the queue with a detached thread. The lock is free while work runs, so work
 * may itself call Run.
 */
#include "engine/net/ThreadPool.h"

#include "engine/base/Flow.h"
#include "engine/base/program/Guarded.h"
#include "engine/base/program/SignalStack.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Component.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace ThreadPool {
namespace {

struct State
{
    std::mutex lock;
    std::condition_variable isWorkThere, isIdle;
    std::deque<std::function<void()>> queue;
    std::vector<std::thread> threads;
    size_t idleCount = 0;
    // A thread that is running work isn't counted in idleCount, so an empty queue alone isn't
    // enough. Without threads and work, this is true.
    bool IsIdle() const { return queue.empty() && idleCount == threads.size(); }
    bool isEnding = false;
};
State& Get()
{
    // Never deleted, since a detached thread may still call Run while the program's static objects
    // are destroyed.
    static State* state = new State;
    return *state;
}

// Two to eight: 4 hardware threads give 3, 16 give 8, and an unknown number (0) gives 2.
size_t MostThreads() { return std::clamp(std::thread::hardware_concurrency(), 3u, 9u) - 1; }

void Work()
{
    const SignalStack signalStack;
    State& state = Get();
    std::unique_lock lock(state.lock);
    for (;;) {
        ++state.idleCount;
        if (state.IsIdle()) state.isIdle.notify_all();
        state.isWorkThere.wait(lock, [&] { return !state.queue.empty() || state.isEnding; });
        --state.idleCount;
        // The queue can only be empty here when the pool is ending, so work that was queued before
        // still runs.
        if (state.queue.empty()) return;
        std::function<void()> work = std::move(state.queue.front());
        state.queue.pop_front();
        lock.unlock();
        work();
        // Destroys the captured values before the lock is taken again, since a destructor that
        // calls Run would otherwise deadlock.
        work = nullptr;
        lock.lock();
    }
}

/// Runs the function; false if it has thrown an exception.
template <class Function> bool RunGuarded(const Function& function)
{
    bool isDone = false;
    Guarded(
        [&] {
            function();
            isDone = true;
        },
        [] { return "in background work"; });
    return isDone;
}

std::function<void()> InThisScope(std::function<void()> work)
{
    // The scope is fetched on the calling thread, now, and entered on the thread that does the
    // work.
    return [scope = Flow::CurrentScope(), work = std::move(work)] {
        Flow::Within flow(scope);
        RunGuarded(work);
    };
}

}
}

// The work becomes a shared_ptr because std::function only holds what can be copied.
void ThreadPool::Start(Ref<Component> owner, std::unique_ptr<BackgroundWork> work)
{
    // Hands `work` on to the main thread, instead of destroying it in the background: the values in it may only be
    // destroyed on the main thread.
    Run([owner, work = std::shared_ptr(std::move(work))]() mutable {
        // If Run has thrown, there is no result for Finish to read, so it is skipped.
        bool hasResult = RunGuarded([&] { work->Run(); });
        MainThread::Post(owner, [hasResult, work = std::move(work)] {
            if (hasResult) work->Finish();
        });
    });
}

void ThreadPool::Run(std::function<void()> work)
{
    State& state = Get();
    std::lock_guard guard(state.lock);
    if (state.isEnding) {
        Log::Warning("background work was started while the game ends");
        return;
    }
    state.queue.push_back(InThisScope(std::move(work)));
    // A thread that was woken but hasn't run yet still counts as idle, hence the comparison with
    // the queue's length: with one idle thread and two pieces queued, another thread starts.
    if (state.idleCount < state.queue.size() && state.threads.size() < MostThreads()) state.threads.emplace_back(Work);
    state.isWorkThere.notify_one();
}

void ThreadPool::RunApart(std::function<void()> work)
{
    std::thread([work = InThisScope(std::move(work))] {
        const SignalStack signalStack;
        work();
    }).detach();
}

void ThreadPool::WaitUntilIdle()
{
    State& state = Get();
    std::unique_lock lock(state.lock);
    // Must not be called from work in the pool: its own thread would never become idle.
    state.isIdle.wait(lock, [&] { return state.IsIdle(); });
}

void ThreadPool::End()
{
    State& state = Get();
    {
        // Released before the threads are joined, since they need the lock to finish. Once
        // isEnding is set, Run adds no more threads.
        std::lock_guard guard(state.lock);
        state.isEnding = true;
    }
    state.isWorkThere.notify_all();
    for (std::thread& thread : state.threads) thread.join();
    state.threads.clear();
}
