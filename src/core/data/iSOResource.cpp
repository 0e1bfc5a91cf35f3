#include "core/data/iSOResource.h"

#include "core/data/ModelContainer.h"
#include "core/data/RecordFiles.h"
#include "engine/base/program/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

static bool IsKey(std::string_view title) { return Text::EqualsIgnoringCase(title, "key"); }

static Json TableToJson(const ModelContainer& table, const FieldType& type, int row);

static Json CellToJson(const ModelContainer& table, int row, const std::string& title, const FieldType& type)
{
    if (auto referred = table.GetReference(row, title))
        return TableToJson(*referred, type, table.GetReferenceIndex(row, title));
    ReferenceValue cell = table.GetObject(row, title);
    return cell.Text().empty() ? Json() : cell.Data();
}

/// Converts a row to JSON. Empty cells are left out, so that their members keep their values.
static Json RowToJson(const ModelContainer& table, const FieldTable& members, int row)
{
    Json record = Json::Object();
    for (const std::string& title : table.columnsName()) {
        const Field* field = IsKey(title) ? nullptr : members.Find(title);
        if (!field || field->isSkipped) continue;
        Json value = CellToJson(table, row, title, *field->type);
        if (!value.IsNull()) record.Set(field->key, std::move(value));
    }
    return record;
}

static Json RowsByKey(const ModelContainer& table, const FieldType& type)
{
    Json map = Json::Object();
    for (int row = 0; row < table.Count(); ++row) {
        ReferenceValue key = table.GetObject(row, "key");
        if (key.IsNull()) continue;
        if (map.Has(key.Text())) {
            Log::Error(table.Name() + " has two rows with the key " + key.Text());
            return {};
        }
        map.Set(key.Text(), TableToJson(table, type.element(), row));
    }
    return map;
}

/// Returns JSON from which a value of the type can be filled; null for types that no table can fill.
static Json TableToJson(const ModelContainer& table, const FieldType& type, int row)
{
    if (type.kind == FieldKind::Record) return RowToJson(table, type.record(), row);
    if (type.kind == FieldKind::Map) return RowsByKey(table, type);
    if (type.kind != FieldKind::List) return {};
    Json list = Json::List();
    for (int item = 0; item < table.Count(); ++item) list.Add(TableToJson(table, type.element(), item));
    return list;
}

bool iSOResource::GetObject(const std::string& path, const MemberPlace& object)
{
    auto table = Resources::Load<ModelContainer>(iResource::WithoutEnding(path));
    if (!table || !object) return false;
    Json data = object.type ? TableToJson(*table, *object.type, 0) : RowToJson(*table, FieldsOf(*object.Object()), 0);
    Result<void> filled = object.FillFrom(data);
    if (!filled) Log::Error(path + ": " + filled.Error());
    return static_cast<bool>(filled);
}

static void SetTable(ModelContainer& table, const FieldType& type, const Json& data, int row);

static void SetRow(ModelContainer& table, const FieldTable& members, const Json& record, int row)
{
    for (const std::string& title : table.columnsName()) {
        const Field* field = IsKey(title) ? nullptr : members.Find(title);
        if (!field || !record.Has(field->key)) continue;
        if (auto referred = table.GetReference(row, title))
            SetTable(*referred, *field->type, record[field->key], table.GetReferenceIndex(row, title));
        else
            table.SetObject(record[field->key], row, title);
    }
}

static void SetTable(ModelContainer& table, const FieldType& type, const Json& data, int row)
{
    if (type.kind == FieldKind::Record) return SetRow(table, type.record(), data, row);
    bool isMap = type.kind == FieldKind::Map;
    if (!isMap && type.kind != FieldKind::List) return;
    for (int item = 0; item < table.Count(); ++item)
        SetTable(table, type.element(), isMap ? data[table.GetObject(item, "key").Text()] : data[item], item);
}

bool iSOResource::SetObject(const MemberPlace& object, const std::string& path)
{
    auto table = Resources::Load<ModelContainer>(iResource::WithoutEnding(path));
    if (!table || !object) return false;
    if (object.type)
        SetTable(*table, *object.type, object.ToJson(), 0);
    else
        SetRow(*table, FieldsOf(*object.Object()), object.ToJson(), 0);
    return true;
}
