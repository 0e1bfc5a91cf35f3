// Texts by their keys. Where a text is missing, the one that the data contains is used instead.
#pragma once

#include "engine/data/Text.h"

#include <span>
#include <string>

namespace UILoc {

/// Returns the text with this key, or the fallback if the key is empty or no language has it.
std::string Get(const std::string& key, const std::string& fallback);
std::string Get(const std::string& key, const std::string& fallback, std::span<const Text::Argument> arguments);

}
