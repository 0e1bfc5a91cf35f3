// Source files by their paths within the project's folder, and functions that several checks use.
#pragma once

#include <map>
#include <string>
#include <vector>

using SourceTree = std::map<std::string, std::string>;

/// The project's own source files.
const SourceTree& ProjectSources();

/// Whether the path is that folder or lies below it. `folder` may also be a single file.
bool LiesIn(const std::string& path, const std::string& folder);
