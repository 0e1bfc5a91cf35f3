// A reference to a list or map whose items are walked, or of which one is read by its index or key.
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
    /// Of a list or a packaged table.
    int Count() const;
    /// Nothing where the list has no such item.
    MemberPlace Item(int position) const;
    /// The one that objectIndex names, kept once it was found.
    ReferenceValue GetIndexedValue();
    /// Of a list, a map or a packaged table, whose rows lie nowhere.
    void ForEachItem(const std::function<void(const MemberPlace&)>& callback) const;

private:
    ReferenceValue m_indexed;
};
