// An object whose class is chosen by name, in a layout or in data. It is created at the first use.
//
//     ReferenceType<IReward>::Register<HourlyReward>();
//     reward.typeName = "HourlyReward";
#pragma once

#include "engine/base/Fields.h"
#include "engine/base/TypeName.h"

#include <map>
#include <memory>
#include <string>
#include <utility>

template <class T> class ReferenceType
{
public:
    std::string typeName;

    ReferenceType() = default;
    /// Copies only the class's name: the copy creates an object of its own.
    ReferenceType(const ReferenceType& other) : typeName(other.typeName) {}
    ReferenceType(ReferenceType&&) = default;
    ReferenceType& operator=(ReferenceType other)
    {
        std::swap(typeName, other.typeName);
        std::swap(m_instance, other.m_instance);
        return *this;
    }

    template <class Class> static void Register(const std::string& name = TypeName(typeid(Class)))
    {
        Makers()[name] = []() -> std::shared_ptr<T> { return std::make_shared<Class>(); };
    }

    void Describe(Fields& f)
    {
        MEMBERS(f, typeName);
        SKIPPED(f, m_instance);
    }
    bool isValid() { return GetInstance() != nullptr; }
    /// Returns the object, which is created at the first call. Null if the class isn't registered.
    const std::shared_ptr<T>& GetInstance()
    {
        auto maker = Makers().find(typeName);
        if (!m_instance && maker != Makers().end()) m_instance = maker->second();
        return m_instance;
    }
    /// Destroys the object; the next use creates a new one.
    void Reset() { m_instance = nullptr; }

private:
    using Maker = std::shared_ptr<T> (*)();
    static std::map<std::string, Maker>& Makers()
    {
        static auto* makers = new std::map<std::string, Maker>;
        return *makers;
    }
    std::shared_ptr<T> m_instance;
};
