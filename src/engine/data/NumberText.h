// Numbers as formats from data want them: "D2", "F1", "n0", "P", "X", or drawn by a picture such as "#,##0.0#".
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace NumberText {

std::string Show(int64_t value, std::string_view format);
std::string Show(uint64_t value, std::string_view format);
/// Shown with as many digits as the type can keep, so that 0.1 + 0.2 is 0.3.
std::string Show(float value, std::string_view format);
std::string Show(double value, std::string_view format);

}
