#include "engine/base/Heap.h"

static uint64_t NextSerial()
{
    static uint64_t last = 0;
    return ++last;
}

HeapObject::HeapObject() : m_serial(NextSerial()) {}

// A copy is an object of its own: it takes the values, never the identity.
HeapObject::HeapObject(const HeapObject& other) : Described(other), m_serial(NextSerial()) {}
HeapObject& HeapObject::operator=(const HeapObject&) { return *this; }

bool HeapObject::Visit(uint32_t stamp) const
{
    if (m_visitStamp == stamp) return false;
    m_visitStamp = stamp;
    return true;
}
