#include "engine/net/MainThread.h"

#include "engine/base/Flow.h"
#include "engine/base/program/Guarded.h"
#include "engine/scene/Component.h"
#include "engine/scene/Loop.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <vector>

namespace MainThread {
namespace {

struct Waiting
{
    Ref<Component> owner;
    std::function<void()> run;
    Flow::Scope scope;
};

struct State
{
    std::mutex lock;
    std::vector<Waiting> waiting;
    std::vector<Waiting> running; // the actions that are running; a member, so that its memory is reused in every frame
    std::atomic<bool> isAnyWaiting = false;
    std::thread::id thread = std::this_thread::get_id();
    Connection handOver;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

void Run(Waiting& action)
{
    if (action.owner.IsDestroyed()) return;
    Flow::Within flow(action.scope);
    Guarded([&] { action.run(); }, [] { return "in an action handed to the main thread"; });
}

void RunWaiting()
{
    State& state = Get();
    if (!state.isAnyWaiting) return;
    std::vector<Waiting> batch = std::move(state.running);
    {
        std::lock_guard guard(state.lock);
        batch.swap(state.waiting);
        state.isAnyWaiting = false;
    }
    for (Waiting& action : batch) Run(action);
    batch.clear();
    state.running = std::move(batch);
}

}
}

void MainThread::Post(std::function<void()> action) { Post({}, std::move(action)); }

void MainThread::Post(Ref<Component> owner, std::function<void()> action)
{
    State& state = Get();
    std::lock_guard guard(state.lock);
    state.waiting.push_back({owner, std::move(action), Flow::CurrentScope()});
    state.isAnyWaiting = true;
}

bool MainThread::IsCurrent() { return std::this_thread::get_id() == Get().thread; }

void MainThread::Start()
{
    Get().thread = std::this_thread::get_id();
    Get().handOver = Loop::HandOver().Connect(RunWaiting);
}

void MainThread::End()
{
    State& state = Get();
    state.handOver.Disconnect();
    std::vector<Waiting> dropped;
    std::lock_guard guard(state.lock);
    dropped.swap(state.waiting);
}
