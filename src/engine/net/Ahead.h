// A value that the thread pool computes ahead of its use. A thread that needs it sooner computes it itself, or waits
// for the thread that has begun.
//
//     Ahead<Bitmap> picture([bytes] { return Decode(bytes); });
#pragma once

#include "engine/net/ThreadPool.h"

#include <functional>
#include <memory>
#include <mutex>
#include <optional>

template <class T> class Ahead
{
public:
    explicit Ahead(std::function<T()> work) : m_state(std::make_shared<State>())
    {
        m_state->work = std::move(work);
        ThreadPool::Run([state = m_state] { state->Finish(); });
    }

    /// For a value that exists already.
    explicit Ahead(T value) : m_state(std::make_shared<State>()) { m_state->value.emplace(std::move(value)); }

    /// Returns the value, or throws what the work throws; then the next call tries again.
    T& Get() const
    {
        m_state->Finish();
        return *m_state->value;
    }

private:
    struct State
    {
        std::function<T()> work;
        std::once_flag isDone;
        std::optional<T> value;

        void Finish()
        {
            std::call_once(isDone, [this] {
                if (!value) value.emplace(work());
                work = nullptr;
            });
        }
    };
    std::shared_ptr<State> m_state;
};
