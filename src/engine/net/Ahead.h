// A value that the thread pool works out ahead of its use. Whoever needs it sooner works it out himself, or waits for
// who is at it.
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

    /// One that is there already.
    explicit Ahead(T value) : m_state(std::make_shared<State>()) { m_state->value.emplace(std::move(value)); }

    /// Throws what the work throws; the next one who asks tries again.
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
