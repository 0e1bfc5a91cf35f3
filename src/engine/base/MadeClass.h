// The classes with state that the program creates. Tests go through all of them to find members that are missing in
// Describe.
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
    /// Adds a class to the list when the program starts. All code that creates objects does this for their class, by
    /// mentioning `isListed`. Classes whose constructors need more than numbers and references aren't listed, since
    /// nobody could make up the missing arguments.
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
