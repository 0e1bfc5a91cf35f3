// Parses the expressions by which rows of the catalogue say what a field contains. The README of src/game/reports
// describes them.
#pragma once

#include <string_view>
#include <vector>

namespace ReportWords {

struct Word
{
    char joint; // the sign before this part of the expression: '|', '+', or '/' before an alternative
    // What the part stands for. '\'': a text; '@': a value that all reports can use. The others stand for a value that
    // this report was given: ' ': as it is; '#': its number; ':': as a writer function describes it; '?': one of two
    // words
    char kind;
    std::string_view name; // name of the value that the report was given, or the text itself
    std::string_view how;  // name of the writer function; for '?', the two words for true and false, as "Yes:No"
};
std::vector<Word> ToWords(std::string_view text);

struct Cell
{
    size_t place;
    std::string_view words;
};
std::vector<Cell> ToCells(std::string_view text);

/// Returns the text before the first of these signs. Removes the text and the sign from `rest`, and writes the sign
/// into `sign`. Signs in quotes don't count.
std::string_view CutUntil(std::string_view signs, std::string_view& rest, char* sign = nullptr);
}
