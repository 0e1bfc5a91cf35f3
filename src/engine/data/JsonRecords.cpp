#include "engine/data/JsonRecords.h"

#include "engine/base/EnumTable.h"
#include "engine/base/TypeName.h"
#include "engine/base/program/Log.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"

#include <cmath>
#include <ranges>
#include <set>

namespace {

constexpr const char* axisNames[] = {"x", "y", "z", "w"};
constexpr const char* channelNames[] = {"r", "g", "b", "a"};

std::unordered_map<std::string_view, HeapObject* (*)(const Json&)>& PtrReaders()
{
    static auto& readers = *new std::unordered_map<std::string_view, HeapObject* (*)(const Json&)>;
    return readers;
}

/// Reads JSON into records, and keeps the path of the current value so that problems can name it.
class Reader
{
public:
    explicit Reader(KeyMatch keys = KeyMatch::Exact, bool isWritten = false) : m_keys(keys), m_isWritten(isWritten) {}
    bool Read(const Json& json, const FieldType& type, void* value);
    bool ReadMembers(const Json& json, const FieldTable& table, void* object);
    const std::string& Problem() const { return m_problem; }
    const Remarks& Told() const { return m_remarks; }

private:
    bool ReadWhole(const Json& json, const FieldType& type, void* value);
    static bool ReadInt(const Json& json, const FieldType& type, void* value);
    static bool ReadFloat(const Json& json, const FieldType& type, void* value);
    static bool ReadFloats(const Json& json, const char* const* names, size_t count, float* values);
    bool ReadList(const Json& json, const FieldType& type, void* list);
    void ReadWhatFits(const Json& json, const FieldType& type, void* list);
    static bool CanRead(const FieldType& type);
    bool ReadMap(const Json& json, const FieldType& type, void* map);
    static bool ReadAsset(const Json& json, const FieldType& type, void* value);
    static void ReadPtr(const Json& json, const FieldType& type, void* value);
    bool ReadAt(std::string place, const Json& json, const FieldType& type, void* value);
    bool ReadMember(const Field& field, const Json::Member& member, void* object);
    bool ReadInAnyCase(const Json& json, const FieldTable& table, const std::set<const Field*>& filled, void* object);
    bool Refuse(std::string_view reason);

