// The marks that label texts may carry, turned into plain characters with a style each.
#pragma once

#include "engine/base/Color.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct TextStyle
{
    Color color; // counts where it has one; otherwise the label's own
    bool hasColor = false;
    bool isBold = false;
    bool isItalic = false;
    bool isUnderlined = false;
    bool isStruck = false;
    int link = -1; // into StyledText::links

    bool operator==(const TextStyle&) const = default;
};

struct StyledText
{
    std::vector<char32_t> characters;
    std::vector<uint16_t> styleOf; // for each character, into styles
    std::vector<TextStyle> styles;
    std::vector<std::string> links;
};

namespace Markup {

/// Refills the buffers of an earlier text. Without markup everything is plain.
void Parse(std::string_view text, bool usesMarkup, StyledText& into);
/// The text as it reads, without its marks.
std::string Strip(std::string_view text);
/// Shows as typed, whatever brackets it holds: for names inside texts with markup.
std::string Escape(std::string_view plain);
/// For texts that appear letter by letter: the byte behind all marks that stand there, if any ...
size_t SkipMarks(std::string_view text, size_t at);
/// ... and the byte behind the next character and the marks that follow it.
size_t NextCharacter(std::string_view text, size_t at);

}
