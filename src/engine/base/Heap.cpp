#include "engine/base/Heap.h"

#include "engine/base/Fields.h"
#include "engine/base/TypeName.h"
#include "engine/base/program/Log.h"

#include <algorithm>
#include <mutex>
#include <unordered_map>

static uint64_t NextSerial()
{
    static uint64_t last = 0;
    return ++last;
}

HeapObject::HeapObject() : m_serial(NextSerial()) {}

// A copy takes the values of the original, but gets a serial number of its own.
HeapObject::HeapObject(const HeapObject& other) : Described(other), m_serial(NextSerial()) {}
HeapObject& HeapObject::operator=(const HeapObject&) { return *this; }

void HeapWalk::Begin()
{
    static uint32_t lastStamp = 0;
    m_stamp = ++lastStamp;
    m_met.clear();
}

void HeapWalk::Note(HeapObject* object) { m_met.push_back(object); }

/// Calls `function` for each pointer in the value, also inside records, lists and maps. Its second argument tells
/// whether the pointer is Owned: the field with the pointer, or a record around that field, is marked so.
template <class Function>
static void ForEachPtrIn(const FieldType& type, void* value, bool isOwned, const Function& function)
{
    if (type.kind == FieldKind::Ptr) {
        function(*static_cast<AnyPtr*>(value), isOwned);
    } else if (type.kind == FieldKind::Record) {
        for (const Field& field : type.record().All())
            if (!field.isSkipped) ForEachPtrIn(*field.type, field.In(value), isOwned || field.isOwned, function);
    } else if (type.kind == FieldKind::List) {
        for (size_t i = 0, count = type.count(value); i < count; ++i)
            ForEachPtrIn(type.element(), type.at(value, i), isOwned, function);
    } else if (type.kind == FieldKind::Map) {
        type.forEach(value, [&](const void*, void* item) { ForEachPtrIn(type.element(), item, isOwned, function); });
    }
}

template <class Function> static void ForEachPtrOf(HeapObject& object, bool isOwned, Function function)
{
    const auto chosen = [&](AnyPtr& ptr, bool isPtrOwned) {
        if (isPtrOwned == isOwned) function(ptr);
    };
    for (const Field& field : FieldsOf(object).All())
        if (!field.isSkipped)
            ForEachPtrIn(*field.type, field.In(static_cast<Described*>(&object)), field.isOwned, chosen);
}

void Heap::Keep(HeapObject* object) { m_objects.emplace_back(object); }

HeapObject* Heap::CopyWhole(const HeapObject& original)
{
    std::unordered_map<const HeapObject*, HeapObject*> copies;
    size_t first = m_objects.size();
    auto copyOf = [&](const HeapObject& one) {
        HeapObject*& copy = copies[&one];
        if (copy) return copy;
        ASSERT(one.m_copy, "this class can't be copied: " + TypeName(typeid(one)));
        copy = one.m_copy(one);
        Keep(copy);
        copy->m_copy = one.m_copy;
        return copy;
    };
    HeapObject* whole = copyOf(original);
    for (size_t i = first; i < m_objects.size(); ++i) // by index, since this loop adds objects to the list
        ForEachPtrOf(*m_objects[i], true, [&](AnyPtr& owned) {
            if (owned) owned.SetTarget(copyOf(*owned.Target()));
        });
    for (size_t i = first; i < m_objects.size(); ++i)
        ForEachPtrOf(*m_objects[i], false, [&](AnyPtr& shared) {
            auto copy = copies.find(shared.Target());
            if (copy != copies.end()) shared.SetTarget(copy->second);
        });
    return whole;
}

namespace {

/// Objects that have outlived their heap, because a Heap::Hold existed when the heap was destroyed. They are freed with
/// the last Hold. Heaps may be destroyed on any thread, hence the lock.
struct LeftBehind
{
    std::mutex lock;
    int holds = 0;
    std::vector<std::unique_ptr<HeapObject>> objects;

    static LeftBehind& Get()
    {
        static auto* leftBehind = new LeftBehind;
        return *leftBehind;
    }
};

}

Heap::Heap() = default;
Heap::~Heap()
{
    LeftBehind& leftBehind = LeftBehind::Get();
    std::lock_guard guard(leftBehind.lock);
    if (leftBehind.holds > 0) std::move(m_objects.begin(), m_objects.end(), std::back_inserter(leftBehind.objects));
}

Heap::Hold::Hold()
{
    std::lock_guard guard(LeftBehind::Get().lock);
    ++LeftBehind::Get().holds;
}

Heap::Hold::~Hold()
{
    // destroyed after the lock is released, since some of these objects own heaps
    std::vector<std::unique_ptr<HeapObject>> freed;
    std::lock_guard guard(LeftBehind::Get().lock);
    if (--LeftBehind::Get().holds == 0) freed.swap(LeftBehind::Get().objects);
}

void Heap::Freeze()
{
    for (const auto& object : m_objects) object->SetFrozen(true);
}
