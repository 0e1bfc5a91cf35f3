// One row of a table: a text for each column, and where the column refers to other tables, which of them and its row.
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
    /// All cells "0".
    explicit Row(size_t columnCount);
    explicit Row(std::vector<std::string> texts) : cells(std::move(texts)) {}
    void Describe(Fields& f);

    /// As many cells as there are columns: what is missing is "0" and refers to nothing.
    void Resize(size_t columnCount);
    /// Without the cells behind the last column.
    void Trim(size_t columnCount);
    void RemoveColumn(size_t column);

    /// As the named type has it, "System.Single" or "Engine.Color"; the text itself for any other. Null without a cell.
    ReferenceValue Read(size_t column, std::string_view typeName) const;
    /// Nothing happens where there is no cell.
    void Write(size_t column, std::string_view typeName, const ReferenceValue& value);
};

/// Cells of this type refer to other tables.
inline constexpr const char* objectTypeName = "Engine.Object";
