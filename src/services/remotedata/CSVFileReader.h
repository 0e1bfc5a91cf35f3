// Tables and "key = value" lists in the services' text files.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace CSVFileReader {

using Row = std::vector<std::string>;

/// Reads a table. Fields may be enclosed in quotes; within them, two quotes stand for one.
std::vector<Row> ReadCSV(std::string_view text, char separator = ',');
/// Reads the row that begins at `position`, and moves `position` behind it.
Row ParseCSVline(std::string_view text, size_t& position, char separator);

/// Reads a table whose rows end with "[ln]", and whose fields end with "[*]".
std::vector<Row> ReadMarkedText(std::string_view text); // At rest: a file in this form

struct Term
{
    std::string key; // the key, which may have two parts with a slash between them; any further slashes are removed
    std::string value;
    std::string comment;  // the comment: the text after the last "//"
    std::string termType; // what kind of entry this is: the text in brackets before the key
};
/// Reads a line "key = value"; absent if it contains no "=".
std::optional<Term> TextAsset_ReadLine(std::string_view line);
/// Returns the values of a list by their keys. If a key occurs twice, the later value counts.
std::map<std::string, std::string> ReadTextAsset(std::string_view text); // At rest: nothing calls this yet

/// Replaces line breaks by a mark of four characters; DecodeString does the opposite.
std::string EncodeString(std::string_view text); // At rest: nothing calls this yet
std::string DecodeString(std::string_view text);

}
