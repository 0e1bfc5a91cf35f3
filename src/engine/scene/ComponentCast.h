// dynamic_cast for components, which are looked up by class all the time: what was found out about a class is
// remembered.
#pragma once

#include "engine/scene/Component.h"

#include <array>
#include <atomic>
#include <type_traits>
#include <typeinfo>

/// Returns the component as a T; null if it is none.
template <class T> T* ComponentCast(Component* component)
{
    if constexpr (std::is_base_of_v<Component, T>) {
        // A cache: each entry holds the address of one class's type_info, and in its lowest bit whether the class is a
        // T.
        static constinit std::array<std::atomic<uintptr_t>, 64> known{};
        const Component& object = *component;
        auto type = reinterpret_cast<uintptr_t>(&typeid(object));
        std::atomic<uintptr_t>& place = known[(type >> 4) % known.size()];
        uintptr_t entry = place.load(std::memory_order_relaxed);
        if ((entry & ~uintptr_t{1}) != type) {
            entry = type | (dynamic_cast<T*>(component) ? 1 : 0);
            place.store(entry, std::memory_order_relaxed);
        }
        return entry & 1 ? static_cast<T*>(component) : nullptr;
    } else {
        return dynamic_cast<T*>(component);
    }
}
