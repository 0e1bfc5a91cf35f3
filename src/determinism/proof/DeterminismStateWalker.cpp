/*
 * Walks through objects by means of their field tables and turns each value it reaches into a line
 * of path and text. The Capture methods put a root's path into m_path; from there, Visit calls
 * itself through records, lists, maps and owned pointers, while Deeper lengthens and shortens that
 * shared path. Emit hashes the finished line and keeps it if asked to. Objects get numbers in the
 * order of the walk, because addresses differ between runs. Reset must come before a new walk that
 * is to be compared with another.
 */
#include "determinism/proof/DeterminismStateWalker.h"

#include "engine/base/EnumTable.h"
#include "engine/base/TypeName.h"
#include "engine/base/program/CallStack.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"

#include <bit>
#include <typeindex>

/// Adds a name to the path of the value that is being visited, and removes it at the end of the scope.
class DeterminismStateWalker::Deeper
{
public:
    // The old length is taken before anything is appended. Scopes must end in reverse order, as
    // local variables do, or a path would be cut at the wrong place.
    Deeper(std::string& path, std::string_view before, std::string_view step, std::string_view after = {})
        : m_path(path), m_size(path.size())
    {
        m_path.append(before).append(step).append(after);
    }
    ~Deeper() { m_path.resize(m_size); }
    Deeper(const Deeper&) = delete;
    Deeper& operator=(const Deeper&) = delete;

private:
    std::string& m_path;
    size_t m_size;
};

// Forgetting the met objects makes the numbers start at 1 again, and keeps an object from being
// taken for one already walked. The limits and KeepLines stay as they are.
void DeterminismStateWalker::Reset()
{
    m_path.clear();
    m_hash = Fnv1a::Offset64;
    m_lineCount = 0;
    m_lines.clear();
    m_met.clear();
}

// --- Lines

void DeterminismStateWalker::Emit(std::string_view path, std::string_view value)
{
    const Deeper scope(m_path, path, {});
    Emit(value);
}

void DeterminismStateWalker::Emit(std::string_view value)
{
    const Deeper line(m_path, "=", value);
    // The line is hashed by itself, then its hash goes into the running one, so the order of the
    // lines counts as well as their text.
    m_hash = Fnv1a::Step64(m_hash, Fnv1a::Hash64(m_path));
    ++m_lineCount;
    if (KeepLines) m_lines.push_back(m_path);
}

// --- Roots

void DeterminismStateWalker::CaptureRoot(std::string_view path, Described* object)
{
    const Deeper scope(m_path, path, {});
    VisitObject(object, 0);
}

void DeterminismStateWalker::CaptureStatic(std::string_view path, const FieldTable& statics, std::string_view name)
{
    const Deeper scope(m_path, path, {});
    VisitNamed(statics, Statics(), name);
}

void DeterminismStateWalker::CaptureStatics(std::string_view path, const FieldTable& statics)
{
    const Deeper scope(m_path, path, {});
    VisitMembers(statics, Statics(), 0);
}

void DeterminismStateWalker::CaptureFields(std::string_view path, Described* target,
                                           std::initializer_list<std::string_view> names)
{
    // A missing target leaves no line here, whereas CaptureRoot writes "null" for one.
    if (!target) return;
    const Deeper scope(m_path, path, {});
    for (std::string_view name : names) VisitNamed(FieldsOf(*target), target, name);
}

// A field asked for by name is visited even if it is marked as skipped. An unknown name gets a
// line of its own, so it shows in the hash instead of vanishing.
void DeterminismStateWalker::VisitNamed(const FieldTable& table, void* owner, std::string_view name)
{
    if (const Field* field = table.Find(name))
        VisitMember(*field, owner, 0);
    else
        Emit("." + std::string(name), owner == Statics() ? "(no such static)" : "(no such field)");
}

// --- Objects and values behind the roots

