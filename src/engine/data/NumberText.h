// Numbers as formats from data want them: "D2", "F1", "n0", "P", "X", or drawn by a picture such as "#,##0.0#".
#pragma once

#include "engine/data/Text.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

/// What stands between the digits: as files and servers want it, unless a language says otherwise (see Texts::Fill).
struct NumberStyle
{
    std::string group = ",";
    std::string point = ".";
    std::string percent = "%"; // of a sign right behind a placeholder: "{0}%"

    static const NumberStyle& Invariant();
};

namespace NumberText {

std::string Show(int64_t value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());
std::string Show(uint64_t value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());
/// Shown with as many digits as the type can keep, so that 0.1 + 0.2 is 0.3.
std::string Show(float value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());
std::string Show(double value, std::string_view format, const NumberStyle& style = NumberStyle::Invariant());

/// As Text::Format does it, with numbers in that style.
std::string Fill(std::string_view format, std::span<const Text::Argument> arguments, const NumberStyle& style);

}
