// Event<Args...>: subscribers run in the order added, and may leave or join while it is raised.
#pragma once

#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

/// The state that an event shares with its connections, so that either may be destroyed first. Only the event knows the
/// handlers' arguments.
class EventState
{
public:
    struct Slot
    {
        Slot();
        virtual ~Slot();
        Slot(const Slot&) = delete;
        Slot& operator=(const Slot&) = delete;
        uint32_t id = 0;
        bool isLive = true;
    };

    /// One round of calls to the handlers that listened when the event was raised. It keeps all of them alive, even if
    /// one destroys the event.
    class Round
    {
    public:
        explicit Round(std::shared_ptr<EventState> state);
        ~Round();
        Round(const Round&) = delete;
        Round& operator=(const Round&) = delete;
        /// The next live handler; null after the last one.
        Slot* Next();

    private:
        std::shared_ptr<EventState> m_state;
        size_t m_next = 0, m_count;
    };

    static std::shared_ptr<EventState> Make();
    static void OnFailure(const std::exception& failure, const std::type_info& handler);
    EventState();
    ~EventState();
    uint32_t Add(std::unique_ptr<Slot> slot);
    void Remove(uint32_t id);
    void Clear();
    int Count() const { return m_live; }

    /// How many subscribers all events of the program have together. Tests check that none is left at the end.
    static inline std::atomic<int> totalSubscribers = 0;

private:
    void Sweep();

    std::vector<std::unique_ptr<Slot>> m_slots;
    int m_live = 0;
    int m_rounds = 0; // how many calls of Raise are still running
    uint32_t m_lastId = 0;
};

/// Connects a handler to an event until this object is destroyed. Classes keep the connections they make as members.
class [[nodiscard]] Connection
{
public:
    Connection();
    Connection(std::weak_ptr<EventState> event, uint32_t id);
    Connection(Connection&& other) noexcept;
    Connection& operator=(Connection&& other) noexcept;
    ~Connection();

    void Disconnect();
    explicit operator bool() const;

private:
    std::weak_ptr<EventState> m_event;
    uint32_t m_id = 0;
};

template <class... Args> class Event
{
public:
    using Handler = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() { Clear(); }

    Connection Connect(Handler handler)
    {
        if (!m_state) m_state = EventState::Make();
        return Connection(m_state, m_state->Add(std::unique_ptr<EventState::Slot>(new Slot(std::move(handler)))));
    }

    /// Calls one handler. If it throws an exception, the others are still called, and the code that raised the event
    /// goes on.
    static void Tell(const Handler& handler, Args... args)
    {
        try {
            handler(args...);
        } catch (const std::exception& failure) {
            EventState::OnFailure(failure, handler.target_type());
        }
    }

    /// Calls all handlers. One that disconnects while this runs isn't called any more; one that connects waits for the
    /// next call.
    void Raise(Args... args) const
    {
        if (!Any()) return;
        EventState::Round round(m_state);
        while (EventState::Slot* next = round.Next()) Tell(static_cast<Slot*>(next)->handler, args...);
    }
    void operator()(Args... args) const { Raise(args...); }

    bool Any() const { return Count() > 0; }
    int Count() const { return m_state ? m_state->Count() : 0; }
    /// Drops every subscriber.
    void Clear()
    {
        if (m_state) m_state->Clear();
    }

private:
    struct Slot final : EventState::Slot
    {
        explicit Slot(Handler called) : handler(std::move(called)) {}
        Handler handler;
    };

    std::shared_ptr<EventState> m_state;
};
