#include "services/logging/RecordQueue.h"

#include <bit>
#include <thread>

// Creates twice as many places as needed, so that a thread that is interrupted while it empties one doesn't block
// others.
RecordQueue::RecordQueue(size_t capacity) : m_places(std::bit_ceil(capacity * 2))
{
    for (size_t i = 0; i < m_places.size(); ++i) m_places[i].turn = i;
}

RecordQueue::~RecordQueue()
{
    while (Pop()) continue;
}

void RecordQueue::Push(std::unique_ptr<LogRecord> record)
{
    size_t position = m_pushed.fetch_add(1, std::memory_order_relaxed);
    Place& place = m_places[position & (m_places.size() - 1)];
    while (place.turn.load(std::memory_order_acquire) != position) std::this_thread::yield();
    place.record = record.release();
    place.turn.store(position + 1, std::memory_order_release);
}

std::unique_ptr<LogRecord> RecordQueue::Pop()
{
    size_t position = m_popped.load(std::memory_order_relaxed);
    for (;;) {
        Place& place = m_places[position & (m_places.size() - 1)];
        if (place.turn.load(std::memory_order_acquire) == position + 1) {
            if (!m_popped.compare_exchange_weak(position, position + 1, std::memory_order_relaxed)) continue;
            std::unique_ptr<LogRecord> record(place.record);
            place.turn.store(position + m_places.size(), std::memory_order_release);
            return record;
        }
        if (m_pushed.load(std::memory_order_acquire) == position) return nullptr;
        // tries again, since another thread is still filling this place, or has emptied it already
        std::this_thread::yield();
        position = m_popped.load(std::memory_order_relaxed);
    }
}
