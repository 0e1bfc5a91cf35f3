// The words in which rows of the catalogue say what stands in a field. The page of src/game/reports tells them.
#pragma once

#include <string_view>
#include <vector>

namespace ReportWords {

struct Word
{
    char joint; // before it: '|', '+', or '/' before another choice
    char kind;  // '\'' a text, '@' a value; of what was told: ' ' itself, '#' its number, ':' written, '?' yes or no
    std::string_view name; // or the text itself
    std::string_view how;  // the writer, or "Yes:No"
};
std::vector<Word> ToWords(std::string_view text);

struct Cell
{
    size_t place;
    std::string_view words;
};
std::vector<Cell> ToCells(std::string_view text);

/// What stands before the first of these signs, which goes with it. Quoted ones don't count.
std::string_view TakeUntil(std::string_view signs, std::string_view& rest, char* sign = nullptr);

}
