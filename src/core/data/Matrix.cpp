/*
 * Keeps a table as three lists: column titles, row titles, and the cells of each row. Only the
 * position links a title with its cells, so whatever adds or deletes a row or column must change
 * both. Access by title looks up the index, checks it with IsInside and leaves the conversion of
 * the text to Row. Complete makes the cells fit the titles again.
 */
#include "core/data/Matrix.h"

#include "engine/base/Fields.h"

#include <algorithm>

void Matrix::Describe(Fields& f) { MEMBERS(f, type, title, columns, rows, cells); }

static int IndexOf(const std::vector<std::string>& titles, std::string_view title)
{
    auto found = std::find(titles.begin(), titles.end(), title);
    return found == titles.end() ? -1 : static_cast<int>(found - titles.begin());
}
int Matrix::RowIndex(std::string_view rowTitle) const { return IndexOf(rows, rowTitle); }
int Matrix::ColumnIndex(std::string_view columnTitle) const { return IndexOf(columns, columnTitle); }

// The lists are public and come from data, so their lengths may differ, and the shorter one
// counts: with 3 row titles and 2 rows of cells, row 2 is refused. The index -1 of an unknown
// title is refused, too.
static bool IsInside(const Matrix& matrix, int row, int column)
{
    return row >= 0 && column >= 0 && static_cast<size_t>(row) < std::min(matrix.rows.size(), matrix.cells.size()) &&
           static_cast<size_t>(column) < matrix.columns.size();
}
const std::string& Matrix::Get(std::string_view rowTitle, std::string_view columnTitle) const
{
    // The result is a reference, so the empty text must outlive the call.
    static const std::string none;
    int row = RowIndex(rowTitle), column = ColumnIndex(columnTitle);
    if (!IsInside(*this, row, column)) return none;
    const std::vector<std::string>& texts = cells[static_cast<size_t>(row)].cells;
    // A row may have fewer cells than there are columns as long as Complete hasn't run.
    return static_cast<size_t>(column) < texts.size() ? texts[static_cast<size_t>(column)] : none;
}
void Matrix::Set(std::string_view rowTitle, std::string_view columnTitle, const ReferenceValue& value)
{
    SetObject(value, RowIndex(rowTitle), ColumnIndex(columnTitle));
}

static bool IsMoreThanText(const std::string& type)
{
    return type == objectTypeName || type == "Engine.Color" || type == "Engine.Vector3" || type == "System.Boolean";
}

ReferenceValue Matrix::GetObject(int row, int column) const
{
    if (!IsInside(*this, row, column)) return {};
    // Only reading replaces the type of other cells. SetObject passes on the matrix's own type, so
    // a number is written by its type but read as text.
    return cells[static_cast<size_t>(row)].Read(static_cast<size_t>(column), IsMoreThanText(type) ? type : "");
}
void Matrix::SetObject(const ReferenceValue& value, int row, int column)
{
    if (IsInside(*this, row, column)) cells[static_cast<size_t>(row)].Write(static_cast<size_t>(column), type, value);
}

// Gives "0" only if the source lacks the row or the column. A row that is too short gives an empty
// text instead, since that comes from Get.
static std::string CellOf(const Matrix& source, const std::string& row, const std::string& column)
{
    bool hasCell = source.RowIndex(row) >= 0 && source.ColumnIndex(column) >= 0;
    return hasCell ? source.Get(row, column) : "0";
}

void Matrix::AddRow(const std::string& rowTitle, const Matrix& source)
{
    // Without this check, an unknown title would add a row full of "0".
    if (source.RowIndex(rowTitle) < 0) return;
    std::vector<std::string> values;
    for (const std::string& column : columns) values.push_back(CellOf(source, rowTitle, column));
    AddRow(rowTitle, values);
}
void Matrix::AddRow(const std::string& rowTitle, const std::vector<std::string>& values)
{
    // With 3 columns, 5 values lose their last two, while 2 values leave the third cell as the new
    // row made it. Titles and cells must have equal lengths beforehand, or the new title and its
    // cells end up at different indices.
    Row& row = cells.emplace_back(columns.size());
    std::copy_n(values.begin(), std::min(values.size(), columns.size()), row.cells.begin());
    rows.push_back(rowTitle);
}
void Matrix::AddRows(const Matrix& source, const Filter& filter)
{
    // The source must be another matrix, since AddRow appends to the list of titles that this loop
    // would be walking through.
    for (const std::string& row : source.rows)
        if (!filter || filter(row)) AddRow(row, source);
}
std::vector<std::string> Matrix::GetRow(std::string_view rowTitle) const
{
    // a missing row has the index -1, which becomes a very large number here
    auto row = static_cast<size_t>(RowIndex(rowTitle));
    return row < cells.size() ? cells[row].cells : std::vector<std::string>();
}
void Matrix::DeleteRow(std::string_view rowTitle)
{
    int row = RowIndex(rowTitle);
    if (row <= 0 || static_cast<size_t>(row) >= cells.size()) return;
    rows.erase(rows.begin() + row);
    cells.erase(cells.begin() + row);
}

void Matrix::AddColumn(const std::string& columnTitle, const Matrix& source)
{
    if (source.ColumnIndex(columnTitle) < 0) return;
    std::vector<std::string> values;
    for (const std::string& row : rows) values.push_back(CellOf(source, row, columnTitle));
    AddColumn(columnTitle, values);
}
void Matrix::AddColumn(const std::string& columnTitle, const std::vector<std::string>& values)
{
    // The title must be added first: Complete then widens every row to the new number of columns,
    // so that back() is the new cell. With 2 columns before, that is the cell with index 2. Rows
    // without a value keep the filler.
    columns.push_back(columnTitle);
    Complete();
    for (size_t row = 0; row < std::min(cells.size(), values.size()); ++row) cells[row].cells.back() = values[row];
}
void Matrix::AddColumns(const Matrix& source, const Filter& filter)
{
    for (const std::string& column : source.columns)
        if (!filter || filter(column)) AddColumn(column, source);
}
std::vector<std::string> Matrix::GetColumn(std::string_view columnTitle) const
{
    auto column = static_cast<size_t>(ColumnIndex(columnTitle));
    std::vector<std::string> values;
    // Rows that are too short are left out, so an index in the result is the row's index only if
    // the matrix is complete. For an unknown title, the index is larger than any row, and the
    // result is empty.
    for (const Row& row : cells)
        if (column < row.cells.size()) values.push_back(row.cells[column]);
    return values;
}
void Matrix::DeleteColumn(std::string_view columnTitle)
{
    int column = ColumnIndex(columnTitle);
    if (column <= 0) return;
    columns.erase(columns.begin() + column);
    for (Row& row : cells) row.RemoveColumn(static_cast<size_t>(column));
}

// The type and the title of the matrix stay, so it can be filled again with cells of the same
// type.
void Matrix::Clear()
{
    rows.clear();
    columns.clear();
    cells.clear();
}

void Matrix::Complete()
{
    // The titles decide: rows of cells beyond the last row title are dropped, not just missing
    // ones added.
    cells.resize(rows.size());
    for (Row& row : cells) row.Resize(columns.size());
}
