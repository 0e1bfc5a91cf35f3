/*
 * Splits text into rows and fields, or into keys and values. ReadCSV calls ParseCSVline
 * repeatedly, and the shared position carries the progress from row to row. ReadTextAsset unifies
 * the line breaks and passes each line to TextAsset_ReadLine. Nothing is kept between calls.
 */
#include "services/remotedata/CSVFileReader.h"

#include "engine/data/Text.h"

#include <algorithm>

constexpr std::string_view lineBreakMark = "<\\n>";

// Halves doubled quotes first and then removes the enclosing pair: "a ""b""" becomes a "b".
static std::string Unquoted(std::string_view raw)
{
    std::string field = Text::Replace(raw, "\"\"", "\"");
    bool isQuoted = field.size() > 1 && field.front() == '"' && field.back() == '"';
    return isQuoted ? field.substr(1, field.size() - 2) : field;
}

// For "a,b\nc", the first call returns a and b and moves the position from 0 to 4; the second
// returns c and moves it to 5, the end.
CSVFileReader::Row CSVFileReader::ParseCSVline(std::string_view text, size_t& position, char separator)
{
    Row row;
    size_t start = position;
    // whether the current character is inside quotes; two quotes in a row end the quoted part and begin it again
    bool isInQuotes = false;
    for (; position < text.size(); ++position) {
        char c = text[position];
        if (c == '"') isInQuotes = !isInQuotes;
        // Inside quotes, separators and line breaks belong to the field.
        if (isInQuotes || (c != separator && c != '\n')) continue;
        row.push_back(Unquoted(text.substr(start, position - start)));
        start = position + 1;
        if (c != '\n') continue;
        ++position;
        return row;
    }
    // Adds the last field of a text without a final line break.
    if (start < text.size()) row.push_back(Unquoted(text.substr(start)));
    return row;
}

std::vector<CSVFileReader::Row> CSVFileReader::ReadCSV(std::string_view text, char separator)
{
    std::vector<Row> rows;
    // Ends because each call passes a line break or reaches the end. A blank line gives a row with
    // one empty field.
    for (size_t position = 0; position < text.size();) rows.push_back(ParseCSVline(text, position, separator));
    return rows;
}

std::vector<CSVFileReader::Row> CSVFileReader::ReadMarkedText(std::string_view text)
{
    std::vector<Row> rows;
    for (const std::string& row : Text::Split(text, "[ln]")) rows.push_back(Text::Split(row, "[*]"));
    return rows;
}

/// Replaces the key's backslashes by slashes, and removes all slashes but the first.
static std::string ValidateFullTerm(std::string key)
{
    // For example, Menu\Main/Play becomes Menu/MainPlay.
    std::replace(key.begin(), key.end(), '\\', '/');
    size_t first = key.find('/');
    if (first != std::string::npos)
        key.erase(std::remove(key.begin() + static_cast<ptrdiff_t>(first) + 1, key.end(), '/'), key.end());
    return key;
}

std::optional<CSVFileReader::Term> CSVFileReader::TextAsset_ReadLine(std::string_view line)
{
    Term term;
    // Cuts off the comment first, so that an "=" within it isn't taken for the one after the key.
    if (size_t comment = line.rfind("//"); comment != std::string_view::npos) {
        term.comment = DecodeString(Text::Trim(line.substr(comment + 2)));
        line = line.substr(0, comment);
    }
    size_t equals = line.find('=');
    if (equals == std::string_view::npos) return std::nullopt;
    term.key = Text::Trim(line.substr(0, equals));
    std::string value = Text::Replace(Text::Trim(line.substr(equals + 1)), "\r\n", "\n");
    // Real line breaks must be replaced before the marks are decoded; otherwise, the decoded ones
    // would be replaced, too.
    term.value = DecodeString(Text::Replace(value, "\n", "\\n"));
    size_t bracket = term.key.find(']');
    if (term.key.size() > 2 && term.key.front() == '[' && bracket != std::string::npos) {
        // "[Text]Menu/Play = Go" gives the type Text and the key Menu/Play.
        term.termType = term.key.substr(1, bracket - 1);
        term.key.erase(0, bracket + 1);
    }
    term.key = ValidateFullTerm(std::move(term.key));
    return term;
}

std::map<std::string, std::string> CSVFileReader::ReadTextAsset(std::string_view text)
{
    std::map<std::string, std::string> values;
    // Replaces "\r\n" before "\r", since one line break would otherwise become two.
    for (const std::string& line : Text::Lines(Text::Replace(Text::Replace(text, "\r\n", "\n"), "\r", "\n"))) {
        std::optional<Term> term = TextAsset_ReadLine(line);
        // A later line with an empty value doesn't erase an earlier value.
        if (term && !term->key.empty() && !term->value.empty()) values[term->key] = term->value;
    }
    return values;
}

std::string CSVFileReader::EncodeString(std::string_view text)
{
    return Text::Replace(Text::Replace(Text::Replace(text, "\r\n", lineBreakMark), "\r", lineBreakMark), "\n",
                         lineBreakMark);
}
// Restores each mark as "\r\n", whichever line break EncodeString had replaced.
std::string CSVFileReader::DecodeString(std::string_view text) { return Text::Replace(text, lineBreakMark, "\r\n"); }
