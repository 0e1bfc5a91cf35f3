// Turns enumerators into their names, and names into enumerators, for every enumeration with a `const EnumTable&
// NamesOf(MyEnum);` beside it: see NamedEnum.h.
#pragma once

#include <optional>
#include <string>
#include <string_view>

class EnumTable;
std::string NameIn(const EnumTable& names, int value);
std::optional<int> ValueIn(const EnumTable& names, std::string_view name);

template <class E> std::string EnumText(E value) { return NameIn(NamesOf(value), static_cast<int>(value)); }
template <class E> std::optional<E> EnumFrom(std::string_view name)
{
    std::optional<int> value = ValueIn(NamesOf(E{}), name);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}
