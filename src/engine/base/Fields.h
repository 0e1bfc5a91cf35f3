// A class lists its members once, in Describe; everything that saves, copies, compares, fills or calls them by name is
// a loop over the flat table made from that list.
//
//     void Card::Describe(Fields& f)
//     {
//         f("m_id", m_id).Key("id");                       // its key in JSON, where that differs
//         MEMBERS(f, m_tier, m_link, labelName);           // any number under the names that the code has
//         MEMBERS(f, &Card::OnButton_Close, &Card::Flash); // methods that can be called by name
//         SKIPPED(f, m_cache, m_callback);                 // no part of the state
//     }
//
// Records that nobody shares have the same function without `virtual`.
#pragma once

#include "engine/base/Action.h"
#include "engine/base/Argument.h"
#include "engine/base/Color.h"
#include "engine/base/Described.h"
#include "engine/base/Enum.h"
#include "engine/base/Heap.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <unordered_map>
#include <vector>

class FieldTable;
class Routine;
struct StateLayout;

enum class FieldKind : uint8_t
{
    Bool,
    Int,    // integers of any width (see size and isSigned), and enumerations
    Float,  // float or double, see size
    Text,   // std::string
    Vector, // Vec2, Vec3, Vec4 or Quat: size / 4 floats
    Color,
    Record, // a struct with a Describe of its own
    List,   // std::vector or std::array
    Map,    // std::map or OrderedMap
    Ref,    // a Ref<T>
    Ptr,    // a Ptr<T>
    Action,
    Shared, // a shared_ptr, such as an asset: copied and compared by identity
    Opaque, // a member that was listed with Skip, and isn't part of the state
};

/// What can be done with values of one type. One constant per type.
struct FieldType
{
    FieldKind kind = FieldKind::Opaque;
    uint32_t size = 0;
    bool isSigned = false;
    bool isPlain = false; // whether a value is nothing but its own bytes: a number, vector, reference or action
    const char* typeName = "";
    const EnumTable& (*names)() = nullptr;    // for an Int that is an enumeration: returns the names of its enumerators
    const StateLayout& (*layout)() = nullptr; // where the parts of a value of this type lie in memory, for saved states
    const FieldTable& (*record)() = nullptr;  // the members of a Record
    void (*construct)(void* memory) = nullptr;          // creates a Record
    void (*destroy)(void* record) = nullptr;            // destroys a Record
    const FieldType& (*element)() = nullptr;            // type of the values in a List or Map
    size_t fixedCount = 0;                              // length of a List that is a std::array; 0 for a std::vector
    size_t (*count)(const void* list) = nullptr;        // number of values in a List or Map
    bool (*resize)(void* list, size_t count) = nullptr; // resizes a List; false if it is a std::array of another size
    void* (*at)(void* list, size_t index) = nullptr;    // returns the address of a value in a List
    const FieldType& (*key)() = nullptr;                // type of the keys of a Map
    // calls the function for each entry of a Map
    void (*forEach)(void* map, const std::function<void(const void* key, void* value)>&) = nullptr;
    void* (*insert)(void* map, const void* key) = nullptr; // adds a key to a Map, and returns the address of its value
    // adds a key to a Map, given as text; null if the text can't be such a key
    void* (*insertText)(void* map, std::string_view key) = nullptr;
    void (*clear)(void* map) = nullptr;                          // empties a Map
    std::shared_ptr<void> (*share)(const void* field) = nullptr; // returns the asset to which a Shared points
    // makes a Shared point to this asset, which `share` has returned before
    void (*take)(void* field, std::shared_ptr<void> asset) = nullptr;
    // whether a Ref may point to the target, which must have the right class
    bool (*accepts)(const Tracked* target) = nullptr;
    void (*copy)(void* to, const void* from) = nullptr;
    void* (*duplicate)(const void* value) = nullptr;
    void (*free)(void* duplicate) = nullptr;
};
/// Copies the value into memory of its own.
std::shared_ptr<void> Duplicate(const FieldType& type, const void* value);

struct Field
{
    std::string name;
    std::string key;      // the member's name in JSON
    ptrdiff_t offset = 0; // distance in bytes from the start of the object for which FieldsOf was called
    const FieldType* type = nullptr;
    bool isSkipped = false;
    bool isSetByCode = false;
    bool isOwned = false; // for a Ptr: whether the object to which it points is copied along with this one
    bool isEachForItself = false;
    bool isRequired = false;

