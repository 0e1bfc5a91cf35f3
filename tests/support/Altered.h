// Texts in which something has changed, by chance: what a damaged file or a wrong answer may hold.
#pragma once

#include <random>
#include <string>

/// Another value where one stood in a JSON text, or none.
void AlterValue(std::string& json, std::mt19937& random);
/// Some letters, or its end is missing.
void AlterBytes(std::string& text, std::mt19937& random);