    const KeyMatch m_keys;
    const bool m_isWritten; // whether a person wrote the file, so that probable mistakes are reported
    // unknown members that were reported; each is reported once, however many records have it
    std::set<std::pair<const FieldTable*, std::string>> m_unknown;
    std::string m_path;
    std::string m_problem;
    Remarks m_remarks;
};

bool Reader::Refuse(std::string_view reason)
{
    if (m_problem.empty()) m_problem = (m_path.empty() ? "" : m_path + ": ") + std::string(reason);
    return false;
}

bool Reader::ReadAt(std::string place, const Json& json, const FieldType& type, void* value)
{
    size_t length = m_path.size();
    m_path += place;
    bool fits = Read(json, type, value);
    m_path.resize(length);
    return fits;
}

/// Whether the value lies between the first and the last enumerator. Some values in between have no name, but are
/// valid, too.
bool IsAmong(const EnumTable& names, int64_t value)
{
    const auto [least, most] = std::ranges::minmax(names.All() | std::views::values);
    return least <= value && value <= most;
}

/// Reads a bool, which servers write as true, "True" or 1.
std::optional<bool> BoolOf(const Json& json)
{
    if (json.IsText()) return Text::ToBool(json.Text());
    if (json.IsNumber()) return json.Double() != 0.0;
    return json.IsBool() ? std::optional(json.Bool()) : std::nullopt;
}

bool Reader::Read(const Json& json, const FieldType& type, void* value)
{
    if (json.IsNull()) return true;
    switch (type.kind) {
    case FieldKind::Bool:
        if (std::optional<bool> answer = BoolOf(json)) {
            *static_cast<bool*>(value) = *answer;
            return true;
        }
        return Refuse("neither true nor false");
    case FieldKind::Int:
        return ReadWhole(json, type, value);
    case FieldKind::Float:
        return ReadFloat(json, type, value) || Refuse("no number that fits");
    case FieldKind::Text:
        if (!json.IsText() && !json.IsNumber()) return Refuse("no text");
        // servers send ids as texts or as numbers
        *static_cast<std::string*>(value) = json.IsText() ? json.Text() : json.Write();
        return true;
    case FieldKind::Vector:
        return (json.IsText() && SetFromText(type, value, json.Text())) ||
               ReadFloats(json, axisNames, type.size / sizeof(float), static_cast<float*>(value)) ||
               Refuse("no vector");
    case FieldKind::Color:
        return (json.IsText() && SetFromText(type, value, json.Text())) ||
               ReadFloats(json, channelNames, 4, &static_cast<Color*>(value)->r) || Refuse("no colour");
    case FieldKind::Record:
        return json.IsObject() ? ReadMembers(json, type.record(), value) : Refuse("no object");
    case FieldKind::List:
        return json.IsList() ? ReadList(json, type, value) : Refuse("no list");
    case FieldKind::Map:
        return json.IsObject() ? ReadMap(json, type, value) : Refuse("no object");
    case FieldKind::Shared:
        return ReadAsset(json, type, value) || Refuse("no such asset");
    case FieldKind::Ptr:
        ReadPtr(json, type, value);
        return true;
    default:
        return true;
    }
}

bool Reader::ReadWhole(const Json& json, const FieldType& type, void* value)
{
    if (!ReadInt(json, type, value))
        return Refuse(type.names && json.IsText() ? '"' + json.Text() + "\" is no " + TypeName(type.typeName)
                                                  : "no integer that fits");
    if (!m_isWritten) return true;
    const int64_t number = IntOf(type, value);
    if (type.names) return IsAmong(type.names(), number) || Refuse(json.Write() + " is no " + TypeName(type.typeName));
    constexpr int64_t none = -1; // -1 stands for "none" in files; other numbers below 0 are mistakes
    return number >= none || Refuse(json.Write() + " is too little");
}

bool Reader::ReadInt(const Json& json, const FieldType& type, void* value)
{
    if (json.IsText()) return SetFromText(type, value, json.Text());
    if (!json.IsNumber()) return false;
    if (json.IsDouble() && static_cast<double>(json.Int64()) != json.Double()) return false;
    // Passes the number to SetFromText as a text, since that function checks the range for integers of every width. The
    // type is copied without the names of an enumeration, so that a number is accepted.
    FieldType plain = type;
    plain.names = nullptr;
    return SetFromText(plain, value, std::to_string(json.Int64()));
}

bool Reader::ReadFloat(const Json& json, const FieldType& type, void* value)
{
    if (!json.IsNumber()) return json.IsText() && SetFromText(type, value, json.Text());
    if (type.size == sizeof(double)) {
        *static_cast<double*>(value) = json.Double();
        return true;
    }
    if (std::isfinite(json.Float())) *static_cast<float*>(value) = json.Float();
    return std::isfinite(json.Float());
}

bool Reader::ReadFloats(const Json& json, const char* const* names, size_t count, float* values)
{
    if (!json.IsObject() && !(json.IsList() && json.Count() == count)) return false;
    for (size_t i = 0; i < count; ++i) {
        const Json& part = json.IsList() ? json[i] : json[names[i]];
        if (!std::isfinite(part.Float())) return false;
        if (part.IsNumber()) values[i] = part.Float();
    }
    return true;
}

/// Whether objects of this type can be created from JSON. Others stay as they are, alone or in a list.
bool Reader::CanRead(const FieldType& type)
{
    return type.kind != FieldKind::Ptr || PtrReaders().contains(type.typeName);
}

bool Reader::ReadList(const Json& json, const FieldType& type, void* list)
{
    if (!CanRead(type.element())) return true;
    // empties the list, so that its items start with default values; a std::array stays as it is
    (void)type.resize(list, 0);
    if (!type.resize(list, json.Count())) return Refuse("a list of another length");
    bool fits = true;
    size_t filled = 0;
    for (size_t i = 0; i < json.Count(); ++i) {
        void* item = type.at(list, filled);
        fits &= ReadAt("[" + std::to_string(i) + "]", json[i], type.element(), item);
        const bool isMissing =
            type.element().kind == FieldKind::Ptr && !json[i].IsNull() && !static_cast<const AnyPtr*>(item)->Target();
        filled += !isMissing;
    }
    if (filled < json.Count()) (void)type.resize(list, filled);
    return fits;
}

void Reader::ReadWhatFits(const Json& json, const FieldType& type, void* list)
{
    size_t filled = 0;
    for (size_t i = 0; i < json.Count(); ++i) {
        (void)type.resize(list, filled); // drops the bad item, so that the next one starts with default values
        (void)type.resize(list, filled + 1);
        Reader one(m_keys, m_isWritten);
        one.m_unknown = m_unknown;
        if (one.Read(json[i], type.element(), type.at(list, filled)))
            ++filled;
        else
            m_remarks.push_back(m_path + "[" + std::to_string(i) + "] is left out: " + one.Problem());
        m_remarks.insert(m_remarks.end(), one.Told().begin(), one.Told().end());
        m_unknown = std::move(one.m_unknown);
    }
    (void)type.resize(list, filled);
}

bool Reader::ReadMap(const Json& json, const FieldType& type, void* map)
{
    type.clear(map);
    bool fits = true;
    for (const auto& [key, value] : json.AllMembers()) {
        void* place = type.insertText(map, key);
        fits &= place ? ReadAt("[" + key + "]", value, type.element(), place) : Refuse("no key [" + key + "]");
    }
    return fits;
}

/// Reads an asset by its path. Anything else leaves the member unchanged.
bool Reader::ReadAsset(const Json& json, const FieldType& type, void* value)
{
    if (!json.IsText()) return true;
    const std::string& path = json.Text();
    std::shared_ptr<void> asset = path.empty() ? nullptr : Resources::LoadForPointer(type.typeName, path);
    if (asset || path.empty()) type.take(value, asset);
    return asset || path.empty();
}

bool Reader::ReadMember(const Field& field, const Json::Member& member, void* object)
{
    const auto& [key, value] = member;
    const std::string place = (m_path.empty() ? "" : ".") + key;
    if (m_isWritten && value.IsList() && value.Count() == 0)
        m_remarks.push_back(m_path + place + ": an empty list; leave it out instead");
    if (!field.isEachForItself || !value.IsList())
        return field.isSkipped || ReadAt(place, value, *field.type, field.In(object));
    m_path += place;
    ReadWhatFits(value, *field.type, field.In(object));
    m_path.resize(m_path.size() - place.size());
    return true;
}

/// Reads a pointer to a heap object. If there is no such object, the member stays unchanged.
void Reader::ReadPtr(const Json& json, const FieldType& type, void* value)
{
    if (!CanRead(type)) return;
    if (HeapObject* object = PtrReaders().at(type.typeName)(json)) static_cast<AnyPtr*>(value)->SetTarget(object);
}

bool Reader::ReadMembers(const Json& json, const FieldTable& table, void* object)
{
    bool fits = true;
    std::set<const Field*> filled;
    for (const Json::Member& member : json.AllMembers()) {
        const Field* field = table.FindKey(member.first);
        if (!field) {
            if (m_isWritten && m_unknown.emplace(&table, member.first).second)
                m_remarks.push_back(m_path + (m_path.empty() ? "" : ".") + member.first + ": nobody knows this member");
            continue;
        }
        fits &= ReadMember(*field, member, object);
        if (m_keys == KeyMatch::AnyCase) filled.insert(field);
    }
    if (m_keys == KeyMatch::AnyCase) return fits & ReadInAnyCase(json, table, filled, object);
    for (const Field& field : table.All())
        if (field.isRequired && json[field.key].IsNull()) fits = Refuse("no " + field.key);
    return fits;
}

/// Matches keys in upper or lower case, but only for members that the JSON doesn't have under their exact key.
bool Reader::ReadInAnyCase(const Json& json, const FieldTable& table, const std::set<const Field*>& filled,
                           void* object)
{
    bool fits = true;
    for (const Json::Member& member : json.AllMembers())
        for (const Field& field : table.All())
            if (Text::EqualsIgnoringCase(field.key, member.first) && !filled.contains(&field))
                fits &= ReadMember(field, member, object);
    return fits;
}

Json IntToJson(const FieldType& type, const void* value, EnumStyle style)
{
    const int64_t number = IntOf(type, value);
    if (type.names && style == EnumStyle::Names) return type.names().Text(static_cast<int>(number));
    if (type.isSigned || number >= 0) return number;
    // Integers beyond the signed range are kept exactly, as text.
    return std::to_string(static_cast<uint64_t>(number));
}

Json FloatsToJson(const char* const* names, size_t count, const float* values)
{
    Json json = Json::Object();
    for (size_t i = 0; i < count; ++i) json.Set(names[i], values[i]);
    return json;
}

Json MembersToJson(const FieldTable& table, const void* object, EnumStyle style)
{
    Json::Members members;
    for (const Field& field : table.All()) {
        bool isReference = field.type->kind >= FieldKind::Ref;
        if (!field.isSkipped && !isReference)
            members.emplace_back(field.key, ToJson(*field.type, field.In(object), style));
    }
    return members;
}

Json ItemsToJson(const FieldType& type, void* list, EnumStyle style)
{
    Json::Items items;
    for (size_t i = 0, count = type.count(list); i < count; ++i)
        items.push_back(ToJson(type.element(), type.at(list, i), style));
    return items;
}

Json MapToJson(const FieldType& type, void* map, EnumStyle style)
{
    Json::Members members;
    type.forEach(map, [&](const void* key, void* value) {
        Json name = ToJson(type.key(), key, style);
        members.emplace_back(name.IsText() ? name.Text() : name.Write(), ToJson(type.element(), value, style));
    });
    return members;
}

}

