/*
 * Takes one character at a time off the front of a UTF-8 text, which mustn't be empty.
 */
#include "engine/data/Utf8.h"

/// Bytes in a character that begins with this byte; 0 if no character does.
static size_t SizeFrom(unsigned first)
{
    if (first < 0x80) return 1;
    // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only begin overlong forms, and
    // those above 0xF4 would pass 0x10FFFF.
    if (first < 0xC2 || first > 0xF4) return 0;
    return first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
}

std::optional<char32_t> Utf8::TakeCharacter(std::string_view& text)
{
    auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    unsigned first = byte(0);
    size_t size = SizeFrom(first);
    char32_t character = size < 2 ? first : first & (0x7F >> size);
    bool isWhole = size > 0 && size <= text.size();
    for (size_t i = 1; isWhole && i < size; ++i) {
        isWhole = (byte(i) & 0xC0) == 0x80;
        character = character << 6 | (byte(i) & 0x3F);
    }
    // By size, the smallest character that needs so many bytes; refuses overlong forms.
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    bool isSurrogate = character >= 0xD800 && character < 0xE000;
    isWhole = isWhole && character >= smallest[size] && character <= 0x10FFFF && !isSurrogate;
    // A broken start costs one byte, so a caller's loop always moves on.
    text.remove_prefix(isWhole ? size : 1);
    return isWhole ? std::optional(character) : std::nullopt;
}
