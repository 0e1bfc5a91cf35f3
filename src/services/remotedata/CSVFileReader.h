// Tables and "key = value" lists in the services' text files.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace CSVFileReader {

using Row = std::vector<std::string>;

/// Fields may be enclosed in quotes, with two quotes for one inside.
std::vector<Row> ReadCSV(std::string_view text, char separator = ',');
/// Reads the row that begins at the position, and moves the position behind it.
Row ParseCSVline(std::string_view text, size_t& position, char separator);

/// Rows end with "[ln]" and fields with "[*]".
std::vector<Row> ReadMarkedText(std::string_view text); // At rest: a file in this form

struct Term
{
    std::string key; // contains at most one slash
    std::string value;
    std::string comment;  // the text after the last "//"
    std::string termType; // the text in brackets before the key
};
/// Absent if the line contains no "=".
std::optional<Term> TextAsset_ReadLine(std::string_view line);
/// The values by key; if a key occurs twice, the later value counts.
std::map<std::string, std::string> ReadTextAsset(std::string_view text); // At rest: a caller

/// Replaces line breaks by "<\n>", a mark of four characters, and the other way round.
std::string EncodeString(std::string_view text); // At rest: a caller
std::string DecodeString(std::string_view text);

}
