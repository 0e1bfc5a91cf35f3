/*
 * Learns from a class's Describe which members and methods it has, and keeps them as a table of
 * names, types and offsets. FieldsOf asks a cache of its thread, then LearnFields, which searches
 * a shared map or builds a FieldTable by running Describe on the given object. The table also
 * holds a flat layout of the members' memory. The remaining functions copy, parse and walk values
 * with the help of their FieldType.
 */
#include "engine/base/Fields.h"

#include "engine/base/EnumTable.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <mutex>
#include <typeinfo>

template <class List, class Part> static auto FindBy(const List& list, Part part, std::string_view text)
{
    for (const auto& entry : list)
        if (entry.*part == text) return &entry;
    // The list inside decltype isn't evaluated, so this works for an empty list as well.
    return static_cast<decltype(&list.front())>(nullptr);
}

const Field* FieldTable::Find(std::string_view name) const { return FindBy(m_fields, &Field::name, name); }
const Field* FieldTable::FindKey(std::string_view key) const { return FindBy(m_fields, &Field::key, key); }
const Method* FieldTable::FindMethod(std::string_view name) const { return FindBy(m_methods, &Method::name, name); }

// Goes down through records and fixed arrays to the single values, adding up offsets from the
// outermost object. Skipped fields are left out together with all they contain.
static void SplitIntoParts(const FieldType& type, ptrdiff_t offset, StateLayout& layout)
{
    // Pointers and actions get an extra entry here and still go through the branches below, so
    // they are also listed as plain or other values.
    if (type.kind == FieldKind::Ptr) layout.pointers.push_back(offset);
    if (type.kind == FieldKind::Action) layout.actions.push_back(offset);
    if (type.kind == FieldKind::Record) {
        for (const Field& field : type.record().All())
            if (!field.isSkipped) SplitIntoParts(*field.type, offset + field.offset, layout);
    } else if (type.fixedCount > 0) {
        // Element i starts i sizes after the first: with elements of 12 bytes, the third one is at
        // offset + 24.
        for (size_t i = 0; i < type.fixedCount; ++i)
            SplitIntoParts(type.element(), offset + static_cast<ptrdiff_t>(i * type.element().size), layout);
    } else if (type.isPlain) {
        layout.plain.push_back({offset, type.size});
        ++layout.valueCount;
    } else {
        layout.others.push_back({offset, &type});
        ++layout.valueCount;
    }
}

/// Joins neighbouring stretches of memory into one.
static void Join(StateLayout& layout)
{
    // Only neighbours in the list are compared, so it must be in order of offset. Stretches of 4
    // bytes at 0 and 4 and of 8 bytes at 12 become 8 bytes at 0 and 8 at 12, with a `plainSize` of
    // 16. Gaps stay out.
    std::sort(layout.plain.begin(), layout.plain.end(), [](auto& a, auto& b) { return a.offset < b.offset; });
    std::vector<StateLayout::Stretch> joined;
    for (const StateLayout::Stretch& next : layout.plain) {
        layout.plainSize += next.size;
        if (!joined.empty() && joined.back().offset + static_cast<ptrdiff_t>(joined.back().size) == next.offset)
            joined.back().size += next.size;
        else
            joined.push_back(next);
    }
    layout.plain = std::move(joined);
}

StateLayout TakenApart(const FieldType& type)
{
    StateLayout layout;
    SplitIntoParts(type, 0, layout);
    Join(layout);
    return layout;
}

// Describe runs first and fills `m_fields` through `fields`. Joining waits until all fields are
// split, since neighbouring stretches may come from different fields.
FieldTable::FieldTable(void* object, void (*describe)(void* object, Fields& f))
{
    Fields fields(object, *this);
    describe(object, fields);
    for (const Field& field : m_fields)
        if (!field.isSkipped) SplitIntoParts(*field.type, field.offset, m_layout);
    Join(m_layout);
}

// Each call returns the same address, which stays valid for the whole run.
void* Statics()
{
    static char origin;
    return &origin;
}

