#include "backend/client/BusyCount.h"

#include <utility>

namespace {

int count = 0;
BusyCount::Gate::Kind open = BusyCount::Gate::Kind::Uncounted;

}

int BusyCount::Get() { return count; }

BusyCount::Gate::Gate(Kind kind) : m_kind(kind), m_before(std::exchange(open, kind)) {}
BusyCount::Gate::~Gate() { open = m_before; }

BusyCount::Entry::Entry() : m_counts(open == Gate::Kind::Counted)
{
    if (m_counts && ++count == 1) OnStarted();
}

BusyCount::Entry::Entry(Entry&& other) noexcept : m_counts(std::exchange(other.m_counts, false)) {}

void BusyCount::Entry::Leave()
{
    if (std::exchange(m_counts, false) && --count == 0) OnStopped();
}
