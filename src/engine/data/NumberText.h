// Numbers in the formats that data uses: "D2", "F1", "n0", "P", "X", or a picture such as "#,##0.0#".
#pragma once

#include "engine/data/Text.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

/// Signs and separators of numbers. The default is that of files and servers; languages have their own (see
/// Texts::Fill).
struct NumberStyle
{
    std::string group = ",";
    std::string point = ".";
    std::string percent = "%"; // replaces a percent sign right behind a placeholder: "{0}%"

    static const NumberStyle& Invariant();
};

namespace NumberText {

std::string Show(int64_t value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());
std::string Show(uint64_t value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());
/// Shows only digits that the type can hold, so that 0.1 + 0.2 is 0.3.
std::string Show(float value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());
std::string Show(double value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());

/// Like Text::Format, with numbers in `style`.
std::string Fill(std::string_view format, std::span<const Text::Argument> arguments, const NumberStyle& style);

}
