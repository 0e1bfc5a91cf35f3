// An argument for a method that is called by its name.
#pragma once

#include "engine/base/Heap.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <string>

class Argument
{
public:
    Argument() = default;
    Argument(bool value) : m_kind(Kind::Truth), m_whole(value) {}
    Argument(int value) : Argument(int64_t{value}) {}
    Argument(int64_t value) : m_kind(Kind::Whole), m_whole(value) {}
    Argument(float value) : Argument(double{value}) {}
    Argument(double value) : m_kind(Kind::Real), m_real(value) {}
    Argument(const char* value) : Argument(std::string(value)) {}
    Argument(std::string value);
    Argument(Vec2 value) : Argument(Vec3(value, 0.0f)) {}
    Argument(Vec3 value) : m_kind(Kind::Vector), m_vector(value) {}
    Argument(const Tracked* object) : m_kind(Kind::Object), m_object(object) {}
    Argument(AnyPtr record) : m_kind(Kind::Record), m_record(record) {}

    bool IsEmpty() const { return m_kind == Kind::Nothing; }

    /// Converts the value to the parameter's type; false when it can't be converted.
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
        out = dynamic_cast<T*>(m_object.Target());
        return m_kind == Kind::Object && (out || !m_object.Target());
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
        out = dynamic_cast<T*>(m_record.Target());
        return m_kind == Kind::Record && (out || !m_record.Target());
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
    enum class Kind : uint8_t
    {
        Nothing,
        Truth,
        Whole,
        Real,
        Text,
        Vector,
        Object,
        Record
    };
    template <class Number> bool ToNumber(Number& out) const;

    // m_kind says which of these members holds the value. A std::variant would take less memory, but make half of the
    // program slower to compile.
    Kind m_kind = Kind::Nothing;
    int64_t m_whole = 0;
    double m_real = 0.0;
    std::string m_text;
    Vec3 m_vector{};
    AnyRef m_object;
    AnyPtr m_record;
};
