// Remembers all values in the parts of a fight at the end of a step, including those that saved states miss. After that
// step is restored, it names a value that wasn't brought back.
#pragma once

#include "determinism/run/IDeterministicFight.h"
#include "determinism/snapshot/StateColumns.h"

#include <optional>
#include <unordered_set>

class StateWitness
{
public:
    enum class Of : int
    {
        Parts,
        Definitions // objects that no step may change, such as the fighters' basic moves
    };
    StateWitness() = default;
    explicit StateWitness(Of what) : m_what(what) {}

    void StoreValues();
    /// Returns the name of the first value that has changed, such as "p2/PhysicsScript.horizontalForce"; absent if none
    /// has.
    std::optional<std::string> FirstChange() const;

private:
    struct Item
    {
        Described* object;
        const Field* from; // the field through which the object was found; null if it is one of m_parts
        // where the object was found: index in m_items of the object that has the field `from`; if `from` is null,
        // index in m_parts
        size_t before;
        size_t bytes = 0; // where the object's values begin in the bytes of m_columns
        size_t assets = 0;
    };
    bool IsChecked(const Described* object) const;
    void AddObject(const Item& item);
    void StoreObject(size_t index);
    /// Returns the object's first member that has changed; null if none has. `now` is only passed so that its memory
    /// can be reused.
    const Field* ChangedMember(const Item& item, StateColumns& now) const;
    std::string PathOf(const Item& item) const;

    Of m_what = Of::Parts;
    std::vector<IDeterministicFight::Part> m_parts;
    std::vector<Item> m_items;
    std::unordered_set<const Described*> m_met;
    StateColumns m_columns;
};
