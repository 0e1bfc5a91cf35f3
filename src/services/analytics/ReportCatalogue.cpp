#include "services/analytics/ReportCatalogue.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"
#include "engine/data/Text.h"
#include "services/remotedata/QVPluginsManager.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <set>

namespace {

using namespace Reports;

struct Catalogue
{
    std::map<std::string, Row, std::less<>> rows;
    std::map<std::string, std::function<std::string()>, std::less<>> values;
    std::map<std::string, std::function<std::string(const Value&)>, std::less<>> writers;

    static Catalogue& Get()
    {
        static Catalogue& all = *new Catalogue;
        return all;
    }
};

// --- The words of cells

/// What stands before the first of these signs, which goes with it. Quoted ones don't count.
std::string_view TakeUntil(std::string_view signs, std::string_view& rest, char* sign = nullptr)
{
    size_t end = 0;
    for (bool isQuoted = false; end < rest.size() && (isQuoted || signs.find(rest[end]) == signs.npos); ++end)
        if (rest[end] == '\'') isQuoted = !isQuoted;
    std::string_view taken = rest.substr(0, end);
    if (sign) *sign = end < rest.size() ? rest[end] : '\0';
    rest.remove_prefix(std::min(end + 1, rest.size()));
    while (taken.starts_with(' ')) taken.remove_prefix(1);
    while (taken.ends_with(' ')) taken.remove_suffix(1);
    return taken;
}

struct Word
{
    char joint; // before it: '|', '+', or '/' before another choice
    char kind;  // '\'' a text, '@' a value; of what was told: ' ' itself, '#' its number, ':' written, '?' yes or no
    std::string_view name; // or the text itself
    std::string_view how;  // the writer, or "Yes:No"
};

Word ToWord(char joint, std::string_view text)
{
    if (text.starts_with('\'')) return {joint, '\'', text.substr(1, text.size() - 2), {}};
    if (text.starts_with('@') || text.starts_with('#')) return {joint, text[0], text.substr(1), {}};
    char kind;
    const std::string_view name = TakeUntil("?:", text, &kind);
    return {joint, kind ? kind : ' ', name, text};
}

std::vector<Word> ToWords(std::string_view text)
{
    std::vector<Word> words;
    for (char joint = '+', next; !text.empty(); joint = next) {
        const std::string_view word = TakeUntil("/|+", text, &next);
        words.push_back(ToWord(joint, word));
    }
    return words;
}

struct Cell
{
    size_t place;
    std::string_view words;
};

std::vector<Cell> CellsOf(const Row& row)
{
    std::vector<Cell> cells;
    for (std::string_view rest = row.cells; !rest.empty();) {
        std::string_view words = TakeUntil(",", rest);
        const std::string_view place = TakeUntil(" ", words);
        cells.push_back({static_cast<size_t>(Text::ToInt(place).value_or(-1)), words});
    }
    return cells;
}

std::string Written(std::string_view writer, const Value& value)
{
    const auto& writers = Catalogue::Get().writers;
    const auto known = writers.find(writer);
    return known == writers.end() ? std::string() : known->second(value);
}

std::string TextOfWord(const Word& word, const Report& report)
{
    if (word.kind == '\'') return std::string(word.name);
    if (word.kind == '@') {
        const auto& values = Catalogue::Get().values;
        const auto known = values.find(word.name);
        return known == values.end() ? std::string() : known->second();
    }
    const Value* value = report.Find(word.name);
    if (!value) return {};
    if (word.kind == '#') return std::to_string(value->Number());
    if (word.kind == ':') return Written(word.how, *value);
    if (word.kind == ' ') return value->Text();
    std::string_view no = word.how;
    const std::string_view yes = TakeUntil(":", no);
    return std::string(value->IsTrue() ? yes : no);
}

// --- What authors got wrong

std::vector<Word> AllWordsOf(const Row& row)
{
    std::vector<Word> all;
    auto add = [&](std::string_view words) {
        for (const Word& word : ToWords(words)) all.push_back(word);
    };
    if (row.event.starts_with('=')) add(row.event.substr(1));
    for (const Cell& cell : CellsOf(row)) add(cell.words);
    for (std::string_view words : {row.money.currency, row.money.amount, row.money.balance}) add(words);
    return all;
}

std::set<std::string_view> NamesUsedBy(const Row& row)
{
    std::set<std::string_view> names;
    for (const Word& word : AllWordsOf(row))
        if (word.kind != '\'' && word.kind != '@') names.insert(word.name);
    for (std::string_view rest = row.shape.takes; !rest.empty();) names.insert(TakeUntil(",", rest));
    return names;
}

/// Empty when what is told is just what the row uses.
std::string Misfit(const Row& row, Told told)
{
    std::set<std::string_view> wanted = NamesUsedBy(row);
    for (const Named& each : told)
        if (wanted.erase(each.name) == 0) return fmt::format("{} doesn't use \"{}\"", row.operation, each.name);
    return wanted.empty() ? "" : fmt::format("{} wants \"{}\"", row.operation, *wanted.begin());
}

void Check(const Row* row, std::string_view operation, Told told)
{
    if (Catalogue::Get().rows.empty()) return; // a test of some folders only
    ASSERT(row, fmt::format("no row of the reports is called {}", operation));
    const std::string misfit = Misfit(*row, told);
    ASSERT(misfit.empty(), misfit);
}

std::string FaultOf(const Row& row, const Word& word)
{
    const Catalogue& all = Catalogue::Get();
    if (word.kind == '@' && !all.values.contains(word.name)) return fmt::format("{}: no @{}", row.operation, word.name);
    if (word.kind == ':' && !all.writers.contains(word.how)) return fmt::format("{}: no :{}", row.operation, word.how);
    return {};
}

}

