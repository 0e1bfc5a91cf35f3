/*
 * Splits the expressions of catalogue rows at three levels: commas part the cells, a blank parts a
 * cell's place from its words, and the joints part the words. At each level, CutUntil shortens the
 * remaining text until nothing is left. The results are views, so the row's text must outlive
 * them.
 */
#include "services/analytics/ReportWords.h"

#include "engine/data/Text.h"

#include <algorithm>

std::string_view ReportWords::CutUntil(std::string_view signs, std::string_view& rest, char* sign)
{
    size_t end = 0;
    for (bool isQuoted = false; end < rest.size() && (isQuoted || signs.find(rest[end]) == signs.npos); ++end)
        if (rest[end] == '\'') isQuoted = !isQuoted;
    std::string_view taken = rest.substr(0, end);
    if (sign) *sign = end < rest.size() ? rest[end] : '\0';
    // Without a sign, `end` is the size of the text, and skipping one more character would go out
    // of range.
    rest.remove_prefix(std::min(end + 1, rest.size()));
    while (taken.starts_with(' ')) taken.remove_prefix(1);
    while (taken.ends_with(' ')) taken.remove_suffix(1);
    return taken;
}

static ReportWords::Word ToWord(char joint, std::string_view text)
{
    if (text.starts_with('\'')) return {joint, '\'', text.substr(1, text.size() - 2), {}};
    if (text.starts_with('@') || text.starts_with('#')) return {joint, text[0], text.substr(1), {}};
    char kind;
    const std::string_view name = ReportWords::CutUntil("?:", text, &kind);
    return {joint, kind ? kind : ' ', name, text};
}

std::vector<ReportWords::Word> ReportWords::ToWords(std::string_view text)
{
    std::vector<Word> words;
    // Each word keeps the sign before it, and the first counts as '+': "a/b" gives '+' with a,
    // then '/' with b.
    for (char joint = '+', next; !text.empty(); joint = next) {
        const std::string_view word = CutUntil("/|+", text, &next);
        words.push_back(ToWord(joint, word));
    }
    return words;
}

std::vector<ReportWords::Cell> ReportWords::ToCells(std::string_view text)
{
    std::vector<Cell> cells;
    for (; !text.empty();) {
        std::string_view words = CutUntil(",", text);
        const std::string_view place = CutUntil(" ", words);
        // An unreadable place becomes the largest size_t, which matches no field.
        cells.push_back({static_cast<size_t>(Text::ToInt(place).value_or(-1)), words});
    }
    return cells;
}
