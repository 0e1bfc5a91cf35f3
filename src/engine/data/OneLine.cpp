#include "engine/data/OneLine.h"

#include "engine/data/Text.h"

/// Whether the character is a control character, or changes the direction of the text.
static bool IsControl(char32_t c)
{
    auto isWithin = [c](char32_t first, char32_t last) { return first <= c && c <= last; };
    return c < 0x20 || isWithin(0x7F, 0x9F) || isWithin(0x2028, 0x202E) || isWithin(0x2066, 0x2069);
}

std::string OneLine(std::string_view text, size_t most)
{
    std::u32string letters = Text::ToCharacters(text);
    std::erase_if(letters, IsControl);
    return Text::Trim(Text::FromCharacters(letters.substr(0, most)));
}
