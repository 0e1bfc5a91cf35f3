// Event<Args...>: subscribers run in the order added, and may leave or join while it is raised.
#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

/// What an event and its connections share, so that either may go away first.
class EventState
{
public:
    virtual ~EventState() = default;
    virtual void Remove(uint32_t id) = 0;
    /// Of all events of the program: tests watch that nothing goes on listening after its end.
    static inline std::atomic<int> totalSubscribers = 0;
};

/// Disconnects when it goes away. Classes keep the connections they make as members.
class [[nodiscard]] Connection
{
public:
    Connection() = default;
    Connection(std::weak_ptr<EventState> event, uint32_t id) : m_event(std::move(event)), m_id(id) {}
    Connection(Connection&& other) noexcept { *this = std::move(other); }
    Connection& operator=(Connection&& other) noexcept
    {
        if (this == &other) return *this;
        Disconnect();
        m_event = std::exchange(other.m_event, {});
        m_id = std::exchange(other.m_id, 0);
        return *this;
    }
    ~Connection() { Disconnect(); }

    void Disconnect()
    {
        if (auto event = std::exchange(m_event, {}).lock()) event->Remove(m_id);
        m_id = 0;
    }
    explicit operator bool() const { return !m_event.expired(); }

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
        if (!m_state) m_state = std::make_shared<State>();
        uint32_t id = ++m_state->lastId;
        m_state->slots.push_back(std::make_unique<Slot>(id, std::move(handler)));
        ++m_state->live;
        return Connection(m_state, id);
    }

    /// A handler that left is not called any more; one that joined waits for the next raise.
    void Raise(Args... args) const
    {
        if (!Any()) return;
        Raising raising(m_state); // keeps the slots while a handler destroys this event
        const auto& slots = raising.state->slots;
        for (size_t i = 0, count = slots.size(); i < count; ++i) {
            Slot* slot = slots[i].get();
            if (slot->live) slot->handler(args...);
        }
    }
    void operator()(Args... args) const { Raise(args...); }

    bool Any() const { return Count() > 0; }
    int Count() const { return m_state ? m_state->live : 0; }
    /// Drops every subscriber.
    void Clear()
    {
        if (!m_state) return;
        for (auto& slot : m_state->slots) slot->live = false;
        m_state->live = 0;
        m_state->Sweep();
    }

private:
    struct Slot
    {
        Slot(uint32_t slotId, Handler slotHandler) : id(slotId), handler(std::move(slotHandler))
        {
            ++EventState::totalSubscribers;
        }
        ~Slot() { --EventState::totalSubscribers; }
        Slot(const Slot&) = delete;
        Slot& operator=(const Slot&) = delete;
        uint32_t id;
        bool live = true;
        Handler handler;
    };

    struct State final : EventState, std::enable_shared_from_this<State>
    {
        std::vector<std::unique_ptr<Slot>> slots;
        int live = 0;
        int depth = 0;
        uint32_t lastId = 0;

        void Remove(uint32_t id) override
        {
            for (auto& slot : slots) {
                if (slot->id != id || !slot->live) continue;
                slot->live = false;
                --live;
            }
            Sweep();
        }
        void Sweep()
        {
            if (depth > 0 || live == static_cast<int>(slots.size())) return;
            // Destroying a handler may run code that comes back here, so the dead leave the list first.
            auto keepAlive = this->shared_from_this();
            std::vector<std::unique_ptr<Slot>> dead;
            std::erase_if(slots, [&](std::unique_ptr<Slot>& slot) {
                if (slot->live) return false;
                dead.push_back(std::move(slot));
                return true;
            });
        }
    };

    struct Raising
    {
        explicit Raising(std::shared_ptr<State> raised) : state(std::move(raised)) { ++state->depth; }
        ~Raising()
        {
            --state->depth;
            state->Sweep();
        }
        std::shared_ptr<State> state;
    };

    std::shared_ptr<State> m_state;
};
