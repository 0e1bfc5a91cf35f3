// Header lines of a web request or its answer, found by name in any case.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

class WebHeaders
{
public:
    WebHeaders() = default;
    WebHeaders(std::initializer_list<std::pair<std::string, std::string>> lines) : m_lines(lines) {}

    void Add(std::string name, std::string value) { m_lines.emplace_back(std::move(name), std::move(value)); }
    /// Replaces all headers of that name.
    void Set(std::string name, std::string value);
    bool Has(std::string_view name) const;
    /// The first header of that name; empty if there is none.
    std::string Get(std::string_view name) const;
    const std::vector<std::pair<std::string, std::string>>& All() const { return m_lines; }

private:
    std::vector<std::pair<std::string, std::string>> m_lines;
};
