// The classes of which the program makes objects that have a state. Tests look at all of them: no member may be missing
// in Describe.
#pragma once

#include "engine/base/Described.h"

#include <cstddef>
#include <new>
#include <type_traits>
#include <typeinfo>
#include <vector>

struct MadeClass
{
    const std::type_info* type;
    size_t size;
    Described* (*construct)(void* memory);

    static const std::vector<MadeClass>& All();
    static bool Add(const MadeClass& added);
    /// From the program's start on, wherever a call stands that makes one. Classes that need more than numbers and
    /// references to begin with can't be made without a reason, and are left out.
    template <class T, class... Args> static bool List()
    {
        if constexpr (std::is_default_constructible_v<T>)
            return Add({&typeid(T), sizeof(T), [](void* memory) -> Described* { return new (memory) T; }});
        else if constexpr ((std::is_trivially_copyable_v<std::decay_t<Args>> && ...))
            return Add({&typeid(T), sizeof(T),
                        [](void* memory) -> Described* { return new (memory) T(std::decay_t<Args>()...); }});
        else
            return false;
    }
    template <class T, class... Args> static inline const bool isListed = List<T, Args...>();
};