static const FieldTable& LearnFields(Described& object)
{
    static std::mutex lock;
    // Never freed, because the caches of all threads keep plain pointers to the tables.
    static auto& tables = *new std::unordered_map<const std::type_info*, std::unique_ptr<FieldTable>>;
    {
        std::lock_guard guard(lock);
        // typeid gives the class of the actual object, not Described, so each derived class has
        // its own table.
        auto known = tables.find(&typeid(object));
        if (known != tables.end()) return *known->second;
    }
    // Makes the table without a lock, since Describe may ask for the tables of other classes. If two threads make it,
    // the first table is kept.
    auto table =
        std::make_unique<FieldTable>(&object, [](void* one, Fields& f) { static_cast<Described*>(one)->Describe(f); });
    std::lock_guard guard(lock);
    return *tables.try_emplace(&typeid(object), std::move(table)).first->second;
}

const FieldTable& FieldsOf(Described& object)
{
    // A cache entry for one class, found by the address of its type_info. If two classes fall on the same entry, the
    // later one replaces the other.
    struct Seat
    {
        const std::type_info* type;
        const FieldTable* table;
    };
    // One cache per thread, so a hit needs no lock.
    static thread_local std::array<Seat, 2048> seats{};
    const std::type_info& type = typeid(object);
    // Dividing by the pointer size drops low bits that alignment keeps at zero. With 8-byte
    // pointers, the addresses 0x1000 and 0x1010 get seats 512 and 514.
    Seat& seat = seats[reinterpret_cast<uintptr_t>(&type) / sizeof(void*) % seats.size()];
    // The type is compared, so a shared seat costs another search but never gives the wrong table.
    // Describe may come back here and change this seat; the assignment happens after that.
    if (seat.type != &type) seat = {&type, &LearnFields(object)};
    return *seat.table;
}

/// Cuts the first name off the list: " &Card::OnButton_Close, ..." gives "OnButton_Close".
std::string_view Fields::NextName(std::string_view& names)
{
    // The min turns "no comma" into the end of the text, so the last name works like the others.
    size_t end = std::min(names.find(','), names.size());
    std::string_view name = names.substr(0, end);
    names.remove_prefix(std::min(end + 1, names.size()));
    // If none of these characters occurs, npos + 1 is 0 and the whole name is kept.
    return name.substr(name.find_last_of(" &:") + 1);
}

Field& Fields::Add(std::string_view name, const void* member, const FieldType& type, bool isSkipped)
{
    // Measured from the start of the described object, so the offset fits other objects of the
    // same class.
    ptrdiff_t offset = static_cast<const char*>(member) - m_object;
    return m_table.m_fields.emplace_back(Field{std::string(name), std::string(name), offset, &type, isSkipped});
}

void Fields::AddMethod(Method method)
{
    // If a derived class lists a method that its base has listed, the derived one's entry replaces the other.
    std::erase_if(m_table.m_methods, [&](const Method& known) { return known.name == method.name; });
    m_table.m_methods.push_back(std::move(method));
}

// A void pointer can't be deleted, so the type's own `free` goes along as the deleter.
std::shared_ptr<void> Duplicate(const FieldType& type, const void* value) { return {type.duplicate(value), type.free}; }

// Both objects must be of the class that the table describes, since only offsets lead to the
// members.
void CopyFields(const FieldTable& table, void* to, const void* from)
{
    for (const Field& field : table.All())
        if (!field.isSkipped) field.type->copy(field.In(to), field.In(from));
}

// Reads an integer of 1 to 8 bytes. The copy fills the low bytes, which relies on little-endian
// order.
int64_t IntOf(const FieldType& type, const void* value)
{
    uint64_t bits = 0;
    std::memcpy(&bits, value, type.size);
    const int unused = 64 - 8 * static_cast<int>(type.size);
    // Shifting up and back down repeats the sign bit: a signed byte 0xFF moves by 56 bits each way
    // and gives -1, where an unsigned one gives 255.
    return type.isSigned ? static_cast<int64_t>(bits << unused) >> unused : static_cast<int64_t>(bits);
}

template <class T> static bool ParseInto(void* value, std::string_view text)
{
    T parsed{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
    // The whole text must be a number that fits: "12px" fails, and so does "300" for a uint8_t.
    // The value is written only after all checks.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    // from_chars also accepts "inf" and "nan", which are refused here.
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(parsed)) return false;
    *static_cast<T*>(value) = parsed;
    return true;
}

