// Texts in which something has changed, by chance: what a damaged file or a wrong answer may hold.
#pragma once

#include <random>
#include <string>

/// Replaces a value in a JSON text by another one, or removes it.
void AlterValue(std::string& json, std::mt19937& random);
/// Some letters, or its end is missing.
void AlterBytes(std::string& text, std::mt19937& random);
