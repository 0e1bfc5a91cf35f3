// Remembers what the parts of a fight hold at the end of a step, with all that they know, whether a saved state covers
// it or not. After going back to that step it names what was not put back.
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
        Definitions // frozen objects, which nothing may change
    };
    StateWitness() = default;
    explicit StateWitness(Of what) : m_what(what) {}

    void Look();
    /// What holds something else now, such as "p2/PhysicsScript.horizontalForce".
    std::optional<std::string> FirstChange() const;

private:
    struct Item
    {
        Described* object;
        const Field* from; // what has led to it, of the item before; null for a part
        size_t before;     // an item, or the part
        size_t bytes = 0;  // where its values begin
        size_t assets = 0;
    };
    bool IsLookedAt(const Described* object) const;
    void Meet(const Item& item);
    void TakeIn(size_t index);
    /// Null where none has. The columns only lend their memory.
    const Field* ChangedMember(const Item& item, StateColumns& now) const;
    std::string PathOf(const Item& item) const;

    Of m_what = Of::Parts;
    std::vector<IDeterministicFight::Part> m_parts;
    std::vector<Item> m_items;
    std::unordered_set<const Described*> m_met;
    StateColumns m_columns;
};
