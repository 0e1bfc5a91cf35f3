#include "determinism/proof/StateWitness.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/TypeName.h"

#include <algorithm>

static bool IsFrozen(const Described* object)
{
    const auto* heapObject = dynamic_cast<const HeapObject*>(object);
    return heapObject && heapObject->IsFrozen();
}

void StateWitness::StoreValues()
{
    m_items.clear();
    m_met.clear();
    m_columns.Clear();
    m_parts = DeterminismMode::Fight->Parts();
    for (size_t i = 0; i < m_parts.size(); ++i) AddObject({m_parts[i].object, nullptr, i});
    // StoreObject adds items to the list, so this loop can't use iterators
    for (size_t i = 0; i < m_items.size(); ++i) StoreObject(i);
}

bool StateWitness::IsChecked(const Described* object) const { return m_what == Of::Parts || IsFrozen(object); }

/// Adds an object to the list of objects to check, unless it is there already. If only definitions are to be checked,
/// the other objects are added too, since definitions are found through them.
void StateWitness::AddObject(const Item& item)
{
    if (!item.object || (m_what == Of::Parts && IsFrozen(item.object))) return;
    if (m_met.insert(item.object).second) m_items.push_back(item);
}

/// Writes those members of the object that belong to a state, and calls the function after each.
template <class Function> static void Write(Described& object, StateColumns& into, Function function)
{
    HeapWalk unused;
    for (const Field& field : FieldsOf(object).All()) {
        if (field.isSkipped) continue;
        into.Write(field.In(&object), field.type->layout(), unused);
        function(field);
    }
}

void StateWitness::StoreObject(size_t index)
{
    Item& item = m_items[index];
    Described* object = item.object;
    item.bytes = m_columns.Bytes().size();
    item.assets = m_columns.Assets().size();
    if (IsChecked(object)) Write(*object, m_columns, [](const Field&) {});
    for (const Field& field : FieldsOf(*object).All())
        if (!field.isSkipped)
            ForEachPtr(*field.type, field.In(object),
                       [&](AnyPtr& known) { AddObject({known.Target(), &field, index}); });
}

std::optional<std::string> StateWitness::FirstChange() const
{
    StateColumns now;
    for (const Item& item : m_items)
        if (const Field* changed = IsChecked(item.object) ? ChangedMember(item, now) : nullptr)
            return PathOf(item) + "." + changed->name;
    return std::nullopt;
}

template <class List> static bool HasAt(const List& list, size_t place, const List& part)
{
    return place + part.size() <= list.size() &&
           std::equal(part.begin(), part.end(), list.begin() + static_cast<ptrdiff_t>(place));
}

const Field* StateWitness::ChangedMember(const Item& item, StateColumns& now) const
{
    const auto isSame = [&] {
        return HasAt(m_columns.Bytes(), item.bytes, now.Bytes()) &&
               HasAt(m_columns.Assets(), item.assets, now.Assets());
    };
    now.Clear();
    Write(*item.object, now, [](const Field&) {});
    if (isSame()) return nullptr;
    now.Clear();
    const Field* changed = nullptr;
    Write(*item.object, now, [&](const Field& field) {
        if (!changed && !isSame()) changed = &field;
    });
    return changed;
}

std::string StateWitness::PathOf(const Item& item) const
{
    if (item.from) return PathOf(m_items[item.before]) + "." + item.from->name;
    return m_parts[item.before].owner + "/" + TypeName(typeid(*item.object));
}