static bool IntFromText(const FieldType& type, void* value, std::string_view text)
{
    // A text that is no known name goes on to the switch, so a plain number is accepted for an
    // enumeration too.
    if (type.names) {
        if (std::optional<int> known = type.names().Value(text)) {
            int number = *known;
            // The number goes through the parser as text to get its range check: a name for 300
            // fails in a field of one byte.
            std::string digits = std::to_string(number);
            FieldType plain = type;
            // Without names, the second call goes straight to the switch and can't recurse again.
            plain.names = nullptr;
            return IntFromText(plain, value, digits);
        }
    }
    switch (type.size) {
    case 1:
        return type.isSigned ? ParseInto<int8_t>(value, text) : ParseInto<uint8_t>(value, text);
    case 2:
        return type.isSigned ? ParseInto<int16_t>(value, text) : ParseInto<uint16_t>(value, text);
    case 4:
        return type.isSigned ? ParseInto<int32_t>(value, text) : ParseInto<uint32_t>(value, text);
    default:
        return type.isSigned ? ParseInto<int64_t>(value, text) : ParseInto<uint64_t>(value, text);
    }
}

static bool VectorFromText(const FieldType& type, void* value, std::string_view text)
{
    // Parts are collected here first, so a bad last part leaves the vector unchanged. There is
    // room for four floats at most.
    float parts[4];
    size_t wanted = type.size / sizeof(float);
    for (size_t i = 0; i < wanted; ++i) {
        size_t comma = text.find(',');
        // A comma must be missing after the last part and nowhere else. For three floats, "1,2"
        // fails at the second part and "1,2,3,4" at the third.
        if ((comma == std::string_view::npos) != (i + 1 == wanted)) return false;
        if (!ParseInto<float>(&parts[i], text.substr(0, comma))) return false;
        text.remove_prefix(comma == std::string_view::npos ? text.size() : comma + 1);
    }
    std::copy_n(parts, wanted, static_cast<float*>(value));
    return true;
}

// Returns false and leaves the value alone if the text doesn't fit the type. Kinds without a case,
// such as lists and records, can't be set from text.
bool SetFromText(const FieldType& type, void* value, std::string_view text)
{
    switch (type.kind) {
    case FieldKind::Bool:
        if (text != "true" && text != "false") return false;
        *static_cast<bool*>(value) = text == "true";
        return true;
    case FieldKind::Int:
        return IntFromText(type, value, text);
    case FieldKind::Float:
        return type.size == sizeof(float) ? ParseInto<float>(value, text) : ParseInto<double>(value, text);
    case FieldKind::Text:
        *static_cast<std::string*>(value) = text;
        return true;
    case FieldKind::Vector:
        return VectorFromText(type, value, text);
    case FieldKind::Color: {
        std::optional<Color> color = Color::Parse(text);
        if (color) *static_cast<Color*>(value) = *color;
        return color.has_value();
    }
    default:
        return false;
    }
}

// Visits all values of one kind inside `value`, going down through records, lists and maps. A
// match isn't searched any further.
template <class Function>
static void ForEachOfKind(FieldKind kind, const FieldType& type, void* value, const Function& function)
{
    if (type.kind == kind) {
        function(value);
    } else if (type.kind == FieldKind::Record) {
        for (const Field& field : type.record().All())
            if (!field.isSkipped) ForEachOfKind(kind, *field.type, field.In(value), function);
    } else if (type.kind == FieldKind::List) {
        // The count is read once, so the function must not shorten the list.
        for (size_t i = 0, count = type.count(value); i < count; ++i)
            ForEachOfKind(kind, type.element(), type.at(value, i), function);
    } else if (type.kind == FieldKind::Map) {
        // Only a map's items are searched, not its keys.
        type.forEach(value, [&](const void*, void* item) { ForEachOfKind(kind, type.element(), item, function); });
    }
}

// Refs kept among the arguments of an Action aren't reached, since an Action isn't entered.
void ForEachRef(const FieldType& type, void* value, const std::function<void(AnyRef&)>& function)
{
    ForEachOfKind(FieldKind::Ref, type, value, [&](void* ref) { function(*static_cast<AnyRef*>(ref)); });
}
void ForEachPtr(const FieldType& type, void* value, const std::function<void(AnyPtr&)>& function)
{
    // The cast from void needs the AnyPtr to lie at the very address of the value.
    ForEachOfKind(FieldKind::Ptr, type, value, [&](void* ptr) { function(*static_cast<AnyPtr*>(ptr)); });
}
