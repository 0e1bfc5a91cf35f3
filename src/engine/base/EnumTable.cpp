#include "engine/base/EnumTable.h"

#include <algorithm>

EnumTable& EnumTable::AddNumbered(std::string_view prefix, int count, int firstValue, int digits)
{
    for (int i = 0; i < count; ++i) {
        std::string number = std::to_string(i + 1);
        number.insert(0, static_cast<size_t>(digits) - std::min(number.size(), static_cast<size_t>(digits)), '0');
        m_names.emplace_back(std::string(prefix) + number, firstValue + i);
    }
    return *this;
}

std::string EnumTable::Text(int value) const
{
    for (const auto& [name, number] : m_names)
        if (number == value) return name;
    return std::to_string(value);
}

std::optional<int> EnumTable::Value(std::string_view name) const
{
    for (const auto& [known, number] : m_names)
        if (known == name) return number;
    return std::nullopt;
}

std::string NameIn(const EnumTable& names, int value) { return names.Text(value); }
std::optional<int> ValueIn(const EnumTable& names, std::string_view name) { return names.Value(name); }
