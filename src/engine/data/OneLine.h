// Makes texts of other players safe to stand among the game's own.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// The first `most` letters of the text, without line breaks and characters that change the writing direction.
std::string OneLine(std::string_view text, size_t most);