    void* In(void* object) const { return static_cast<char*>(object) + offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

/// A method that can be called by name. If there are more arguments than it has parameters, the last ones are left out.
class Method
{
public:
    using Arguments = std::span<const Argument>;

    template <class C, class R, class... A> Method(std::string_view methodName, R (C::*method)(A...));

    /// Calls the method. False when an argument is missing, or has another type than the method wants.
    bool Call(Described& object, Arguments arguments) const { return m_call(*this, object, arguments, nullptr); }
    bool IsRoutine() const { return m_isRoutine; }
    /// Calls a method that is a routine, and returns the routine.
    template <class R = Routine> R Start(Described& object, Arguments arguments) const
    {
        R routine;
        m_call(*this, object, arguments, &routine);
        return routine;
    }

    std::string name;
    size_t argumentCount;

private:
    /// `routine` is where the routine that the method returns is put; null if the caller doesn't want it.
    template <class C, class R, class... A>
    static bool CallAs(const Method& method, Described& object, Arguments arguments, void* routine);

    bool (*m_call)(const Method&, Described&, Arguments, void* routine);
    std::array<std::byte, 16> m_method{}; // a pointer to the method
    bool m_isRoutine;
};

/// Where a type's values lie in memory, for saved states. Neighbouring members that can be copied byte by byte form one
/// stretch; all other members are listed one by one. Skipped members are left out.
struct StateLayout
{
    struct Stretch
    {
        ptrdiff_t offset;
        size_t size;
    };
    struct Place
    {
        ptrdiff_t offset;
        const FieldType* type;
    };
    std::vector<Stretch> plain; // stretches of numbers, vectors, references and actions, which are copied byte by byte
    size_t plainSize = 0;       // size of all stretches in `plain` together, in bytes
    // offsets of the Ptrs, in declaration order: saved states may include what they point to
    std::vector<ptrdiff_t> pointers;
    std::vector<ptrdiff_t> actions; // offsets of the Actions, which refer to objects, too
    std::vector<Place> others;      // texts, lists, maps and shared assets, in declaration order
    int valueCount = 0;             // number of values in `plain` and `others`
};

/// The members of one class, in declaration order, those of its bases first.
class FieldTable
{
public:
    /// Lists the members that `describe` names for the object.
    FieldTable(void* object, void (*describe)(void* object, Fields& f));
    const std::vector<Field>& All() const { return m_fields; }
    const StateLayout& Layout() const { return m_layout; }
    const std::vector<Method>& Methods() const { return m_methods; }
    const Field* Find(std::string_view name) const;
    const Field* FindKey(std::string_view key) const;
    const Method* FindMethod(std::string_view name) const;

private:
    friend class Fields;
    std::vector<Field> m_fields;
    std::vector<Method> m_methods;
    StateLayout m_layout;
};

template <class T> const FieldType& FieldTypeOf();

/// Returns the members that the object's class lists. Their offsets count from the object's base class Described.
const FieldTable& FieldsOf(Described& object);
/// Returns the members that a record type lists. Their offsets count from the record.
template <class Record> const FieldTable& FieldsOf();

/// Static members, listed by the class in a `static void DescribeStatics(Fields& f)`. Offsets count from Statics().
///
///     const Field* timer = StaticsOf<KRN>().Find("timer");
///     float& seconds = *static_cast<float*>(timer->In(Statics()));
template <class T> const FieldTable& StaticsOf();
void* Statics();

class Fields
{
public:
    Fields(const void* object, FieldTable& table) : m_object(static_cast<const char*>(object)), m_table(table) {}

    class Options
    {
    public:
        explicit Options(Field& field) : m_field(field) {}
        Options& Key(std::string key)
        {
            m_field.key = std::move(key);
            return *this;
        }
        /// Marks a reference that only code sets: layouts don't look for an element with its name.
        Options& SetByCode()
        {
            m_field.isSetByCode = true;
            return *this;
        }
        /// Marks pointers to objects that belong to this one: when Heap::Copy copies this object, it copies them, too.
        Options& Owned()
        {
            m_field.isOwned = true;
            return *this;
        }
        /// Marks a list of which only the bad items are dropped and reported when a file is read. In other lists, one
        /// bad item makes the whole file invalid.
        Options& EachForItself()
        {
            m_field.isEachForItself = true;
            return *this;
        }
        /// Marks a member that JSON must have: if it is missing or null, the whole record isn't read.
        Options& Required()
        {
            m_field.isRequired = true;
            return *this;
        }

    private:
        Field& m_field;
    };

    template <class T>
        requires(!std::is_member_function_pointer_v<T>)
    Options operator()(std::string_view name, T& member)
    {
        return Options(Add(name, &member, FieldTypeOf<std::remove_const_t<T>>(), false));
    }
    template <class C, class R, class... A> void operator()(std::string_view name, R (C::*method)(A...))
    {
        AddMethod(Method(name, method));
    }
    /// Lists several members, for MEMBERS and SKIPPED. `names` are their names as written in the code, separated by
    /// commas.
    template <class... Members> void AddAll(std::string_view names, Members&&... members)
    {
        ((*this)(NextName(names), std::forward<Members>(members)), ...);
    }
    template <class... Members> void SkipAll(std::string_view names, Members&... members)
    {
        (Skip(NextName(names), members), ...);
    }
    /// Lists a member that isn't part of the object's state: caches, connections, values that are only shown.
    template <class T> void Skip(std::string_view name, T& member)
    {
        static constexpr FieldType opaque{.size = sizeof(T)};
        Add(name, &member, opaque, true);
    }

private:
    static std::string_view NextName(std::string_view& names);
    Field& Add(std::string_view name, const void* member, const FieldType& type, bool isSkipped);
    void AddMethod(Method method);

    const char* m_object;
    FieldTable& m_table;
};

/// Copies every field of an object or record to another of the same class.
void CopyFields(const FieldTable& table, void* to, const void* from);
/// Reads a member of kind Int of any width. Unsigned 64-bit values keep their bits.
int64_t IntOf(const FieldType& type, const void* value);
/// Reads text as layouts write it: numbers, "true", enumerators by name, "x,y,z", colours as hex digits.
[[nodiscard]] bool SetFromText(const FieldType& type, void* value, std::string_view text);
/// Calls the function for every Ref in a value, those inside records and lists included.
void ForEachRef(const FieldType& type, void* value, const std::function<void(AnyRef&)>& function);
void ForEachPtr(const FieldType& type, void* value, const std::function<void(AnyPtr&)>& function);

#define MEMBERS(fields, ...) (fields).AddAll(#__VA_ARGS__, __VA_ARGS__)
#define SKIPPED(fields, ...) (fields).SkipAll(#__VA_ARGS__, __VA_ARGS__)

#include "engine/base/FieldTypes.inl"
