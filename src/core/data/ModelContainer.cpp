/*
 * Holds a table that either has rows of its own or shows chosen rows of a shared one. Access by
 * column title goes through Source and SourceRow and so works for both kinds, while access by
 * column number sees only the table's own rows. If the table has a path and a valid protocol,
 * OnLoaded puts the stored cells over the packaged ones, and the destructor writes them back.
 */
#include "core/data/ModelContainer.h"

#include "core/data/ModelWrapper.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <algorithm>

void ModelContainer::Describe(Fields& f)
{
    MEMBERS(f, sharedContainer, columns, rows, sharedRows, syncProtocol, className, path, renderCommon);
    SKIPPED(f, m_isLoaded);
}

void ModelContainer::OnLoaded()
{
    m_isLoaded = true;
    Load();
}

ModelContainer::~ModelContainer()
{
    // Only a table that went through OnLoaded is stored. One that was merely created must not
    // overwrite the stored cells.
    if (m_isLoaded) Save();
}

std::vector<std::string> ModelContainer::columnsName() const
{
    std::vector<std::string> names;
    for (const Column& column : Source().columns) names.push_back(column.title);
    return names;
}

int ModelContainer::Count() const { return static_cast<int>(isShared() ? sharedRows.size() : rows.size()); }

// Translates a row of this table into one of the source: if sharedRows is {4, 7}, Count is 2 and
// row 1 is row 7 of the shared table. An index that the source doesn't have gives null. The
// pointer refers into the list of rows, so it mustn't be kept while that list changes.
const Row* ModelContainer::SourceRow(int row) const
{
    if (row < 0 || row >= Count()) return nullptr;
    auto index = static_cast<size_t>(isShared() ? sharedRows[static_cast<size_t>(row)] : row);
    return index < fRows().size() ? &fRows()[index] : nullptr;
}
int ModelContainer::ColumnIndex(std::string_view title) const
{
    // Case doesn't matter here, unlike in a Matrix: "name" finds the column "Name".
    auto hasTitle = [&](const Column& column) { return Text::EqualsIgnoringCase(column.title, title); };
    auto found = std::find_if(columns.begin(), columns.end(), hasTitle);
    return found == columns.end() ? -1 : static_cast<int>(found - columns.begin());
}

static bool IsInside(const ModelContainer& table, int row, int column)
{
    return row >= 0 && column >= 0 && static_cast<size_t>(row) < table.rows.size() &&
           static_cast<size_t>(column) < table.columns.size();
}

ReferenceValue ModelContainer::GetObject(int row, int column) const
{
    if (!IsInside(*this, row, column)) return {};
    auto index = static_cast<size_t>(column);
    return rows[static_cast<size_t>(row)].Read(index, columns[index].typeString);
}
void ModelContainer::SetObject(const ReferenceValue& value, int row, int column)
{
    // A negative column becomes a very large number here, but it isn't used unless IsInside
    // accepts the original one.
    auto index = static_cast<size_t>(column);
    if (IsInside(*this, row, column)) rows[static_cast<size_t>(row)].Write(index, columns[index].typeString, value);
}

ReferenceValue ModelContainer::GetObject(int row, std::string_view columnTitle) const
{
    const Row* source = SourceRow(row);
    // The column must be looked up in the same table as the row, since a table that shares rows
    // takes its columns from there as well.
    int column = Source().ColumnIndex(columnTitle);
    if (!source || column < 0) return {};
    auto index = static_cast<size_t>(column);
    return source->Read(index, Source().columns[index].typeString);
}
void ModelContainer::SetObject(const ReferenceValue& value, int row, std::string_view columnTitle)
{
    // A table that shares its rows ignores the change, so that it can't alter the rows that others
    // see.
    if (!isShared()) SetObject(value, row, ColumnIndex(columnTitle));
}

template <class T> static T At(const std::vector<T>& list, int index)
{
    // a missing item has the index -1, which becomes a very large number here
    return static_cast<size_t>(index) < list.size() ? list[static_cast<size_t>(index)] : T{};
}
std::shared_ptr<ModelContainer> ModelContainer::GetReference(int row, std::string_view columnTitle) const
{
    const Row* source = SourceRow(row);
    int column = Source().ColumnIndex(columnTitle);
    // An unknown title gives the column -1. At answers that with a default Column here and with a
    // null pointer below, so the result is null without a further check.
    bool canRefer = At(Source().columns, column).typeString == objectTypeName;
    return source && canRefer ? At(source->objectCells, column) : nullptr;
}
int ModelContainer::GetReferenceIndex(int row, std::string_view columnTitle) const
{
    const Row* source = SourceRow(row);
    // A missing row or column also gives 0, so the caller can't tell it from a stored index 0.
    return source ? At(source->referenceIndex, Source().ColumnIndex(columnTitle)) : 0;
}

// Cells are matched by position, not by the titles of their columns, so stored cells only fit
// while the order of rows and columns stays the same. The table keeps its size: of 5 stored rows,
// a table with 3 takes the first 3, and further rows here keep their packaged values.
void ModelContainer::Load()
{
    if (path.empty() || !syncProtocol.isValid()) return;
    std::optional<ModelWrapper> stored = syncProtocol.GetInstance()->GetObject<ModelWrapper>(path);
    // If nothing could be read, the packaged cells stay as they are.
    if (!stored) return;
    for (size_t row = 0; row < std::min(rows.size(), stored->rows.size()); ++row) {
        const std::vector<std::string>& cells = stored->rows[row].cells;
        std::copy_n(cells.begin(), std::min(cells.size(), rows[row].cells.size()), rows[row].cells.begin());
    }
}

void ModelContainer::Save()
{
    // This is the same condition as in Load, so a table without a path or a valid protocol is
    // neither read nor written.
    if (path.empty() || !syncProtocol.isValid()) return;
    for (Row& row : rows) row.Trim(columns.size());
    ModelWrapper stored(columns, rows);
    (void)syncProtocol.GetInstance()->SetObject(MemberPlace::Of(stored), path);
}

// Copies the cells of a row into the text members that have the titles of their columns. Other
// members, and columns without a member, are passed over. The row isn't checked, so it must exist
// in this table's own rows, and the record must be of the type that the field table describes.
void ModelContainer::FillTexts(size_t row, const FieldTable& table, void* record) const
{
    for (size_t column = 0; column < std::min(columns.size(), rows[row].cells.size()); ++column) {
        const Field* field = table.Find(columns[column].title);
        if (field && field->type->kind == FieldKind::Text)
            *static_cast<std::string*>(field->In(record)) = rows[row].cells[column];
    }
}
