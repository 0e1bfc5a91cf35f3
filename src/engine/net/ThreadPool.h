// Background work. It gets values, never the game's objects, and passes its result to an owner on the main thread.
//
//     ThreadPool::Run(this, [bytes] { return Decode(bytes); }, [this](Picture picture) { Show(std::move(picture)); });
//
// The result is dropped if the owner is gone by then. Work that can fail returns its failure; an exception is logged,
// and then no result comes. Work runs in the log scope in which it was started.
#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

class Component;

/// One piece of work. Created and destroyed on the main thread, where Finish runs, too.
class BackgroundWork
{
public:
    virtual ~BackgroundWork() = default;
    virtual void Run() = 0;
    virtual void Finish() = 0;
};

namespace ThreadPool {

void Start(Ref<Component> owner, std::unique_ptr<BackgroundWork> work);
/// Runs work without a result. Callable from any thread.
void Run(std::function<void()> work);
/// Runs work that may hang, such as a name look-up, on a thread of its own: neither the pool nor the end of the game
/// waits for it.
void RunApart(std::function<void()> work);
/// Waits until all started work has run. The results reach the game in the next frame. Used while the game counts
/// frames instead of measuring time (Engine::Run), so that background work always takes equally long.
void WaitUntilIdle();
/// Waits until all started work has run, and joins the threads.
void End();

template <class Work, class Done> class WorkWithResult : public BackgroundWork
{
public:
    WorkWithResult(Work work, Done done) : m_work(std::move(work)), m_done(std::move(done)) {}
    void Run() override { m_result.emplace(m_work()); }
    void Finish() override { m_done(std::move(*m_result)); }

private:
    Work m_work;
    Done m_done;
    std::optional<std::invoke_result_t<Work&>> m_result;
};

/// Runs `work` in the background, and passes its result to `done` on the main thread, unless the owner is gone by then.
/// With an empty Ref as the owner, the result always arrives.
template <class Work, class Done> void Run(Ref<Component> owner, Work work, Done done)
{
    Start(owner, std::make_unique<WorkWithResult<Work, Done>>(std::move(work), std::move(done)));
}

}
