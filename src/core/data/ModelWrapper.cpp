/*
 * Turns a table's numbers and links into readable names, and reads such names back. The first half
 * changes this table itself and notes in a converted column's title what its names mean. The
 * second half takes titles apart with Title: Refine merges this table into a ModelContainer, while
 * RefineColumnsType converts one in place. Enumerators become numbers again there, but names of
 * linked rows stay texts, and Refine returns the titles of their columns.
 */
#include "core/data/ModelWrapper.h"

#include "core/data/ModelContainer.h"
#include "core/helpers/stringExtension.h"
#include "engine/base/EnumTable.h"
#include "engine/data/Text.h"

#include <algorithm>

void ModelWrapper::Describe(Fields& f) { MEMBERS(f, columns, rows, path); }

static constexpr std::string_view enumPrefix = "Enum:";

// --- To flat text

void ModelWrapper::ReplaceWithEnumNames(const EnumNames& namesOf)
{
    // The title changes but the type doesn't, so a second call would append the note again. With
    // the type "Enum:AdditionType", the title "kind" becomes "kind:Enum.AdditionType".
    for (size_t i = 0; i < columns.size(); ++i) {
        if (!columns[i].typeString.starts_with(enumPrefix)) continue;
        std::string enumeration = columns[i].typeString.substr(enumPrefix.size());
        columns[i].title += ":Enum." + enumeration;
        const EnumTable* names = namesOf(enumeration);
        for (Row& row : rows) {
            if (i >= row.cells.size()) continue;
            int value = stringExtension::ToInt(row.cells[i]);
            std::string name = names ? names->Text(value) : "";
            // A name is kept only if the table finds a value for it again. Otherwise the cell
            // becomes empty, as do the cells of an enumeration that namesOf doesn't know.
            row.cells[i] = names && names->Value(name) ? name : "";
        }
    }
}

/// Returns the column whose cells serve as names for the rows: the primary one, otherwise the first one with texts,
/// otherwise the first one.
static int NamingColumn(const ModelContainer& table)
{
    auto find = [&](auto fits) {
        auto found = std::find_if(table.columns.begin(), table.columns.end(), fits);
        return found == table.columns.end() ? -1 : static_cast<int>(found - table.columns.begin());
    };
    int primary = find([](const Column& column) { return column.primary; });
    if (primary >= 0) return primary;
    return std::max(0, find([](const Column& column) { return column.typeString == "System.String"; }));
}

void ModelWrapper::ReplaceWithLinkNames()
{
    for (size_t i = 0; i < columns.size(); ++i) {
        if (columns[i].typeString != objectTypeName) continue;
        columns[i].title += ":Ref";
        for (Row& row : rows) {
            const ModelContainer* table = i < row.objectCells.size() ? row.objectCells[i].get() : nullptr;
            // Cells without a link keep their text, although their column is now titled as a
            // reference. Tables without columns are skipped because NamingColumn returns 0 even
            // for them, and there would be no title to read.
            if (!table || table->columns.empty() || i >= row.cells.size()) continue;
            int naming = NamingColumn(*table), index = i < row.referenceIndex.size() ? row.referenceIndex[i] : 0;
            row.cells[i] = table->GetObject(index, naming).Text() + ":" + table->Name() + "." +
                           table->columns[static_cast<size_t>(naming)].title;
        }
    }
}

void ModelWrapper::ExtendEngineObjectReference()
{
    // Clears the links and gives both lists one entry per cell. ReplaceWithLinkNames must run
    // before this, since it takes its names from these links.
    for (Row& row : rows) {
        row.objectCells.assign(row.cells.size(), nullptr);
        row.referenceIndex.assign(row.cells.size(), 0);
    }
}

// --- And back

