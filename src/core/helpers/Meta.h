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
    /// Both stay empty unless the text has exactly one equals sign.
    explicit Meta(std::string_view expression);
    void Describe(Fields& f);
};
