// Patterns for texts: "?" stands for any one byte, and "*" for any number of them.
#pragma once

#include <string_view>

namespace Wildcards {

/// Whether the whole text fits the pattern.
bool Match(std::string_view text, std::string_view pattern);

}
