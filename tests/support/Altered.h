// Changes texts at random, as in a damaged file or a wrong answer.
#pragma once

#include <random>
#include <string>

/// Replaces a value in a JSON text by another one, or removes it.
void AlterValue(std::string& json, std::mt19937& random);
/// Changes some letters, or cuts off the text's end.
void AlterBytes(std::string& text, std::mt19937& random);
