// A name with its value, from "name = value".
// At rest: a file with such lines.
#pragma once

#include <string>
#include <string_view>

class Fields;

struct Meta
{
    std::string name;
    std::string value;

    Meta() = default;
    /// Splits the text at its equals sign. Name and value stay empty if it has none or several.
    explicit Meta(std::string_view expression);
    void Describe(Fields& f);
};
