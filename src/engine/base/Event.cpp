/*
 * Keeps an event's handlers in the order added and lets the list change while they run. During a
 * round, a removed handler is only marked dead, and the last round to end sweeps the list.
 * Connections hold the state weakly and know their handler by its id, so either side may go first.
 */
#include "engine/base/Event.h"

#include "engine/base/TypeName.h"
#include "engine/base/program/Log.h"

#include <algorithm>

EventState::Slot::Slot() { ++totalSubscribers; }
EventState::Slot::~Slot() { --totalSubscribers; }

EventState::EventState() = default;
EventState::~EventState() = default;
std::shared_ptr<EventState> EventState::Make() { return std::make_shared<EventState>(); }

/// Logs the failure with the handler's type, which names the function in which the handler was written.
void EventState::OnFailure(const std::exception& failure, const std::type_info& handler)
{
    Log::Exception(failure.what(), "in " + TypeName(handler));
}

uint32_t EventState::Add(std::unique_ptr<Slot> slot)
{
    // Ids start at 1, so the 0 of an empty connection matches no handler.
    slot->id = ++m_lastId;
    m_slots.push_back(std::move(slot));
    ++m_live;
    return m_lastId;
}

void EventState::Remove(uint32_t id)
{
    const auto found = std::ranges::find(m_slots, id, [](const auto& slot) { return slot->id; });
    if (found == m_slots.end() || !(*found)->isLive) return;
    (*found)->isLive = false;
    --m_live;
    // A running round remembers a position in the list, so erasing now would make it skip a
    // handler.
    if (m_rounds > 0) return;
    const std::unique_ptr<Slot> leaving = std::move(*found); // destroyed when it is off the list, as in Sweep
    m_slots.erase(found);
}

void EventState::Clear()
{
    for (const auto& slot : m_slots) slot->isLive = false;
    m_live = 0;
    Sweep();
}

void EventState::Sweep()
{
    // Rounds can be nested when a handler raises the event again; only the outermost one gets past
    // this check.
    if (m_rounds > 0 || m_live == static_cast<int>(m_slots.size())) return;
    // Takes dead handlers off the list before they are destroyed, since that may run code that changes the list or
    // destroys the event.
    const auto dead = std::stable_partition(m_slots.begin(), m_slots.end(), [](auto& slot) { return slot->isLive; });
    const std::vector<std::unique_ptr<Slot>> leaving(std::make_move_iterator(dead),
                                                     std::make_move_iterator(m_slots.end()));
    m_slots.erase(dead, m_slots.end());
}

// The count is fixed here, which is why handlers added during the round wait for the next one.
EventState::Round::Round(std::shared_ptr<EventState> state)
    : m_state(std::move(state)), m_count(m_state->m_slots.size())
{
    ++m_state->m_rounds;
}

EventState::Round::~Round()
{
    --m_state->m_rounds;
    m_state->Sweep();
}

EventState::Slot* EventState::Round::Next()
{
    while (m_next < m_count) {
        // The list may grow during the call, but that moves only the owning pointers, so `slot`
        // stays valid.
        Slot* slot = m_state->m_slots[m_next++].get();
        if (slot->isLive) return slot;
    }
    return nullptr;
}

Connection::Connection() = default;
Connection::Connection(std::weak_ptr<EventState> event, uint32_t id) : m_event(std::move(event)), m_id(id) {}
Connection::Connection(Connection&& other) noexcept { *this = std::move(other); }
Connection& Connection::operator=(Connection&& other) noexcept
{
    if (this == &other) return *this;
    Disconnect();
    m_event = std::exchange(other.m_event, {});
    m_id = std::exchange(other.m_id, 0);
    return *this;
}
Connection::~Connection() { Disconnect(); }

void Connection::Disconnect()
{
    // The member is emptied first, so a second call, even from within Remove, does nothing.
    if (auto event = std::exchange(m_event, {}).lock()) event->Remove(m_id);
    m_id = 0;
}
Connection::operator bool() const { return !m_event.expired(); }
