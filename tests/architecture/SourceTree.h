// Source files by their paths from the project's folder, and what the checks of them share.
#pragma once

#include <map>
#include <string>
#include <vector>

using SourceTree = std::map<std::string, std::string>;

/// The project's own.
const SourceTree& ProjectSources();

/// Whether it is the folder, or lies below it. A folder may be a single file.
bool LiesIn(const std::string& path, const std::string& folder);
