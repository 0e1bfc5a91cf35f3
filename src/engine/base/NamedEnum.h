// An enumeration whose names are those of its enumerators, each written once:
//
//     NAMED_ENUM(eRing, NONE = -1, RING, CAGE)
//
// A last underscore isn't part of a name: NULL_ is "NULL". Where texts differ more than that, see EnumTable.h.
#pragma once

#include "engine/base/Enum.h"

/// Reads a list such as "NONE = -1, RING, CAGE". The table is kept as long as the program runs.
const EnumTable& TableOfEnumerators(std::string_view enumerators);

#define NAMED_ENUM(Name, ...) NAMED_ENUM_AS(inline, Name, __VA_ARGS__)
/// NAMED_ENUM for an enumeration inside a class.
#define NAMED_MEMBER_ENUM(Name, ...) NAMED_ENUM_AS(friend, Name, __VA_ARGS__)

#define NAMED_ENUM_AS(kind, Name, ...)                                                                                 \
    enum class Name : int                                                                                              \
    {                                                                                                                  \
        __VA_ARGS__                                                                                                    \
    };                                                                                                                 \
    kind const EnumTable& NamesOf(Name)                                                                                \
    {                                                                                                                  \
        static const EnumTable& names = TableOfEnumerators(#__VA_ARGS__);                                              \
        return names;                                                                                                  \
    }
