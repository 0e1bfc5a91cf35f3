// A packaged table: cells by row and column, each read as a value of its column's type.
#pragma once

#include "core/data/Row.h"
#include "core/wiring/ReferenceValue.h"
#include "engine/data/DataAsset.h"

class Container : public DataAsset
{
public:
    virtual int Count() const = 0;
    virtual bool Any() const = 0;

    /// Returns the cell's value; null if the table has no such cell.
    virtual ReferenceValue GetObject(int row, int column) const = 0;
    virtual void SetObject(const ReferenceValue& value, int row, int column) = 0;
    /// Returns the value in the column with this title.
    virtual ReferenceValue GetObject(int row, std::string_view columnTitle) const = 0;
    virtual void SetObject(const ReferenceValue& value, int row, std::string_view columnTitle) = 0;
};
