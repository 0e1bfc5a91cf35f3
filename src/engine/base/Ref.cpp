/*
 * Each living Tracked holds a slot in one table, and a reference stores the slot's index and the
 * object's serial. Slots are reused but serials go on counting, so an old reference no longer
 * matches its slot's next owner.
 */
#include "engine/base/Ref.h"

#include "engine/base/TypeName.h"

#include <string>
#include <vector>

void ThrowMissing(const char* typeName) { throw Missing("an absent reference was used: " + TypeName(typeName)); }

struct Tracked::SlotTable
{
    std::vector<AnyRef::Slot> slots{AnyRef::Slot{}};
    std::vector<uint32_t> free;
    uint32_t lastSerial = 0;

    static SlotTable& Get()
    {
        static auto* table = new SlotTable; // never destroyed, since static objects may use it while they are destroyed
        return *table;
    }
};

constinit AnyRef::Slot AnyRef::s_nobody;
constinit AnyRef::Slot* AnyRef::s_slots = &AnyRef::s_nobody;

Tracked::Tracked()
{
    SlotTable& table = SlotTable::Get();
    if (table.free.empty()) {
        table.free.push_back(static_cast<uint32_t>(table.slots.size()));
        table.slots.emplace_back();
        // Growing the vector may move the slots, so the pointer that references read through must
        // follow.
        AnyRef::s_slots = table.slots.data();
    }
    m_slot = table.free.back();
    table.free.pop_back();
    m_serial = ++table.lastSerial;
    table.slots[m_slot] = {this, m_serial};
}

Tracked::~Tracked() { ForgetRefs(); }

bool Tracked::IsDestroyed() const { return m_slot == 0; }

void Tracked::SetAway(bool isAway)
{
    // No set reference has serial 0, so none matches; the target stays in the slot for
    // TargetEvenAway.
    if (m_slot != 0) AnyRef::s_slots[m_slot].serial = isAway ? 0 : m_serial;
}

Tracked* AnyRef::TargetEvenAway() const
{
    Tracked* target = s_slots[m_slot].target;
    return target && target->m_serial == m_serial ? target : nullptr;
}

void Tracked::ForgetRefs()
{
    // May run before the destructor does; the second call then finds slot 0 and frees nothing
    // twice.
    if (m_slot == 0) return;
    SlotTable& table = SlotTable::Get();
    table.slots[m_slot] = {};
    table.free.push_back(m_slot);
    m_slot = 0;
}
