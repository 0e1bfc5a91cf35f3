// Objects that refer to each other in circles and are rewound with a fight: made on a Heap, freed with it in one go.
#pragma once

#include "engine/base/Described.h"
#include "engine/base/MadeClass.h"
#include "engine/base/Missing.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

/// The base of all objects that are made on a Heap. Their destructors must not touch other objects.
class HeapObject : public Described
{
public:
    HeapObject();
    HeapObject(const HeapObject& other);
    HeapObject& operator=(const HeapObject& other);

    /// The object's own number: never reused, and never part of a state's hash.
    uint64_t Serial() const { return m_serial; }

    /// Marks an object that won't change any more: saved states keep a reference to it, not its contents. Copies may
    /// change.
    void SetFrozen(bool isFrozen) { m_visitStamp = isFrozen ? frozen : 0; }
    bool IsFrozen() const { return m_visitStamp == frozen; }

private:
    static constexpr uint32_t frozen = ~0u;
    friend class Heap;
    friend class HeapWalk;
    uint64_t m_serial;
    uint32_t m_visitStamp = 0;
    HeapObject* (*m_copy)(const HeapObject&) = nullptr; // null if the object's class can't be copied
};

/// Collects objects that refer to each other, each once, in the order in which they are found, without frozen ones.
/// Only one walk may run at a time.
class HeapWalk
{
public:
    void Begin();
    void Meet(HeapObject* object)
    {
        if (!object || object->m_visitStamp == m_stamp || object->IsFrozen()) return;
        object->m_visitStamp = m_stamp;
        Note(object);
    }
    const std::vector<HeapObject*>& Met() const { return m_met; }

private:
    void Note(HeapObject* object);

    uint32_t m_stamp = 0;
    std::vector<HeapObject*> m_met;
};

/// A pointer between heap objects, which doesn't own its target. Using a pointer that has no target throws Missing.
class AnyPtr
{
public:
    HeapObject* Target() const { return m_target; }
    void SetTarget(HeapObject* target) { m_target = target; }
    explicit operator bool() const { return m_target != nullptr; }

protected:
    HeapObject* m_target = nullptr;
};

template <class T> class Ptr : public AnyPtr
{
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* target) { m_target = target; }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(const Ptr<U>& other)
    {
        m_target = other.Target();
    }

    T* Get() const { return static_cast<T*>(m_target); }
    T* operator->() const
    {
        if (m_target) return Get();
        ThrowMissing(typeid(T).name());
    }
    T& operator*() const { return *operator->(); }

    bool operator==(const Ptr& other) const { return m_target == other.m_target; }
    bool operator==(std::nullptr_t) const { return m_target == nullptr; }
};

template <class T> struct std::hash<Ptr<T>>
{
    size_t operator()(const Ptr<T>& ptr) const { return ptr ? ptr.Target()->Serial() : 0; }
};

/// Owns heap objects and frees them together. A fight, a character or a dealt deck of cards has a heap of its own.
class Heap
{
public:
    Heap();
    ~Heap();
    Heap(const Heap&) = delete;
    Heap& operator=(const Heap&) = delete;

    /// While a Hold lives, no heap object is freed: the objects of destroyed heaps stay until then.
    class Hold
    {
    public:
        Hold();
        ~Hold();
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
    };

    template <class T, class... Args> Ptr<T> Make(Args&&... args)
    {
        static_cast<void>(MadeClass::isListed<T, Args...>);
        T* object = new T(std::forward<Args>(args)...);
        Keep(object);
        if constexpr (std::is_copy_constructible_v<T>)
            object->m_copy = [](const HeapObject& original) -> HeapObject* {
                return new T(static_cast<const T&>(original));
            };
        return object;
    }
    /// Copies a heap object with everything that it owns: the objects to which its fields marked Owned point, and what
    /// those own. The copies point to each other; all other objects are shared.
    template <class T> Ptr<T> Copy(const Ptr<T>& original) { return static_cast<T*>(CopyWhole(*original)); }
    size_t Count() const { return m_objects.size(); }
    /// Marks all objects as unchangeable, so that saved states only refer to them. Used for definitions once they are
    /// loaded.
    void Freeze();

private:
    void Keep(HeapObject* object);
    HeapObject* CopyWhole(const HeapObject& original);
    std::vector<std::unique_ptr<HeapObject>> m_objects;
};
