/*
 * Searches the table from front to back in both directions, so the first entry wins among equal
 * ones.
 */
#include "engine/base/Enum.h"

std::string EnumTable::Text(int value) const
{
    for (const auto& [name, number] : m_names)
        if (number == value) return std::string(name);
    return std::to_string(value);
}

std::optional<int> EnumTable::Value(std::string_view name) const
{
    for (const auto& [known, number] : m_names)
        if (known == name) return number;
    return std::nullopt;
}
