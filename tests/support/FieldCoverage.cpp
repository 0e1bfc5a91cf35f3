/*
 * Finds members by what a constructor does to memory: it builds an object over two different
 * patterns, takes the bytes that come out alike, and subtracts those that are accounted for.
 * ForgottenIn does this for a Specimen, which ObjectOf makes from a class and RecordOf from a
 * record's field type. Survey goes through classes and on into the types of their fields, and
 * turns the offsets that are left into lines of text. ForgottenMembers feeds it the component
 * types and the made classes.
 */
#include "support/FieldCoverage.h"

#include "engine/base/MadeClass.h"
#include "engine/base/TypeName.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/StepRoutine.h"

#include <algorithm>
#include <cstring>
#include <dlfcn.h>
#include <memory>
#include <set>

namespace {

// Memory aligned for ordinary types. The division rounds down, hence one element more: if an
// element has 16 bytes, 40 bytes need 40 / 16 + 1 = 3 elements, which is 48 bytes.
struct Memory : std::vector<std::max_align_t>
{
    explicit Memory(size_t bytes) : std::vector<std::max_align_t>(bytes / sizeof(std::max_align_t) + 1) {}
};
using Mark = std::function<void(const void* from, size_t size)>;

/// A class or record that is examined for forgotten members.
struct Specimen
{
    size_t size;
    // Returns the object's address, which may lie behind the start of the memory. The two
    // functions below must be given this address.
    std::function<void*(void* memory)> construct;
    std::function<void(void* object)> destroy;
    std::function<void(void* object, const Mark& mark)> markKnown;
};

/// Whether a word of an object points to a class's table of virtual functions. Such a word is no member: it belongs to
/// an interface.
bool IsVirtualTable(const unsigned char* word)
{
    void* address = nullptr;
    std::memcpy(&address, word, sizeof(address));
    Dl_info symbol{};
    // Symbols of such tables begin with _ZTV in the C++ ABI that Linux uses. An object points a
    // little behind the symbol's start, but dladdr() finds the nearest symbol before an address.
    return dladdr(address, &symbol) && symbol.dli_sname && std::string_view(symbol.dli_sname).starts_with("_ZTV");
}

std::vector<size_t> ForgottenIn(const Specimen& specimen)
{
    // Both builds add their marks here. They are kept as offsets, since the two objects may lie at
    // different addresses.
    std::vector<bool> isKnown(specimen.size);
    const auto build = [&](unsigned char pattern) {
        Memory memory(specimen.size);
        auto* place = reinterpret_cast<unsigned char*>(memory.data());
        std::memset(place, pattern, specimen.size);
        void* object = specimen.construct(place);
        // Copied before anything else touches the object, so that the bytes show just what the
        // constructor left.
        std::vector<unsigned char> bytes(place, place + specimen.size);
        const Mark mark = [&](const void* from, size_t size) {
            std::fill_n(isKnown.begin() + (static_cast<const unsigned char*>(from) - place), size, true);
        };
        specimen.markKnown(object, mark);
        for (size_t i = 0; i + sizeof(void*) <= specimen.size; i += sizeof(void*))
            if (IsVirtualTable(place + i)) mark(place + i, sizeof(void*));
        specimen.destroy(object);
        return bytes;
    };
    // The object is built twice over memory with different patterns. Bytes that are the same both times were
    // initialised; the others are padding.
    const std::vector<unsigned char> first = build(0xAA), second = build(0x55);
    std::vector<size_t> forgotten;
    // The patterns differ in every bit, so an untouched byte is 0xAA in one copy and 0x55 in the
    // other. A member set to 0 is 0 in both, and counts as forgotten unless it was marked.
    for (size_t i = 0; i < specimen.size; ++i)
        if (first[i] == second[i] && !isKnown[i]) forgotten.push_back(i);
    return forgotten;
}

// Marks the whole part of the object that belongs to Base, with its padding. Returns false and
// marks nothing if the object has no such base.
template <class Base> bool MarkBase(Described& object, const Mark& mark)
{
    const auto* base = dynamic_cast<const Base*>(&object);
    if (base) mark(base, sizeof(Base));
    return base;
}

Specimen ObjectOf(size_t size, const std::function<Described*(void*)>& construct)
{
    return {size, [=](void* memory) -> void* { return construct(memory); },
            [](void* object) { std::destroy_at(static_cast<Described*>(object)); },
            [](void* at, const Mark& mark) {
                auto& object = *static_cast<Described*>(at);
                // Stops at the first base that the object has, so the order decides which one is
                // marked if it has several.
                MarkBase<Component>(object, mark) || MarkBase<StepRoutine>(object, mark) ||
                    MarkBase<HeapObject>(object, mark) || MarkBase<Tracked>(object, mark);
                for (const Field& field : FieldsOf(object).All()) mark(field.In(at), field.type->size);
            }};
}

// The functions refer to the type instead of copying it, so it must outlive the specimen. A record
// begins where its memory does.
Specimen RecordOf(const FieldType& type)
{
    return {type.size,
            [&](void* memory) {
                type.construct(memory);
                return memory;
            },
            type.destroy,
            [&](void* record, const Mark& mark) {
                for (const Field& field : type.record().All()) mark(field.In(record), field.type->size);
            }};
}

/// Finds the members that a class has but its Describe function doesn't name. Looks at all classes, and at the records
/// among their members.
class Survey
{
public:
    void Look(const std::string& name, size_t size, const std::function<Described*(void*)>& construct)
    {
        // This first object only serves to get the table of fields and the place of its Described
        // part. ForgottenIn builds its own objects.
        Memory memory(size);
        Described* sample = construct(memory.data());
        const FieldTable& table = FieldsOf(*sample);
        // Fields count their offsets from the Described part, but forgotten bytes are counted from
        // the start of the memory. If the part starts at 16, a field with offset 8 lies at byte
        // 24.
        const ptrdiff_t start = reinterpret_cast<char*>(sample) - reinterpret_cast<char*>(memory.data());
        std::destroy_at(sample);
        Note(name, table, start, ForgottenIn(ObjectOf(size, construct)));
        for (const Field& field : table.All()) LookInto(*field.type);
    }
    std::vector<std::string> forgotten;

private:
    void LookInto(const FieldType& type)
    {
        // Noted before going deeper, so that a record which contains a list of its own kind
        // doesn't lead to endless recursion.
        if (!m_known.insert(&type).second) return;
        if (type.element) LookInto(type.element());
        if (!type.record) return;
        Note(TypeName(type.typeName), type.record(), 0, ForgottenIn(RecordOf(type)));
        for (const Field& field : type.record().All()) LookInto(*field.type);
    }
    void Note(const std::string& name, const FieldTable& table, ptrdiff_t start, const std::vector<size_t>& bytes)
    {
        if (bytes.empty()) return;
        const Field* before = nullptr;
        // Looks for the last field that starts before the first forgotten byte. With fields at 0,
        // 8 and 16 and a gap at 12, it is the one at 8. Further gaps in the same class get no line
        // of their own until this one is closed.
        for (const Field& field : table.All())
            if (start + field.offset < static_cast<ptrdiff_t>(bytes.front()) &&
                (!before || field.offset >= before->offset))
                before = &field;
        forgotten.push_back(name + " forgets something behind " + (before ? before->name : "its beginning"));
    }
    std::set<const FieldType*> m_known;
};

}

std::vector<size_t> ForgottenBytes(size_t size, const std::function<Described*(void* memory)>& construct)
{
    return ForgottenIn(ObjectOf(size, construct));
}

std::vector<std::string> ForgottenMembers()
{
    Survey survey;
    for (const auto& [name, kind] : ComponentTypes::All()) survey.Look(name, kind.size, kind.construct);
    for (const MadeClass& made : MadeClass::All()) {
        const std::string name = TypeName(*made.type);
        // GoogleTest puts the body of a test into a function TestBody, so this is in the name of
        // each class that is declared within a test.
        const bool isOfOneTest = name.find("::TestBody()::") != std::string::npos;
        if (!isOfOneTest) survey.Look(name, made.size, made.construct);
    }
    // unique() only finds equal lines that are neighbours, so they must be sorted first. A class
    // that is in both lists would otherwise be reported twice.
    std::ranges::sort(survey.forgotten);
    const auto repeated = std::ranges::unique(survey.forgotten);
    survey.forgotten.erase(repeated.begin(), repeated.end());
    return survey.forgotten;
}
