// Reads values in the forms that layout files use.
#pragma once

#include "engine/base/Math.h"

#include <string>
#include <string_view>

struct FieldType;

namespace LayoutValues {

[[nodiscard]] bool ReadNumber(std::string_view text, float& value);
/// Reads a size, written as "300x90".
[[nodiscard]] bool ReadSize(const std::string& text, Vec2& size);
/// Reads any described value, including lists: "FF0000|00FF00" for plain values, "0,0 0.5,1.2 1,1" for records. Assets
/// are given by their path.
[[nodiscard]] bool Read(const FieldType& type, void* value, const std::string& text);

}
