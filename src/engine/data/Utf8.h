// Reads UTF-8 character by character.
#pragma once

#include <optional>
#include <string_view>

namespace Utf8 {

inline constexpr char32_t replacement = 0xFFFD; // stands for bytes that aren't valid UTF-8

/// Cuts the next character off the text. If its bytes are broken, the result is absent, and only the first byte is cut
/// off.
std::optional<char32_t> TakeCharacter(std::string_view& text);

}