namespace {

/// The parts of a title such as "kind:Enum.AdditionType".
struct Title
{
    // The members are computed from each other, so they must stay declared in this order.
    // "pin:Ref" gives the name "pin" and the note "Ref"; a title without a colon is all name.
    explicit Title(const std::string& whole)
        : name(whole.substr(0, whole.find(':'))), hasNote(name.size() < whole.size()),
          note(hasNote ? whole.substr(name.size() + 1) : "")
    {}
    bool IsEnum() const { return note.starts_with("Enum"); }
    std::string TypeString() const
    {
        // In "Enum.AdditionType" the point is at 4, so the text from 5 on is used, which gives
        // "Enum:AdditionType". Without a point, min selects the last character, and the
        // enumeration's name is empty.
        return IsEnum() ? std::string(enumPrefix) + note.substr(std::min(note.find('.'), note.size() - 1) + 1)
                        : objectTypeName;
    }

    std::string name;
    bool hasNote;
    std::string note;
};

/// Returns the name's position in its enumeration; -1 if it isn't there.
std::string PositionOf(const std::string& name, const std::string& typeString, const ModelWrapper::EnumNames& namesOf)
{
    const EnumTable* names = namesOf(std::string_view(typeString).substr(enumPrefix.size()));
    if (!names) return "-1";
    auto isIt = [&](const auto& known) { return known.first == name; };
    auto found = std::find_if(names->All().begin(), names->All().end(), isIt);
    return std::to_string(found == names->All().end() ? -1 : found - names->All().begin());
}

}

std::vector<std::string> ModelWrapper::GetListColumns(const ModelContainer& container)
{
    std::vector<std::string> titles;
    for (const Column& column : container.columns)
        if (Title(column.title).hasNote) titles.push_back(column.title);
    return titles;
}

// Removes the notes from the titles, so a second call changes nothing. GetListColumns finds
// columns only by these notes and must be called earlier.
void ModelWrapper::RefineColumnsType(ModelContainer& container, const EnumNames& namesOf)
{
    for (size_t i = 0; i < container.columns.size(); ++i) {
        Column& column = container.columns[i];
        Title title(column.title);
        if (!title.hasNote) continue;
        column.title = title.name;
        column.typeString = title.TypeString();
        if (!title.IsEnum()) continue;
        for (Row& row : container.rows)
            if (i < row.cells.size()) row.cells[i] = PositionOf(row.cells[i], column.typeString, namesOf);
    }
}

/// Returns the index of the container's column with that title, which is added if it is missing.
static size_t ColumnFor(ModelContainer& container, const Title& title, const Column& original)
{
    auto hasName = [&](const Column& column) { return column.title == title.name; };
    auto found = std::find_if(container.columns.begin(), container.columns.end(), hasName);
    if (found != container.columns.end()) return static_cast<size_t>(found - container.columns.begin());
    Column& column = container.columns.emplace_back(original);
    column.title = title.name;
    if (title.hasNote) column.typeString = title.TypeString();
    column.additionType = AdditionType::attribute;
    // Rows must grow with the columns, since Refine writes to the returned index in them.
    for (Row& row : container.rows) row.Resize(container.columns.size());
    return container.columns.size() - 1;
}

std::vector<std::string> ModelWrapper::Refine(ModelContainer& container, const EnumNames& namesOf) const
{
    std::vector<std::string> references;
    for (size_t i = 0; i < columns.size(); ++i) {
        Title title(columns[i].title);
        size_t column = ColumnFor(container, title, columns[i]);
        if (title.hasNote && !title.IsEnum()) references.push_back(columns[i].title);
        while (container.rows.size() < rows.size()) container.rows.emplace_back(container.columns.size());
        // The container's type decides, not the title: names are also converted if the column
        // already was an enumeration there.
        const std::string& type = container.columns[column].typeString;
        for (size_t row = 0; row < rows.size(); ++row) {
            if (i >= rows[row].cells.size()) continue;
            const std::string& text = rows[row].cells[i];
            container.rows[row].cells[column] = type.starts_with(enumPrefix) ? PositionOf(text, type, namesOf) : text;
        }
    }
    return references;
}
