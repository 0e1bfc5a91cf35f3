// What strangers write, made fit to stand among the game's own texts.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// The text's first letters, at most so many, without breaks and signs that turn the direction of the text around them.
std::string OneLine(std::string_view text, size_t most);
