// A hash of a name: states and parameters are compared, saved and rewound by it.
#pragma once

#include "engine/base/Fnv1a.h"

#include <cstdint>
#include <string>
#include <string_view>

struct NameHash
{
    int32_t value = 0; // 0: no name

    constexpr NameHash() = default;
    constexpr explicit NameHash(int32_t known) : value(known) {}
    constexpr NameHash(std::string_view name) : value(static_cast<int32_t>(Fnv1a::Hash32(name))) {}
    constexpr NameHash(const char* name) : NameHash(std::string_view(name)) {}
    NameHash(const std::string& name) : NameHash(std::string_view(name)) {}

    constexpr bool operator==(const NameHash&) const = default;
};
