/*
 * Finds headers by comparing names one by one without regard to case, in the order in which they
 * were added.
 */
#include "engine/net/WebHeaders.h"

#include "engine/data/Text.h"

#include <algorithm>

void WebHeaders::Set(std::string name, std::string value)
{
    // Set first drops every header of that name, so the new one moves to the end.
    std::erase_if(m_lines, [&](const auto& line) { return Text::EqualsIgnoringCase(line.first, name); });
    Add(std::move(name), std::move(value));
}

bool WebHeaders::Has(std::string_view name) const
{
    return std::any_of(m_lines.begin(), m_lines.end(),
                       [&](const auto& line) { return Text::EqualsIgnoringCase(line.first, name); });
}

std::string WebHeaders::Get(std::string_view name) const
{
    for (const auto& line : m_lines)
        if (Text::EqualsIgnoringCase(line.first, name)) return line.second;
    return {};
}
