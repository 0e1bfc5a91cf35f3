// Suggests names for misspelt ones.
#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The most similar known name; empty if none is similar.
std::string NearestName(std::string_view name, const std::vector<std::string>& known);
/// Returns " (did you mean fontSize?)", or an empty text if no known name is similar.
std::string DidYouMean(std::string_view name, const std::vector<std::string>& known);
