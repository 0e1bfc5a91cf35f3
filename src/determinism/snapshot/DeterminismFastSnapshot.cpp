/*
 * Copies the members of objects into columns and writes them back to the same addresses. Begin
 * must come first, since it takes the holds that keep these addresses valid. Each capture then
 * appends a run and its values, and CaptureMet follows the references found on the way until no
 * new object turns up. Restore goes through the same runs in the same order. FreezeSet marks
 * objects to be left out, and HashFrozen uses an ordinary capture to tell whether they changed.
 */
#include "determinism/snapshot/DeterminismFastSnapshot.h"

#include "engine/base/Fnv1a.h"

#include <algorithm>

void DeterminismFastSnapshot::Clear()
{
    m_roots.clear();
    m_runs.clear();
    m_columns.Clear();
    m_unrestorable.clear();
    m_metCount = 0;
    // From here on the captured objects may be freed, so m_runs, which points into them, must be
    // empty by now.
    m_holds.reset();
}

void DeterminismFastSnapshot::Begin()
{
    Clear();
    m_walk.Begin();
    m_holds.emplace();
}

void DeterminismFastSnapshot::Capture(void* place, const StateLayout& layout)
{
    m_runs.push_back({place, &layout});
    m_columns.Write(place, layout, m_walk);
}

void DeterminismFastSnapshot::CaptureMet()
{
    // The size is read anew each time, because Capture can add further objects to the list.
    while (m_metCount < m_walk.Met().size()) {
        Described* object = m_walk.Met()[m_metCount++];
        Capture(object, FieldsOf(*object).Layout());
    }
}

void DeterminismFastSnapshot::CaptureRoot(std::string_view, Described* object)
{
    // Heap objects are left to the walk, which CaptureMet empties. Others are captured here, and
    // the search in m_roots keeps one given twice from being saved twice. Null is ignored.
    if (auto* heapObject = dynamic_cast<HeapObject*>(object)) {
        m_walk.Meet(heapObject);
    } else if (object && std::find(m_roots.begin(), m_roots.end(), object) == m_roots.end()) {
        m_roots.push_back(object);
        Capture(object, FieldsOf(*object).Layout());
    }
    CaptureMet();
}

void DeterminismFastSnapshot::CaptureNamed(std::string_view path, void* owner, const FieldTable& table,
                                           std::string_view name)
{
    const Field* field = table.Find(name);
    if (field && !field->isSkipped) {
        Capture(field->In(owner), field->type->layout());
        CaptureMet();
    } else {
        // A missing or skipped field doesn't stop the capture; it is only listed, for example as
        // "path.name (no such field)".
        m_unrestorable.push_back(std::string(path) + "." + std::string(name) +
                                 (owner == Statics() ? " (no such static)" : " (no such field)"));
    }
}

void DeterminismFastSnapshot::CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name)
{
    CaptureNamed(path, Statics(), statics, name);
}

void DeterminismFastSnapshot::CaptureStatics(std::string_view, const FieldTable& statics)
{
    Capture(Statics(), statics.Layout());
    CaptureMet();
}

void DeterminismFastSnapshot::CaptureFields(std::string_view path, Described* target,
                                            std::initializer_list<std::string_view> names)
{
    if (!target) return;
    for (std::string_view name : names) CaptureNamed(path, target, FieldsOf(*target), name);
}

void DeterminismFastSnapshot::Restore()
{
    m_columns.StartReading();
    for (const Run& run : m_runs) m_columns.Read(run.place, *run.layout);
}

int DeterminismFastSnapshot::ValueCount() const
{
    int count = 0;
    for (const Run& run : m_runs) count += run.layout->valueCount;
    return count;
}

// --- Freezing

bool DeterminismFastSnapshot::FreezeSet::Add(HeapObject* object)
{
    // An object that another set has frozen isn't taken over, so thawing this set leaves it
    // frozen.
    if (!object || object->IsFrozen()) return false;
    object->SetFrozen(true);
    m_objects.push_back(object);
    return true;
}

void DeterminismFastSnapshot::FreezeSet::SetFrozen(bool isFrozen)
{
    for (HeapObject* object : m_objects) object->SetFrozen(isFrozen);
}

uint64_t DeterminismFastSnapshot::HashFrozen(FreezeSet& set)
{
    Begin();
    // Captures leave out frozen objects, so they must be thawed while they are hashed. Afterwards
    // the set is frozen, whatever it was before.
    set.SetFrozen(false);
    for (HeapObject* object : set.m_objects) CaptureRoot({}, object);
    set.SetFrozen(true);
    uint64_t hash = Fnv1a::Hash64(m_columns.Bytes());
    // Assets count by address, not content, so hashes can be compared only within one run of the
    // program.
    for (const auto& asset : m_columns.Assets()) hash = Fnv1a::Step64(hash, reinterpret_cast<uintptr_t>(asset.get()));
    Clear();
    return hash;
}
