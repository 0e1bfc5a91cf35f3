// Turns the markup of label texts into plain characters with a style each.
#pragma once

#include "engine/base/Color.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct TextStyle
{
    Color color; // only valid if hasColor is set; otherwise the label's own colour counts
    bool hasColor = false;
    bool isBold = false;
    bool isItalic = false;
    bool isUnderlined = false;
    bool isStruck = false;
    int link = -1; // index in StyledText::links; -1: none

    bool operator==(const TextStyle&) const = default;
};

struct StyledText
{
    std::vector<char32_t> characters;
    std::vector<uint16_t> styleOf; // for each character, the index of its style in `styles`
    std::vector<TextStyle> styles;
    std::vector<std::string> links;
};

namespace Markup {

/// Fills `into` with the text's characters and their styles; its memory is reused. Without markup, everything is plain.
void Parse(std::string_view text, bool usesMarkup, StyledText& into);
/// The text without its markup.
std::string Strip(std::string_view text);
/// Escapes brackets, for names inside texts with markup.
std::string Escape(std::string_view plain);
/// For texts that appear letter by letter: returns the position behind all marks that begin at `at`.
size_t SkipMarks(std::string_view text, size_t at);
/// For texts that appear letter by letter: returns the position behind the next character and the marks that follow it.
size_t NextCharacter(std::string_view text, size_t at);

}