void DeterminismStateWalker::VisitMembers(const FieldTable& table, void* owner, int depth)
{
    for (const Field& field : table.All())
        if (!field.isSkipped) VisitMember(field, owner, depth);
}

void DeterminismStateWalker::VisitMember(const Field& field, void* owner, int depth)
{
    const Deeper scope(m_path, ".", field.name);
    // A value lies one level below its owner. With a root at 0, a list in it is at 1, the list's
    // elements are at 2, and the members of these at 3.
    Visit(*field.type, field.In(owner), depth + 1);
}

void DeterminismStateWalker::Visit(const FieldType& type, void* value, int depth)
{
    switch (type.kind) {
    case FieldKind::Record:
        // The depth limit stops only records and objects. Plain values just below it are still
        // written: with a limit of 7, an object at 7 shows its members at 8.
        return depth > MaxDepth ? Emit("(depth)") : VisitMembers(type.record(), value, depth);
    case FieldKind::List:
        return VisitItems(type, value, depth);
    case FieldKind::Map:
        return VisitEntries(type, value, depth);
    case FieldKind::Ptr:
        return VisitObject(static_cast<AnyPtr*>(value)->Target(), depth);
    default:
        return Emit(TextOf(type, value));
    }
}

void DeterminismStateWalker::VisitObject(Described* object, int depth)
{
    if (!object) return Emit("null");
    const std::string id = IdOf(object);
    // A second meeting writes only the number, such as "ref#2", so shared objects are listed once
    // and circles end.
    if (NumberOf(object).isWalked) return Emit("ref" + id);
    // the object lies too deep; it isn't marked as visited, since a shorter path may lead to it
    if (depth > MaxDepth) return Emit(id + "(depth)");
    // This must be set before the members are visited, since one of them may lead back to this
    // object.
    NumberOf(object).isWalked = true;
    Emit(id + ":" + TypeName(typeid(*object)));
    const auto* heapObject = dynamic_cast<const HeapObject*>(object);
    // A frozen heap object gets only the line with its number and type; its members are left out.
    if (!heapObject || !heapObject->IsFrozen()) VisitMembers(FieldsOf(*object), object, depth);
}

void DeterminismStateWalker::VisitItems(const FieldType& type, void* list, int depth)
{
    const size_t count = type.count(list);
    // The true count is written even if the elements are cut off. With a limit of 512, a list of
    // 600 gives ".n=600", the elements 0 to 511, and then the "(cap)" line.
    Emit(".n", std::to_string(count));
    for (size_t i = 0; i < std::min(count, MaxElements); ++i) {
        const Deeper scope(m_path, "[", std::to_string(i), "]");
        Visit(type.element(), type.at(list, i), depth + 1);
    }
    if (count > MaxElements) Emit("[..]", "(cap)");
}

/// Visits the entries in the map's own order, which is a part of the state.
void DeterminismStateWalker::VisitEntries(const FieldType& type, void* map, int depth)
{
    Emit(".n", std::to_string(type.count(map)));
    size_t visited = 0;
    auto visit = [&](const void* key, void* value) {
        // The callback has no way to ask for an early end, so it ignores further entries but goes
        // on counting; the count then tells whether the "(cap)" line is due.
        if (++visited > MaxElements) return;
        // A pointer used as a key gets a number here, which shifts the numbers of objects met
        // later, but its target isn't walked.
        const Deeper scope(m_path, "[", TextOf(type.key(), key), "]");
        Visit(type.element(), value, depth + 1);
    };
    type.forEach(map, std::ref(visit));
    if (visited > MaxElements) Emit("[..]", "(cap)");
}

// --- Values

std::string DeterminismStateWalker::Scalar(float value)
{
    // The bits tell apart values that compare as equal, such as 0 (00000000) and -0 (80000000).
    return Text::Format("{0:R}/{1:x8}", value, std::bit_cast<uint32_t>(value));
}

