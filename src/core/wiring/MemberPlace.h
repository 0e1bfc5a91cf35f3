// The address of a member that was found by its name at run time. Valid until its owner changes; look it up again then.
#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>
#include <type_traits>

class Component;
class Json;
struct FieldType;
template <class T> const FieldType& FieldTypeOf();

struct MemberPlace
{
    const FieldType* type = nullptr;
    void* value = nullptr;
    Ref<Tracked> owner; // the last component or object on the path to the member

    explicit operator bool() const { return value != nullptr; }
    /// Returns the object to which the member refers, or the object that is the member itself. Null if the member is
    /// data, such as a number.
    Described* Object() const;
    /// If an object or a record stands at this place, returns the place of its member with this name; an empty place if
    /// there is none.
    MemberPlace Member(std::string_view name) const;
    /// Returns the place at the end of a path of members.
    MemberPlace FindByPath(std::string_view path, char separator = '/') const;

    Json ToJson() const;
    /// Sets the value from JSON. If any part doesn't fit, the whole value stays unchanged. Null changes nothing.
    Result<void> FillFrom(const Json& data) const;
    /// Call this after writing the value, so that widgets are drawn again.
    void MarkChanged() const;

    static MemberPlace Of(Described* object);
    /// Returns the place of a value that is no member of an object, such as a local variable.
    template <class T>
        requires(!std::is_pointer_v<T>)
    static MemberPlace Of(T& value)
    {
        if constexpr (std::is_base_of_v<Described, T>)
            return Of(static_cast<Described*>(&value));
        else
            return {&FieldTypeOf<T>(), &value, {}};
    }
};

/// Finds a component by its class's name, as layouts use it.
Component* FindComponent(Tracked* object, std::string_view className);
