#include "engine/net/WebHeaders.h"

#include <algorithm>

static bool IsSameName(std::string_view a, std::string_view b)
{
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return lower(x) == lower(y); });
}

void WebHeaders::Set(std::string name, std::string value)
{
    std::erase_if(m_lines, [&](const auto& line) { return IsSameName(line.first, name); });
    Add(std::move(name), std::move(value));
}

bool WebHeaders::Has(std::string_view name) const
{
    return std::any_of(m_lines.begin(), m_lines.end(), [&](const auto& line) { return IsSameName(line.first, name); });
}

std::string WebHeaders::Get(std::string_view name) const
{
    for (const auto& line : m_lines)
        if (IsSameName(line.first, name)) return line.second;
    return {};
}
