// Ref<T>: a checked handle to a scene object or component that somebody else owns.
#pragma once

#include "engine/base/Described.h"
#include "engine/base/Missing.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <typeinfo>

/// The base of everything to which a Ref can point. Once it is destroyed, every Ref to it reads as empty, although its
/// memory lives on until the end of the frame.
class Tracked : public Described
{
public:
    Tracked();
    ~Tracked() override;
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

    /// The object's own number: never reused, and higher for later objects. Maps with objects as keys use it, not the
    /// address.
    uint32_t Serial() const { return m_serial; }
    bool IsDestroyed() const;
    /// Hides the object, or brings it back. While it is hidden, references to it read as if it were destroyed; only
    /// AnyRef::TargetEvenAway still finds it.
    void SetAway(bool isAway);

protected:
    void ForgetRefs();

private:
    friend class AnyRef;
    struct SlotTable;
    uint32_t m_slot;
    uint32_t m_serial;
};

/// What all Refs share, whatever their type. A reference was never set, points to a living object, or to one that was
/// destroyed.
class AnyRef
{
public:
    AnyRef() = default;
    AnyRef(const Tracked* target)
    {
        if (target) m_slot = target->m_slot, m_serial = target->m_serial;
    }

    /// Null if the reference was never set, or if its target is gone.
    Tracked* Target() const
    {
        const Slot& slot = s_slots[m_slot];
        return slot.serial == m_serial ? slot.target : nullptr;
    }
    Tracked* TargetEvenAway() const;
    bool IsSet() const { return m_serial != 0; }
    bool IsDestroyed() const { return IsSet() && !Target(); }
    uint32_t Serial() const { return m_serial; }
    explicit operator bool() const { return Target() != nullptr; }

protected:
    uint32_t m_slot = 0;
    uint32_t m_serial = 0;

private:
    friend class Tracked;
    struct Slot
    {
        Tracked* target = nullptr;
        uint32_t serial = 0;
    };
    static Slot s_nobody;
    static Slot* s_slots; // one slot for each living Tracked; the first slot is unused
};

template <class T> class Ref : public AnyRef
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : AnyRef(target) {}
    Ref(T& target) : AnyRef(&target) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : AnyRef(other)
    {}

    T* Get() const { return static_cast<T*>(Target()); }
    T* operator->() const
    {
        if (T* target = Get()) return target;
        ThrowMissing(typeid(T).name());
    }
    T& operator*() const { return *operator->(); }

    bool operator==(const Ref& other) const { return Target() == other.Target(); }
    bool operator==(const T* other) const { return Target() == static_cast<const Tracked*>(other); }
    bool operator==(std::nullptr_t) const { return Target() == nullptr; }
};

template <class T> struct std::hash<Ref<T>>
{
    size_t operator()(const Ref<T>& ref) const { return ref.Serial(); }
};
