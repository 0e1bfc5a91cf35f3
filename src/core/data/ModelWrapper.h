// The columns and rows of a table as files hold them. For tools that edit the game's data as flat text, titles can
// contain a type: "kind:Enum.AdditionType" for a column that holds enumerators by name, "pin:Ref" for one that names
// rows of other tables.
// At rest: such a tool.
#pragma once

#include "core/data/Column.h"
#include "core/data/Row.h"

#include <functional>

struct ModelWrapper
{
    std::vector<Column> columns;
    std::vector<Row> rows;
    std::string path;

    ModelWrapper() = default;
    ModelWrapper(std::vector<Column> columns, std::vector<Row> rows)
        : columns(std::move(columns)), rows(std::move(rows))
    {}
    void Describe(Fields& f);

    /// A function of the tool that returns the names of an enumeration; null if the tool doesn't know it.
    using EnumNames = std::function<const EnumTable*(std::string_view enumeration)>;

    // Converts the table to flat text: writes enumerators by their names.
    void ReplaceWithEnumNames(const EnumNames& namesOf);
    /// Replaces references by texts such as "Cradle:Pins.name": the row's name, the other table, and the column with
    /// the names of its rows.
    void ReplaceWithLinkNames();
    void ExtendEngineObjectReference();

    // Conversion back from flat text
    /// Copies columns and cells by their titles, new ones included. Returns the full titles of columns that refer to
    /// other tables.
    std::vector<std::string> Refine(ModelContainer& container, const EnumNames& namesOf) const;
    /// Returns the titles of columns that contain a type.
    static std::vector<std::string> GetListColumns(const ModelContainer& container);
    static void RefineColumnsType(ModelContainer& container, const EnumNames& namesOf);
};
