/*
 * Damages texts in place; all randomness comes from the caller's generator, so the same seed and
 * text give the same damage.
 */
#include "support/Altered.h"

static std::string AnotherValue(std::mt19937& random)
{
    static const char* values[] = {"-1",   "0",    "1",    "7",    "99",       "2147483647", "-2147483648", "0.5",
                                   "1e30", "null", "true", "\"\"", "\"none\"", "[]",         "{}"};
    return values[random() % std::size(values)];
}

void AlterValue(std::string& json, std::mt19937& random)
{
    if (json.empty()) return;
    const size_t colon = json.find(':', random() % json.size());
    if (colon == std::string::npos) return;
    const size_t begin = json.find_first_not_of(" \n", colon + 1);
    // With nothing after the colon, begin is npos and this search fails too, so json[begin] is
    // never read out of range.
    const size_t end = json.find_first_of(",}]\n", begin);
    if (end == std::string::npos || json[begin] == '[' || json[begin] == '{') return;
    json.replace(begin, end - begin, AnotherValue(random));
}

void AlterBytes(std::string& text, std::mt19937& random)
{
    if (text.empty()) return;
    // The new length is below the old one, so at least one byte goes.
    if (random() % 4 == 0) return text.resize(random() % text.size());
    for (size_t i = 0, count = 1 + random() % 3; i < count; ++i)
        text[random() % text.size()] = static_cast<char>(32 + random() % 95);
}
