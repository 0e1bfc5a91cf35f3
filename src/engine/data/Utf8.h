// Reads UTF-8 character by character.
#pragma once

#include <optional>
#include <string_view>

namespace Utf8 {

inline constexpr char32_t replacement = 0xFFFD; // reads in place of what is broken

/// Cuts the next character off; absent when its bytes are broken, of which only the first is taken then.
std::optional<char32_t> TakeCharacter(std::string_view& text);

}
