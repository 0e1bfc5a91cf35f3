// The names and values of one enumeration. NAMED_ENUM makes most of them; where texts and enumerators differ, a .cpp
// does:
//
//     const EnumTable& NamesOf(MyEnum)
//     {
//         static const EnumTable names{{"NONE", 0}, {"SOME", 1}};
//         return names;
//     }
#pragma once

#include "engine/base/Enum.h"

#include <initializer_list>
#include <utility>
#include <vector>

class EnumTable
{
public:
    EnumTable(std::initializer_list<std::pair<std::string_view, int>> names) : m_names(names.begin(), names.end()) {}
    void Add(std::string_view name, int value) { m_names.emplace_back(name, value); }
    /// Adds numbered names, such as "PROFILE_01" to "PROFILE_90", with values that count on from `firstValue`.
    EnumTable& AddNumbered(std::string_view prefix, int count, int firstValue, int digits = 1);

    /// The enumerator's name, or the decimal number if no enumerator has that value.
    std::string Text(int value) const;
    std::optional<int> Value(std::string_view name) const;
    const std::vector<std::pair<std::string, int>>& All() const { return m_names; }

private:
    std::vector<std::pair<std::string, int>> m_names;
};
