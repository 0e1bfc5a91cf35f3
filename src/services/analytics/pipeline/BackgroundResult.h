// The result of work that a background thread does for a routine:
//
//     auto count = RunInBackground(owner, [path] { return CountLines(path); });
//     co_await count.WaitUntilDone();
//     Show(*count);
#pragma once

#include "engine/net/ThreadPool.h"
#include "engine/scene/Routine.h"

template <class T> class BackgroundResult
{
public:
    explicit BackgroundResult(std::shared_ptr<std::optional<T>> result) : m_result(std::move(result)) {}
    /// Waits for the result, with co_await.
    Until WaitUntilDone() const
    {
        return Until([result = m_result] { return result->has_value(); });
    }
    T& operator*() const { return **m_result; }
    T* operator->() const { return &**m_result; }

private:
    std::shared_ptr<std::optional<T>> m_result;
};

template <class Work> auto RunInBackground(Component& owner, Work work)
{
    using T = std::invoke_result_t<Work&>;
    auto result = std::make_shared<std::optional<T>>();
    ThreadPool::Run(Ref<Component>(&owner), std::move(work), [result](T done) { result->emplace(std::move(done)); });
    return BackgroundResult<T>(std::move(result));
}
