// The state of a whole fight at one step, in memory: the members of every object that can be reached from its roots.
// They are restored into the same objects, so while a state is kept, no heap object and no destroyed component is
// freed.
#pragma once

#include "determinism/snapshot/IDeterminismSnapshot.h"
#include "determinism/snapshot/StateColumns.h"
#include "engine/scene/Loop.h"

#include <cstdint>
#include <optional>

class DeterminismFastSnapshot : public IDeterminismSnapshot
{
public:
    /// Objects that don't change during a fight. While they are frozen, states leave them out.
    class FreezeSet
    {
    public:
        /// Freezes an object. Returns false if it is null, or frozen already.
        bool Add(HeapObject* object);
        int Count() const { return static_cast<int>(m_objects.size()); }
        void SetFrozen(bool isFrozen);

    private:
        friend class DeterminismFastSnapshot;
        std::vector<HeapObject*> m_objects;
    };

    /// Removes the saved state. Its memory is kept for the next one.
    void Clear();
    /// Removes the saved state, and prepares for saving the next one.
    void Begin();
    void CaptureRoot(std::string_view path, Described* object) override;
    void CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name) override;
    void CaptureStatics(std::string_view path, const FieldTable& statics) override;
    void CaptureFields(std::string_view path, Described* target,
                       std::initializer_list<std::string_view> names) override;
    void Restore() override;

    int NodeCount() const override { return static_cast<int>(m_roots.size() + m_metCount); }
    int ValueCount() const override;
    const std::vector<std::string>& Unrestorable() const override { return m_unrestorable; }

    /// Returns a hash of the objects in `set` and of everything they refer to, which shows whether they have changed.
    /// Removes the saved state.
    uint64_t HashFrozen(FreezeSet& set);

private:
    /// Where values were read, and their types. The values themselves stand in m_columns, in the order of these
    /// records.
    struct Run
    {
        void* place;
        const StateLayout* layout;
    };
    void Capture(void* place, const StateLayout& layout);
    void CaptureMet(); // saves all objects to which saved values refer, and all to which these objects refer in turn
    void CaptureNamed(std::string_view path, void* owner, const FieldTable& table, std::string_view name);

    HeapWalk m_walk;
    size_t m_metCount = 0; // number of the found objects that are saved already
    std::vector<Described*> m_roots;
    std::vector<Run> m_runs;
    StateColumns m_columns;
    std::vector<std::string> m_unrestorable;
    struct Holds
    {
        Heap::Hold objects;
        Loop::MemoryHold components;
    };
    std::optional<Holds> m_holds;
};
