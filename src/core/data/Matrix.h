// A table with cells of one type, found by the titles of their row and column.
#pragma once

#include "core/data/Row.h"
#include "core/wiring/ReferenceValue.h"

#include <functional>

class Matrix
{
public:
    explicit Matrix(std::string cellType = "System.String") : type(std::move(cellType)) {}
    void Describe(Fields& f);

    std::string type;
    std::string title;
    std::vector<std::string> columns; // titles of the columns
    std::vector<std::string> rows;    // titles of the rows
    std::vector<Row> cells;           // the cells of each row

    int Count() const { return static_cast<int>(columns.size() * rows.size()); }
    bool Any() const { return !cells.empty(); }

    /// Returns the row's index; -1 if there is no such row.
    int RowIndex(std::string_view rowTitle) const;
    int ColumnIndex(std::string_view columnTitle) const;

    /// Returns the cell's text; empty if there is no such row or column.
    const std::string& Get(std::string_view rowTitle, std::string_view columnTitle) const;
    /// Changes a cell, if there is such a row and column.
    void Set(std::string_view rowTitle, std::string_view columnTitle, const ReferenceValue& value);
    /// Returns the cell's value; null if there is no such cell. References, colours, vectors and truth values are
    /// converted; all others are texts.
    ReferenceValue GetObject(int row, int column) const;
    void SetObject(const ReferenceValue& value, int row, int column);

    // Returns true for the titles of the rows or columns that are wanted. If a title appears several times, the first
    // one counts.
    using Filter = std::function<bool(const std::string& title)>;
    /// Copies the row with this title from `source`. Columns that `source` doesn't have get "0". If `source` has no
    /// such row, nothing happens.
    void AddRow(const std::string& rowTitle, const Matrix& source);
    void AddRow(const std::string& rowTitle, const std::vector<std::string>& values);
    void AddRows(const Matrix& source, const Filter& filter = {});
    std::vector<std::string> GetRow(std::string_view rowTitle) const; // At rest: a tool that edits tables
    void DeleteRow(std::string_view rowTitle);                        // At rest: a tool that edits tables
    void AddColumn(const std::string& columnTitle, const Matrix& source);
    void AddColumn(const std::string& columnTitle, const std::vector<std::string>& values);
    void AddColumns(const Matrix& source, const Filter& filter = {});       // At rest: a tool that edits tables
    std::vector<std::string> GetColumn(std::string_view columnTitle) const; // At rest: a tool that edits tables
    void DeleteColumn(std::string_view columnTitle);                        // At rest: a tool that edits tables
    void Clear();

    /// Fills missing rows and cells with "0".
    void Complete();
};
