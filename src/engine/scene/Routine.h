// Routines: flows that wait between steps, written as coroutines.
//
//     Routine PanelBase::DelayedEnable()
//     {
//         co_await Seconds(delayOn);
//         CompleteEnable();
//     }
//
// A component starts them: StartRoutine(DelayedEnable()). They take parameters by value, and a lambda with captures is
// never itself a coroutine.
#pragma once

#include "engine/scene/Wait.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

/// A condition for which a routine waits. It is tested once in each frame, from the next frame on.
struct Until
{
    explicit Until(std::function<bool()> holds) : condition(std::move(holds)) {}
    std::function<bool()> condition;
};

/// Stands for a started routine. It stays valid, and reads as ended, after the routine is gone.
class RoutineHandle
{
public:
    RoutineHandle() = default;
    explicit RoutineHandle(uint64_t id) : m_id(id) {}
    uint64_t Id() const { return m_id; }
    bool IsRunning() const;
    void Stop();
    bool operator==(const RoutineHandle&) const = default;

private:
    uint64_t m_id = 0;
};

/// A routine as the code that runs it sees it: it can be resumed, however it keeps its state.
class Resumable
{
public:
    virtual ~Resumable() = default;
    /// Runs until the next wait; returns Wait::Done() when the flow has ended.
    virtual Wait Resume() = 0;
    /// Whether the condition for which the routine waits is met. Called once in each frame while the routine waits for
    /// one.
    virtual bool IsConditionMet() { return true; }
};

class [[nodiscard]] Routine
{
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : m_frame(std::exchange(other.m_frame, {})) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(m_frame, other.m_frame);
        return *this;
    }
    ~Routine()
    {
        if (m_frame) m_frame.destroy();
    }
    explicit operator bool() const { return static_cast<bool>(m_frame); }

    /// Where a chain of routines that await each other has stopped: the innermost coroutine, and what it waits for.
    struct Place
    {
        Frame innermost;
        Wait wait;
        const std::function<bool()>* condition = nullptr;
        std::exception_ptr failure;
    };

    struct promise_type
    {
        Place* place = nullptr;
        Frame outer; // the routine that awaits this one

        Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { place->failure = std::current_exception(); }

        struct HandBack
        {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(Frame ended) noexcept
            {
                promise_type& promise = ended.promise();
                promise.place->innermost = promise.outer;
                if (!promise.outer) return std::noop_coroutine();
                return promise.outer;
            }
            void await_resume() noexcept {}
        };
        HandBack final_suspend() noexcept { return {}; }

        struct Rest
        {
            bool await_ready() noexcept { return false; }
            void await_suspend(Frame) noexcept {}
            void await_resume() noexcept {}
        };
        Rest await_transform(Wait wait)
        {
            place->wait = wait;
            return {};
        }
        Rest await_transform(RoutineHandle other)
        {
            return await_transform(Wait{Wait::Kind::Routine, 0.0f, other.Id()});
        }
        // Waits for a condition, which is kept in the waiting coroutine until it is met.
        struct RestUntil : Rest
        {
            std::function<bool()> condition;
            Place* place;
            void await_suspend(Frame) noexcept
            {
                place->wait = {Wait::Kind::Until};
                place->condition = &condition;
            }
        };
        RestUntil await_transform(Until until) { return {{}, std::move(until.condition), place}; }

        struct Nested
        {
            Frame inner;
            Place* place;
            bool await_ready() noexcept { return !inner; }
            std::coroutine_handle<> await_suspend(Frame outer) noexcept
            {
                inner.promise().place = place;
                inner.promise().outer = outer;
                place->innermost = inner;
                return inner;
            }
            /// Passes an exception on to the routine that awaits this one.
            void await_resume()
            {
                if (place->failure) std::rethrow_exception(std::exchange(place->failure, nullptr));
            }
        };
        Nested await_transform(const Routine& inner) { return {inner.m_frame, place}; }
    };

private:
    friend class CoroutineBody;
    explicit Routine(Frame frame) : m_frame(frame) {}
    Frame m_frame;
};

/// Wraps a routine so that the code that runs routines can resume it.
std::shared_ptr<Resumable> MakeResumable(Routine routine);
