// Where a member lies that is found by its name at run time. Good until its owner changes; look it up again then.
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
    Ref<Tracked> owner; // the last component or object on the way there

    explicit operator bool() const { return value != nullptr; }
    /// The object that a reference or pointer holds, or that the place itself is. Null for data.
    Described* Object() const;
    /// Of the object, or of the record that lies here. Nothing when it has none of that name.
    MemberPlace Member(std::string_view name) const;
    /// From member to member.
    MemberPlace Walk(std::string_view path, char separator = '/') const;

    Json ToJson() const;
    /// All or nothing: what can't be filled as a whole stays as it was. Null fills nothing.
    Result<void> FillFrom(const Json& data) const;
    /// Whoever writes the value calls it afterwards: widgets are drawn anew.
    void MarkChanged() const;

    static MemberPlace Of(Described* object);
    /// Of any value that could be a member.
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

/// By the name that layouts use.
Component* FindComponent(Tracked* object, std::string_view className);