Json ToJson(const FieldType& type, const void* value, EnumStyle style)
{
    // the type's functions don't take a const value, since some of them change it; those called here don't
    void* place = const_cast<void*>(value);
    switch (type.kind) {
    case FieldKind::Bool:
        return *static_cast<const bool*>(value);
    case FieldKind::Int:
        return IntToJson(type, value, style);
    case FieldKind::Float:
        if (type.size == sizeof(float)) return *static_cast<const float*>(value);
        return *static_cast<const double*>(value);
    case FieldKind::Text:
        return *static_cast<const std::string*>(value);
    case FieldKind::Vector:
        return FloatsToJson(axisNames, type.size / sizeof(float), static_cast<const float*>(value));
    case FieldKind::Color:
        return FloatsToJson(channelNames, 4, &static_cast<const Color*>(value)->r);
    case FieldKind::Record:
        return MembersToJson(type.record(), value, style);
    case FieldKind::List:
        return ItemsToJson(type, place, style);
    case FieldKind::Map:
        return MapToJson(type, place, style);
    default:
        return {};
    }
}

void RegisterPtrReader(std::string_view typeName, HeapObject* (*read)(const Json& json))
{
    PtrReaders()[typeName] = read;
}

/// Returns whether the value fits the JSON, and why not. Passes all remarks on to the caller, or logs them.
static Result<void> Outcome(const Reader& reader, bool fits, Remarks* remarks)
{
    if (remarks)
        *remarks = reader.Told();
    else
        for (const std::string& one : reader.Told()) Log::Error(one);
    return fits ? Result<void>() : Failure{reader.Problem()};
}

