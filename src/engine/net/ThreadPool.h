// Background work. It is given values, never the game's objects, and hands its result to an owner on the main thread.
//
//     ThreadPool::Run(this, [bytes] { return Decode(bytes); }, [this](Picture picture) { Show(std::move(picture)); });
//
// The result is dropped when the owner is gone. Work that can fail returns its failure; what it throws is logged, and
// no result comes. It runs in the log scope it was started in.
#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

class Component;

/// One piece of work. Made and destroyed on the main thread, where Finish runs too.
class BackgroundWork
{
public:
    virtual ~BackgroundWork() = default;
    virtual void Run() = 0;
    virtual void Finish() = 0;
};

namespace ThreadPool {

void Start(Ref<Component> owner, std::unique_ptr<BackgroundWork> work);
/// Work that hands nothing back. From any thread.
void Run(std::function<void()> work);
/// Work that others may keep waiting, such as a name look-up. It has a thread of its own: neither the pool nor the end
/// of the game waits for it, and it may never come to its own.
void RunApart(std::function<void()> work);
/// For whoever has a time of his own, which background work is to take none of: all that was started has run. Its
/// results reach the game at the next hand-over.
void WaitUntilIdle();
/// Everything started runs to its end. Joins every thread.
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

/// Without an owner (an unset one) the result always comes.
template <class Work, class Done> void Run(Ref<Component> owner, Work work, Done done)
{
    Start(owner, std::make_unique<WorkWithResult<Work, Done>>(std::move(work), std::move(done)));
}

}
