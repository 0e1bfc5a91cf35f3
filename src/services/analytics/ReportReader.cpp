#include "services/analytics/ReportReader.h"

#include "engine/data/Text.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/analytics/ReportWords.h"

#include <algorithm>
#include <deque>
#include <map>
#include <memory>
#include <re2/re2.h>

using namespace Reports;

/// The possible names of the events that a row of the reports' table sends, for rows that compute the name.
struct EventNames
{
    // number of letters of the name that the row contains; the rest of the name depends on what is reported
    size_t said = 0;
    std::unique_ptr<RE2> pattern;
};

/// Returns the possible names of a row's events. Their pattern is compiled only once for each row, since games send
/// hundreds of events at a time.
static const EventNames& NamesSentBy(const Row& row)
{
    thread_local std::map<std::pair<std::string_view, bool>, EventNames> known;
    const auto [place, isNew] = known.try_emplace({row.event, row.shape.send != nullptr});
    EventNames& names = place->second;
    if (!isNew) return names;
    std::string pattern;
    for (const ReportWords::Word& word : ReportWords::ToWords(row.event.substr(1))) {
        if (word.joint == '/' || word.joint == '|') pattern += word.joint == '/' ? "|" : "\\|";
        const bool isText = word.kind == '\'';
        pattern += isText ? RE2::QuoteMeta(std::string(word.name)) : ".*";
        if (isText) names.said += word.name.size();
    }
    names.pattern = std::make_unique<RE2>(row.shape.send ? "(?:" + pattern + ").*" : pattern);
    return names;
}

/// Returns how many letters of the event's name are written in the row, which may leave parts of the name open until
/// the event is sent. 0 if the event can't come from this row.
static size_t MatchingLetters(const Row& row, const std::string& event, size_t fieldCount)
{
    if (row.event == event) return event.size();
    const bool isBeginning = row.shape.send && !row.event.empty() && event.starts_with(row.event);
    if (!row.event.starts_with('=')) return isBeginning ? row.event.size() : 0;
    const EventNames& names = NamesSentBy(row);
    // a row whose events may have any name is only recognised by its number of fields
    if (names.said == 0) return row.fieldCount == fieldCount;
    return RE2::FullMatch(event, *names.pattern) ? names.said : 0;
}

/// Returns the row from which an event probably comes: the one that contains the most letters of the event's name.
/// Among equals, it is one with the same number of fields, or else one with a function that may add fields
/// (`shape.send`).
static const Row* RowOf(const std::string& event, size_t fieldCount)
{
    const std::vector<const Row*> rows = AllRows();
    const auto fit = [&](const Row* row) {
        return std::tuple(MatchingLetters(*row, event, fieldCount), row->fieldCount == fieldCount,
                          row->shape.send != nullptr);
    };
    const auto best = std::ranges::max_element(rows, {}, fit);
    return best != rows.end() && std::get<0>(fit(*best)) > 0 ? *best : nullptr;
}

/// Returns a name for the field: the one that the row uses, or else the field's expression; empty for a constant.
static std::string NameOf(const Row& row, size_t place)
{
    for (const ReportWords::Cell& cell : ReportWords::ToCells(row.cells)) {
        if (cell.place != place) continue;
        for (const ReportWords::Word& word : ReportWords::ToWords(cell.words))
            if (word.kind != '\'') return std::string(word.kind == ':' ? word.how : word.name) + "=";
    }
    return {};
}

std::string ReportReader::DescribeReport(const std::string& event, const std::string& subEvent)
{
    const std::vector<std::string> fields = Text::Split(subEvent, ";");
    const Row* row = RowOf(event, fields.size());
    if (!row) return "? " + event + "  " + subEvent;
    // true if the event may have another number of fields than the row: the row's function `send` may add some, and the
    // text in a row's only field may contain several, separated by semicolons
    const bool mayVary = row->shape.send || row->fieldCount == 1;
    const bool isRight = row->fieldCount == fields.size() || mayVary;
    // if the row contains no more letters of the event's name than this, it may be the wrong row
    constexpr size_t sure = 2;
    const bool isSure = MatchingLetters(*row, event, fields.size()) > sure;
    // How many of the event's fields get names from the row. If the event has another number of fields than the row,
    // only its first field surely is the row's first one.
    const size_t named = !isSure ? 0 : row->fieldCount == fields.size() ? fields.size() : 1;
    std::string text = (isRight ? "  " : "! ") + event + " ";
    for (size_t i = 0; i < fields.size(); ++i)
        if (!fields[i].empty()) text += " " + (i < named ? NameOf(*row, i) : "") + fields[i];
    return text;
}

// --- The list

static constexpr const char* between = "\t";

std::string ReportReader::ListKnownReports()
{
    std::string list;
    for (const Row* row : AllRows())
        list += Text::Join(std::vector<std::string>{std::string(row->operation), std::string(row->event),
                                                    std::to_string(row->fieldCount), row->shape.send ? "varies" : "",
                                                    std::string(row->cells)},
                           between) +
                "\n";
    return list;
}

void ReportReader::AddKnownReports(const std::string& list)
{
    static std::deque<std::vector<std::string>> texts; // the rows refer to them
    for (const std::string& line : Text::SplitWithoutEmpty(list, "\n")) {
        const std::vector<std::string>& parts = texts.emplace_back(Text::Split(line, between));
        if (parts.size() != 5) continue;
        const auto fieldCount = static_cast<size_t>(Text::ToInt(parts[2]).value_or(0));
        const Shape shape{"", parts[3].empty() ? nullptr : [](const Report&) {}};
        AddRows({{parts[0], parts[1], fieldCount, parts[4], shape}});
    }
}
