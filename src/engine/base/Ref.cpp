#include "engine/base/Ref.h"

#include "engine/base/TypeName.h"

#include <string>
#include <vector>

namespace {

struct Slot
{
    Tracked* target = nullptr;
    uint32_t serial = 0;
};

// Never destroyed: objects in static storage may still look here while the program ends.
struct SlotTable
{
    std::vector<Slot> slots{Slot{}}; // slot 0 is nobody's
    std::vector<uint32_t> free;
    uint32_t lastSerial = 0;
};
SlotTable& Table()
{
    static SlotTable* table = new SlotTable;
    return *table;
}

}

void ThrowMissing(const char* typeName) { throw Missing("an absent reference was used: " + TypeName(typeName)); }

Tracked::Tracked()
{
    SlotTable& table = Table();
    if (table.free.empty()) {
        table.free.push_back(static_cast<uint32_t>(table.slots.size()));
        table.slots.emplace_back();
    }
    m_slot = table.free.back();
    table.free.pop_back();
    m_serial = ++table.lastSerial;
    table.slots[m_slot] = {this, m_serial};
}

Tracked::~Tracked() { ForgetRefs(); }

bool Tracked::IsDestroyed() const { return m_slot == 0; }

void Tracked::ForgetRefs()
{
    if (m_slot == 0) return;
    SlotTable& table = Table();
    table.slots[m_slot] = {};
    table.free.push_back(m_slot);
    m_slot = 0;
}

AnyRef::AnyRef(const Tracked* target)
{
    if (!target) return;
    m_slot = target->m_slot;
    m_serial = target->m_serial;
}

Tracked* AnyRef::Target() const
{
    const Slot& slot = Table().slots[m_slot];
    return slot.serial == m_serial ? slot.target : nullptr;
}
