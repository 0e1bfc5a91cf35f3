// The columns and rows of a table as files hold them. A tool can convert the table to flat text, in which cells hold
// names instead of numbers, and back. Then a column's title also says what its names mean: "kind:Enum.AdditionType"
// holds names of the enumeration AdditionType, "pin:Ref" names of rows in other tables. At rest: such a tool.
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

    /// A function that returns the names of an enumeration; null if it doesn't know the enumeration. The tool that
    /// converts the table provides it.
    using EnumNames = std::function<const EnumTable*(std::string_view enumeration)>;

    // First step to flat text: replaces the numbers of enumerators by their names.
    void ReplaceWithEnumNames(const EnumNames& namesOf);
    /// Replaces references by texts such as "Cradle:Pins.name": the row's name, the other table, and the column with
    /// the names of its rows.
    void ReplaceWithLinkNames();
    void ExtendEngineObjectReference();

    // The functions below convert flat text back.
    /// Copies this table's cells into the columns of `container` that have the same titles, and adds columns and rows
    /// that are missing there. Returns the full titles of columns that refer to other tables.
    std::vector<std::string> Refine(ModelContainer& container, const EnumNames& namesOf) const;
    /// Returns the titles that also say what the column holds, such as "pin:Ref".
    static std::vector<std::string> GetListColumns(const ModelContainer& container);
    static void RefineColumnsType(ModelContainer& container, const EnumNames& namesOf);
};
