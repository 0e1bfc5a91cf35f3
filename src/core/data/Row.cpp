/*
 * Keeps a row's cells in three parallel lists: a column is either a text in cells, or a link in
 * objectCells with its row number in referenceIndex. The type name that the caller passes decides
 * which list is used and how the text is converted. The lists may be shorter than the table has
 * columns, so access is checked against each list's own length.
 */
#include "core/data/Row.h"

#include "core/data/ModelContainer.h"
#include "core/helpers/IEnumeratorExtension.h"
#include "core/helpers/stringExtension.h"
#include "core/wiring/MemberPlace.h"
#include "core/wiring/ReferenceValue.h"
#include "engine/data/JsonRecords.h"

Row::Row(size_t columnCount) { Resize(columnCount); }

void Row::Describe(Fields& f) { MEMBERS(f, cells, objectCells, referenceIndex); }

void Row::Resize(size_t columnCount)
{
    // Added cells hold "0", which reads as zero in number columns; existing ones keep their text.
    cells.resize(columnCount, "0");
    objectCells.resize(columnCount);
    referenceIndex.resize(columnCount);
}

void Row::Trim(size_t columnCount)
{
    IEnumeratorExtension::Trim(cells, columnCount);
    IEnumeratorExtension::Trim(objectCells, columnCount);
    IEnumeratorExtension::Trim(referenceIndex, columnCount);
}

template <class T> static void RemoveAt(std::vector<T>& list, size_t index)
{
    if (index < list.size()) list.erase(list.begin() + static_cast<ptrdiff_t>(index));
}
void Row::RemoveColumn(size_t column)
{
    RemoveAt(cells, column);
    RemoveAt(objectCells, column);
    RemoveAt(referenceIndex, column);
}

ReferenceValue Row::Read(size_t column, std::string_view typeName) const
{
    // Links are no texts, so they must be handled before the check of cells below.
    if (typeName == objectTypeName)
        return column < objectCells.size()
                   ? ReferenceValue(MemberPlace::Of(const_cast<Row*>(this)->objectCells[column]))
                   : ReferenceValue();
    if (column >= cells.size()) return {};
    const std::string& text = cells[column];
    if (typeName == "Engine.Color") return ToJson(stringExtension::ToColor(text));
    if (typeName == "Engine.Vector3") return ToJson(stringExtension::ToVector(text));
    if (typeName == "System.Boolean") return Json(stringExtension::ToBool(text));
    if (typeName == "System.Int32" || typeName == "Engine.Int") return Json(stringExtension::ToInt(text));
    if (typeName == "System.Int64") return Json(stringExtension::ToInt64(text));
    if (typeName == "System.Single") return Json(stringExtension::ToFloat(text));
    // Other types, such as "Enum:" columns, are returned as the stored text.
    return Json(text);
}

void Row::Write(size_t column, std::string_view typeName, const ReferenceValue& value)
{
    if (typeName == objectTypeName) {
        if (column < objectCells.size()) (void)value.WriteTo(MemberPlace::Of(objectCells[column]));
        return;
    }
    // Writing never adds cells; Resize must have made room for the column before.
    if (column >= cells.size()) return;
    Color color;
    Vec3 vector(0.0f);
    // If the value can't be converted to a color, the last branch stores its text instead. The
    // same holds for vectors.
    if (typeName == "Engine.Color" && value.WriteTo(MemberPlace::Of(color)))
        cells[column] = stringExtension::ToHex(color);
    else if (typeName == "Engine.Vector3" && value.WriteTo(MemberPlace::Of(vector)))
        cells[column] = stringExtension::GetString(vector);
    else
        cells[column] = value.Text();
}
