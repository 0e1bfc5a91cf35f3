// Helps those who misspelt a name.
#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The known name that is nearest; empty when none is near.
std::string NearestName(std::string_view name, const std::vector<std::string>& known);
/// " (did you mean fontSize?)", or nothing.
std::string DidYouMean(std::string_view name, const std::vector<std::string>& known);