// --- Values

std::string Reports::Value::Text() const
{
    struct Writer
    {
        std::string operator()(bool value) const { return value ? "1" : "0"; }
        std::string operator()(int64_t value) const { return std::to_string(value); }
        std::string operator()(float value) const { return Text::Exact(value); }
        std::string operator()(double value) const { return Text::Exact(value); }
        std::string operator()(std::string_view value) const { return OneField(value); }
        std::string operator()(const Enumerator& value) const { return NameIn(*value.names, value.value); }
        std::string operator()(const Thing&) const { return {}; }
    };
    return std::visit(Writer{}, m_value);
}

int64_t Reports::Value::Number() const
{
    if (const auto* enumerator = std::get_if<Enumerator>(&m_value)) return enumerator->value;
    const auto* number = std::get_if<int64_t>(&m_value);
    return number ? *number : 0;
}

bool Reports::Value::IsTrue() const
{
    const bool* value = std::get_if<bool>(&m_value);
    return value ? *value : Number() != 0;
}

std::string Reports::OneField(std::string_view text) { return Text::Replace(text, ";", " "); }

// --- Reports

Reports::Report::Report(const Row& row, Told told) : m_told(told)
{
    event.name = row.event.starts_with('=') ? Text(row.event.substr(1)) : row.event;
    event.fields.resize(row.fieldCount);
    for (const Cell& cell : CellsOf(row))
        if (cell.place < row.fieldCount) event.fields[cell.place] = Text(cell.words);
    if (row.money.currency.empty()) return;
    event.currencyName = Text(row.money.currency);
    event.currencyValue = Text(row.money.amount);
    event.accountBalance = row.money.balance.empty()
                               ? Written("balance", ::Text::ToInt(event.currencyName).value_or(-1))
                               : Text(row.money.balance);
}

std::string Reports::Report::Text(std::string_view words) const
{
    std::string text;
    bool says = false;
    for (const Word& word : ToWords(words)) {
        if (word.joint == '/') {
            if (says) break;
            text.clear();
        }
        const std::string more = TextOfWord(word, *this);
        says = says || !more.empty();
        if (word.joint == '|') text += '|';
        text += more;
    }
    return says ? text : "";
}

const Reports::Value* Reports::Report::Find(std::string_view name) const
{
    const Named* named = std::ranges::find(m_told, name, &Named::name);
    return named == m_told.end() ? nullptr : &named->value;
}

void Reports::Tell(std::string_view operation, Told told)
{
    const auto& rows = Catalogue::Get().rows;
    const auto found = rows.find(operation);
    const Row* row = found == rows.end() ? nullptr : &found->second;
    if constexpr (Engine::isDevelopmentBuild) Check(row, operation, told);
    if (!row || !QVPluginsManager::OnQVAEventReceived.Any() || (isHeard && !isHeard(row->heeds))) return;
    const Report report(*row, told);
    row->shape.send ? row->shape.send(report) : report.event.Send();
}

// --- The catalogue

void Reports::AddRows(std::initializer_list<Row> rows)
{
    for (const Row& row : rows) Catalogue::Get().rows.insert_or_assign(std::string(row.operation), row);
}
void Reports::AddValue(std::string name, std::function<std::string()> value)
{
    Catalogue::Get().values.insert_or_assign(std::move(name), std::move(value));
}
void Reports::AddWriterOf(std::string name, std::function<std::string(const Value&)> write)
{
    Catalogue::Get().writers.insert_or_assign(std::move(name), std::move(write));
}

std::vector<std::string> Reports::FaultsOfCatalogue()
{
    std::vector<std::string> faults;
    for (const auto& [operation, row] : Catalogue::Get().rows) {
        for (const Word& word : AllWordsOf(row))
            if (std::string fault = FaultOf(row, word); !fault.empty()) faults.push_back(fault);
        for (const Cell& cell : CellsOf(row))
            if (cell.place >= row.fieldCount)
                faults.push_back(fmt::format("{}: no place for {}", operation, cell.words));
    }
    return faults;
}