Result<void> FromJson(const Json& json, const FieldType& type, void* value, KeyMatch keys)
{
    Reader reader(keys);
    const bool fits = reader.Read(json, type, value);
    return Outcome(reader, fits, nullptr);
}

Result<void> ReplaceFromJson(const Json& json, const FieldType& type, void* value, Remarks* remarks)
{
    std::shared_ptr<void> changed = Duplicate(type, value);
    Reader reader(KeyMatch::Exact, remarks != nullptr);
    const bool fits = reader.Read(json, type, changed.get());
    if (fits) type.copy(value, changed.get());
    return Outcome(reader, fits, remarks);
}

Json ToJson(const Described& object, EnumStyle style)
{
    return MembersToJson(FieldsOf(const_cast<Described&>(object)), &object, style);
}

Result<void> FromJson(const Json& json, Described& object, Remarks* remarks)
{
    Reader reader(KeyMatch::Exact, remarks != nullptr);
    if (!json.IsObject()) return Failure{"no object"};
    const bool fits = reader.ReadMembers(json, FieldsOf(object), &object);
    return Outcome(reader, fits, remarks);
}

Result<void> ReplaceFromJson(const Json& json, Described& object, Remarks* remarks)
{
    std::vector<std::pair<const Field*, std::shared_ptr<void>>> before;
    for (const Field& field : FieldsOf(object).All())
        if (!field.isSkipped) before.emplace_back(&field, Duplicate(*field.type, field.In(&object)));
    Result<void> filled = FromJson(json, object, remarks);
    if (filled) return filled;
    for (const auto& [field, value] : before) field->type->copy(field->In(&object), value.get());
    return filled;
}
