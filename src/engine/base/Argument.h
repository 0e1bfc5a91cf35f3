// The one value that a call by name may carry.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <string>
#include <variant>

class Argument
{
public:
    Argument() = default;
    Argument(bool value) : m_value(value) {}
    Argument(int value) : m_value(int64_t{value}) {}
    Argument(int64_t value) : m_value(value) {}
    Argument(float value) : m_value(double{value}) {}
    Argument(double value) : m_value(value) {}
    Argument(const char* value) : m_value(std::string(value)) {}
    Argument(std::string value) : m_value(std::move(value)) {}
    Argument(Vec2 value) : m_value(Vec3(value, 0.0f)) {}
    Argument(Vec3 value) : m_value(value) {}
    Argument(const Tracked* object) : m_value(AnyRef(object)) {}
    Argument(AnyPtr record) : m_value(record) {}

    bool IsEmpty() const { return m_value.index() == 0; }

    /// The value as a method's parameter wants it; false when it can't be had that way.
    bool To(bool& out) const;
    bool To(int& out) const;
    bool To(int64_t& out) const;
    bool To(float& out) const;
    bool To(double& out) const;
    bool To(std::string& out) const;
    bool To(Vec2& out) const;
    bool To(Vec3& out) const;
    template <class T> bool To(T*& out) const
    {
        const AnyRef* ref = std::get_if<AnyRef>(&m_value);
        out = ref ? dynamic_cast<T*>(ref->Target()) : nullptr;
        return ref && (out || !ref->Target());
    }
    template <class T> bool To(Ref<T>& out) const
    {
        T* target = nullptr;
        if (!To(target)) return false;
        out = target;
        return true;
    }
    template <class T> bool To(Ptr<T>& out) const
    {
        const AnyPtr* record = std::get_if<AnyPtr>(&m_value);
        out = record ? dynamic_cast<T*>(record->Target()) : nullptr;
        return record && (out || !record->Target());
    }
    template <class E>
        requires std::is_enum_v<E>
    bool To(E& out) const
    {
        int value = 0;
        if (!To(value)) return false;
        out = static_cast<E>(value);
        return true;
    }

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, Vec3, AnyRef, AnyPtr> m_value;
};
