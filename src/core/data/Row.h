// One row of a table: a text for each column, and for columns that refer to other tables, the table and its row.
#pragma once

#include <memory>
#include <string>
#include <vector>

class Fields;
class ModelContainer;
class ReferenceValue;

struct Row
{
    std::vector<std::string> cells;
    std::vector<std::shared_ptr<ModelContainer>> objectCells;
    std::vector<int> referenceIndex;

    Row() = default;
    /// Creates a row of "0" cells.
    explicit Row(size_t columnCount);
    explicit Row(std::vector<std::string> texts) : cells(std::move(texts)) {}
    void Describe(Fields& f);

    /// Sets the number of cells: new ones are "0" and refer to nothing.
    void Resize(size_t columnCount);
    /// Removes the cells after the last column.
    void Trim(size_t columnCount);
    void RemoveColumn(size_t column);

    /// Returns the cell as a value of the type, such as "System.Single" or "Engine.Color"; as text if the type is
    /// unknown. Null if there is no such cell.
    ReferenceValue Read(size_t column, std::string_view typeName) const;
    /// Writes the cell's value, if there is such a cell.
    void Write(size_t column, std::string_view typeName, const ReferenceValue& value);
};

/// Type of columns whose cells refer to other tables.
inline constexpr const char* objectTypeName = "Engine.Object";
