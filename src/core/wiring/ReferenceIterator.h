// A reference to a list or map: loops over its items, or reads one by index or key.
#pragma once

#include "core/wiring/ReferenceProperty.h"

#include <functional>

class ReferenceIterator : public ReferenceProperty
{
public:
    ReferenceProperty objectIndex{FieldType::INT};

    void Describe(Fields& f);
    bool isValid() const { return ReferenceProperty::isValid() && objectIndex.isValid(); }
    bool IsCollection() const;
    /// Returns the number of items of the list or packaged table.
    int Count() const;
    /// Returns the place of an item; an empty place if the list has no such item.
    MemberPlace Item(int position) const;
    /// Returns the value of the item that objectIndex names, and remembers it.
    ReferenceValue GetIndexedValue(); // At rest: a layout that shows a single item
    /// Calls the function for each item of a list, a map or a packaged table. Rows of a table have no place in memory,
    /// so copies are passed.
    void ForEachItem(const std::function<void(const MemberPlace&)>& callback) const;

private:
    ReferenceValue m_indexed;
};
