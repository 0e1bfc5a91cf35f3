/*
 * Treats the member at the end of the reference's path as a list or map whose items can be
 * counted, fetched and walked. The member's field type supplies the functions for that, so no item
 * class is needed here. FindMember looks the member up again at each call, and the places of items
 * point into the collection itself, so they hold only until it changes.
 */
#include "core/wiring/ReferenceIterator.h"

#include "core/data/ModelContainer.h"
#include "engine/base/Fields.h"

void ReferenceIterator::Describe(Fields& f)
{
    ReferenceProperty::Describe(f);
    MEMBERS(f, objectIndex);
    SKIPPED(f, m_indexed);
}

static bool Is(const MemberPlace& place, FieldKind kind) { return place && place.type && place.type->kind == kind; }

bool ReferenceIterator::IsCollection() const
{
    MemberPlace member = FindMember();
    return Is(member, FieldKind::List) || Is(member, FieldKind::Map) || GetTable();
}

int ReferenceIterator::Count() const
{
    if (GetTable()) return GetTable()->Count();
    MemberPlace list = FindMember();
    return Is(list, FieldKind::List) ? static_cast<int>(list.type->count(list.value)) : 0;
}

MemberPlace ReferenceIterator::Item(int position) const
{
    MemberPlace list = FindMember();
    if (!Is(list, FieldKind::List) || position < 0) return {};
    auto index = static_cast<size_t>(position);
    if (index >= list.type->count(list.value)) return {};
    return {&list.type->element(), list.type->at(list.value, index), list.owner};
}

// An index of 2 picks the third item of a list. In a map it picks the entry whose key reads "2",
// since keys are compared by their text. A null result isn't kept, so the next call searches
// again.
ReferenceValue ReferenceIterator::GetIndexedValue()
{
    if (!m_indexed.IsNull()) return m_indexed;
    ReferenceValue wanted = objectIndex.GetValue();
    int position = -1;
    if (wanted.AsArgument().To(position)) m_indexed = ReferenceValue(Item(position));
    MemberPlace map = FindMember();
    if (!Is(map, FieldKind::Map)) return m_indexed;
    map.type->forEach(map.value, [&](const void* key, void* value) {
        ReferenceValue name(MemberPlace{&map.type->key(), const_cast<void*>(key), {}});
        if (name.Text() == wanted.Text()) m_indexed = ReferenceValue(MemberPlace{&map.type->element(), value, {}});
    });
    return m_indexed;
}

void ReferenceIterator::ForEachItem(const std::function<void(const MemberPlace&)>& callback) const
{
    MemberPlace collection = FindMember();
    for (int i = 0, count = Count(); i < count; ++i) callback(Item(i));
    // Count gives 0 for a map, so the loop above has passed none of its items.
    if (Is(collection, FieldKind::Map))
        collection.type->forEach(collection.value, [&](const void*, void* value) {
            callback({&collection.type->element(), value, collection.owner});
        });
}