std::string DeterminismStateWalker::Scalars(const float* values, size_t count)
{
    std::string text;
    for (size_t i = 0; i < count; ++i) text += (i == 0 ? "" : ",") + Scalar(values[i]);
    return text;
}

static std::string WholeNumber(const FieldType& type, const void* value)
{
    const int64_t number = IntOf(type, value);
    if (type.names) return type.names().Text(static_cast<int>(number));
    // Large unsigned numbers arrive as negative ones; the cast turns -1 back into
    // 18446744073709551615.
    return type.isSigned ? std::to_string(number) : std::to_string(static_cast<uint64_t>(number));
}

std::string DeterminismStateWalker::TextOf(const FieldType& type, const void* value)
{
    switch (type.kind) {
    case FieldKind::Bool:
        return *static_cast<const bool*>(value) ? "true" : "false";
    case FieldKind::Int:
        return WholeNumber(type, value);
    case FieldKind::Float: {
        if (type.size == sizeof(float)) return Scalar(*static_cast<const float*>(value));
        const double number = *static_cast<const double*>(value);
        return Text::Format("{0:R}/{1:x16}", number, std::bit_cast<uint64_t>(number));
    }
    case FieldKind::Vector:
    case FieldKind::Color:
        // The number of components follows from the size: 12 bytes are three floats.
        return Scalars(static_cast<const float*>(value), type.size / sizeof(float));
    case FieldKind::Text:
        // A line break inside the text would split one value into two lines of a dump.
        return '"' + Text::Replace(*static_cast<const std::string*>(value), "\n", "\\n") + '"';
    case FieldKind::Action:
        return TextOf(*static_cast<const Action*>(value));
    case FieldKind::Ref:
        return TextOf(*static_cast<const AnyRef*>(value));
    case FieldKind::Ptr: // a map may have pointers as keys
        return TextOf(*static_cast<const AnyPtr*>(value));
    case FieldKind::Shared: {
        const std::shared_ptr<void> asset = type.share(value);
        return asset ? "asset" + IdOf(asset.get()) : "null";
    }
    // Visit handles records, lists and maps itself, so these kinds come here only as keys of a
    // map.
    default:
        return "(no value)";
    }
}

std::string DeterminismStateWalker::TextOf(const Action& action)
{
    if (!action) return "null";
    std::string text = "delegate:";
    action.ForEachPart([&](auto part) {
        if (text.back() != ':') text += '/';
        if constexpr (std::is_same_v<decltype(part), uint64_t>) {
            // A function's address can change from run to run, but its name doesn't. The bare
            // number is written only if no name is found.
            const std::string function = FunctionAt(reinterpret_cast<const void*>(part));
            text += function.empty() ? std::to_string(part) : function;
        } else {
            text += TextOf(part);
        }
    });
    return text;
}

/// Returns only the name of the scene object or component to which a member refers. The values of that object, if they
/// belong to the fight's state, are listed elsewhere.
std::string DeterminismStateWalker::TextOf(const AnyRef& ref)
{
    const Tracked* target = ref.Target();
    // "gone" means that the reference was set but its target no longer exists; "null" means that
    // it was never set or was cleared.
    if (!target) return ref.IsSet() ? "gone" : "null";
    std::string name = TypeName(typeid(*target));
    if (const auto* object = dynamic_cast<const SceneObject*>(target))
        name = object->Name();
    else if (const auto* component = dynamic_cast<const Component*>(target))
        name = component->Name() + "." + name;
    // The number tells apart objects of the same name. A component reads like "@Arm.Joint#5": its
    // name, its type and its number.
    return "@" + name + IdOf(target);
}

std::string DeterminismStateWalker::TextOf(const AnyPtr& ptr)
{
    // Gives only type and number; the target's members are written where Visit follows a pointer.
    const HeapObject* target = ptr.Target();
    return target ? TypeName(typeid(*target)) + IdOf(target) : "null";
}
