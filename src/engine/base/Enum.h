// Names of enumerators, both ways. An enumeration declares `const EnumTable& NamesOf(MyEnum);` beside itself and
// defines the table in a .cpp: `const EnumTable& NamesOf(MyEnum) { static const EnumTable t{{"NONE", 0}, ...}; return
// t; }`
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class EnumTable
{
public:
    EnumTable(std::initializer_list<std::pair<std::string_view, int>> names) : m_names(names.begin(), names.end()) {}
    /// And "PROFILE_01" to "PROFILE_90", with values that count on from the first one.
    EnumTable& AddNumbered(std::string_view prefix, int count, int firstValue, int digits = 1);

    /// The decimal number where no enumerator has that value.
    std::string Text(int value) const;
    std::optional<int> Value(std::string_view name) const;
    const std::vector<std::pair<std::string, int>>& All() const { return m_names; }

private:
    std::vector<std::pair<std::string, int>> m_names;
};

template <class E> std::string EnumText(E value) { return NamesOf(value).Text(static_cast<int>(value)); }
template <class E> std::optional<E> EnumFrom(std::string_view name)
{
    std::optional<int> value = NamesOf(E{}).Value(name);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}
