#include "services/analytics/ReportReader.h"

#include "engine/data/Text.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/analytics/ReportWords.h"

#include <algorithm>
#include <re2/re2.h>

using namespace Reports;

/// Some names are put together when they are sent, and shapes add to others.
static bool Sends(const Row& row, const std::string& event)
{
    if (row.event == event) return true;
    if (!row.event.starts_with('=')) return row.shape.send && !row.event.empty() && event.starts_with(row.event);
    std::string names;
    for (const ReportWords::Word& word : ReportWords::ToWords(row.event.substr(1))) {
        if (word.joint == '/' || word.joint == '|') names += word.joint == '/' ? "|" : "\\|";
        names += word.kind == '\'' ? RE2::QuoteMeta(std::string(word.name)) : ".+";
    }
    return RE2::FullMatch(event, names);
}

/// One of just that name, before those that put theirs together; and one with as many fields, where there is one.
static const Row* RowOf(const std::string& event, size_t fieldCount)
{
    const auto fit = [&](const Row* row) {
        return Sends(*row, event) ? 1 + 2 * (row->event == event) + (row->fieldCount == fieldCount) : 0;
    };
    const std::vector<const Row*> rows = AllRows();
    const auto best = std::ranges::max_element(rows, {}, fit);
    return best != rows.end() && fit(*best) > 0 ? *best : nullptr;
}

/// By what the row calls it; without a name where it is always the same.
static std::string NameOf(const Row& row, size_t place)
{
    for (const ReportWords::Cell& cell : ReportWords::ToCells(row.cells)) {
        if (cell.place != place) continue;
        for (const ReportWords::Word& word : ReportWords::ToWords(cell.words))
            if (word.kind != '\'') return std::string(word.name) + "=";
    }
    return {};
}

std::string ReportReader::Explain(const std::string& event, const std::string& subEvent)
{
    const std::vector<std::string> fields = Text::Split(subEvent, ";");
    const Row* row = RowOf(event, fields.size());
    if (!row) return "? " + event + "  " + subEvent;
    const bool isRight = row->fieldCount == fields.size() || row->fieldCount <= 1;
    std::string text = (isRight ? "  " : "! ") + event + " ";
    for (size_t i = 0; i < fields.size(); ++i)
        if (!fields[i].empty()) text += " " + NameOf(*row, i) + fields[i];
    return text;
}
