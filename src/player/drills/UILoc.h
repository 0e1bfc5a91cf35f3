// A text by key, or the words that whoever made the data has written beside it.
#pragma once

#include "engine/data/Text.h"

#include <span>
#include <string>

namespace UILoc {

/// The fallback where the key is empty or no language has it.
std::string Get(const std::string& key, const std::string& fallback);
std::string Get(const std::string& key, const std::string& fallback, std::span<const Text::Argument> arguments);

}
