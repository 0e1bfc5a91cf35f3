/*
 * Turns a call of Reports::Record into an event. The operation's name selects a row, whose
 * expressions are split into words and filled from the told values, the registered values and the
 * writers. The finished report goes to the operation's listeners first and then, if the row's
 * switch allows it, to the servers. Rows, values, writers and listeners share one catalogue and
 * are looked up by name at the time of the report, so they must be added before it. A name that
 * nobody has added yields an empty text; FaultsOfCatalogue finds such names.
 */
#include "services/analytics/ReportCatalogue.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Guarded.h"
#include "engine/data/Text.h"
#include "services/analytics/ReportWords.h"
#include "services/remotedata/QVPluginsManager.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <set>
#include <typeindex>

namespace {

using namespace Reports;
using namespace ReportWords;

struct Catalogue
{
    std::map<std::string, Row, std::less<>> rows;
    std::map<std::string, std::function<std::string()>, std::less<>> values;
    std::multimap<std::string, std::function<void(const Report&)>, std::less<>> followers;
    using Writer = std::function<std::string(const Value&)>;
    // Functions that convert reported objects to text, by the function's name and then by the object's type.
    std::map<std::string, std::map<std::type_index, Writer>, std::less<>> writers;

    static Catalogue& Get()
    {
        // Created at its first use and never destroyed, so code that runs before main or during
        // exit can use it too.
        static Catalogue& all = *new Catalogue;
        return all;
    }
};

// --- What cells say

/// Converts a reported value to text with the writer function of that name; empty if that function is for other types.
std::string WriteValue(std::string_view name, const Value& value)
{
    const auto& writers = Catalogue::Get().writers;
    const auto known = writers.find(name);
    if (known == writers.end()) return {};
    // A writer made by AddWriter returns an empty text for a value of another type, so the first
    // text that isn't empty wins.
    for (const auto& [kind, write] : known->second)
        if (std::string text = write(value); !text.empty()) return text;
    return {};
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
    // A value that wasn't told stays empty even for '#', rather than becoming "0".
    if (!value) return {};
    if (word.kind == '#') return std::to_string(value->Number());
    if (word.kind == ':') return WriteValue(word.how, *value);
    if (word.kind == ' ') return value->Text();
    // Here `how` holds both texts: with "won:lost", CutUntil takes "won" off the front and leaves
    // "lost" in `no`.
    std::string_view no = word.how;
    const std::string_view yes = CutUntil(":", no);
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
    for (const Cell& cell : ToCells(row.cells)) add(cell.words);
    for (std::string_view words : {row.money.currency, row.money.amount, row.money.balance}) add(words);
    return all;
}

std::set<std::string_view> NamesUsedBy(const Row& row)
{
    std::set<std::string_view> names;
    // Literals and '@' values don't come from the caller, so they aren't expected among the told
    // values.
    for (const Word& word : AllWordsOf(row))
        if (word.kind != '\'' && word.kind != '@') names.insert(word.name);
    for (std::string_view rest = row.shape.takes; !rest.empty();) names.insert(CutUntil(",", rest));
    return names;
}

/// Describes how the reported values differ from those that the report's row in the table uses; empty if they match.
std::string DescribeMismatch(const Row& row, Told told)
{
    std::set<std::string_view> wanted = NamesUsedBy(row);
    // Each name is erased when it is found, so a name that is told twice is also described as
    // unused. What remains in `wanted` was never told.
    for (const Named& each : told)
        if (wanted.erase(each.name) == 0) return fmt::format("{} doesn't use \"{}\"", row.operation, each.name);
    return wanted.empty() ? "" : fmt::format("{} wants \"{}\"", row.operation, *wanted.begin());
}

void Check(const Row* row, std::string_view operation, Told told)
{
    // does nothing in tests that register only some folders, and so have no table of reports
    if (Catalogue::Get().rows.empty()) return;
    ASSERT(row, fmt::format("no row of the reports is called {}", operation));
    const std::string misfit = DescribeMismatch(*row, told);
    ASSERT(misfit.empty(), misfit);
}

std::string FaultOf(const Row& row, const Word& word)
{
    const Catalogue& all = Catalogue::Get();
    // Told names can't be checked here, because they are known only when a report is made; Check
    // compares them then.
    if (word.kind == '@' && !all.values.contains(word.name)) return fmt::format("{}: no @{}", row.operation, word.name);
    if (word.kind == ':' && !all.writers.contains(word.how)) return fmt::format("{}: no :{}", row.operation, word.how);
    return {};
}

}

// --- Reports

Reports::Report::Report(const Row& row, Told told) : m_told(told)
{
    event.name = row.event.starts_with('=') ? Text(row.event.substr(1)) : row.event;
    event.fields.resize(row.fieldCount);
    // A cell beyond the row's field count is left out here; FaultsOfCatalogue lists it.
    for (const Cell& cell : ToCells(row.cells))
        if (cell.place < row.fieldCount) event.fields[cell.place] = Text(cell.words);
    if (row.money.currency.empty()) return;
    event.currencyName = Text(row.money.currency);
    event.currencyValue = Text(row.money.amount);
    // Without a balance expression, the writer "balance" gets the currency's number, or -1 if the
    // currency's text isn't a number. The leading "::" is needed because Text alone means the
    // member function here.
    event.accountBalance = row.money.balance.empty()
                               ? WriteValue("balance", ::Text::ToInt(event.currencyName).value_or(-1))
                               : Text(row.money.balance);
}

std::string Reports::Report::Text(std::string_view words) const
{
    std::string text;
    bool says = false;
    for (const Word& word : ToWords(words)) {
        // A '/' starts an alternative: "tab/@screen" yields `tab` if that says something, and
        // otherwise drops what was collected and goes on with @screen. Once something was said,
        // the rest of the expression is skipped.
        if (word.joint == '/') {
            if (says) break;
            text.clear();
        }
        const std::string more = TextOfWord(word, *this);
        says = says || !more.empty();
        if (word.joint == '|') text += '|';
        text += more;
    }
    // Bars alone don't count as text: if both parts of "who:info|level" are empty, the result is
    // "" and not "|". If only the level is 5, it is "|5".
    return says ? text : "";
}

const Reports::Value* Reports::Report::Find(std::string_view name) const
{
    const Named* named = std::ranges::find(m_told, name, &Named::name);
    return named == m_told.end() ? nullptr : &named->value;
}

void Reports::Record(std::string_view operation, Told told)
{
    const auto& rows = Catalogue::Get().rows;
    const auto found = rows.find(operation);
    const Row* row = found == rows.end() ? nullptr : &found->second;
    // Checked before the switches, so that a wrong call is noticed in development even if its
    // report is switched off.
    if (Engine::isDevelopmentBuild) Check(row, operation, told);
    // Switch::None asks whether reports are made at all. If not, the listeners get nothing either.
    if (!row || (isHeard && !isHeard(Switch::None))) return;
    const auto [follower, last] = Catalogue::Get().followers.equal_range(operation);
    // The row's own switch decides only about the servers; listeners are called regardless of it.
    const bool isSent = QVPluginsManager::OnQVAEventReceived.Any() && (!isHeard || isHeard(row->heeds));
    if (!isSent && follower == last) return;
    // Names the report in the log if something fails here, which mustn't affect the caller: rewards are paid between
    // two reports.
    const auto where = [&] { return fmt::format("in the report {}", operation); };
    const auto tell = [&] {
        const Report report(*row, told);
        // Each listener has its own guard, so that one that fails keeps neither the others nor the
        // servers from getting the report. The report ends with this call, so listeners must copy
        // what they need later.
        for (auto each = follower; each != last; ++each) Guarded([&] { each->second(report); }, where);
        if (isSent) row->shape.send ? row->shape.send(report) : report.event.Send();
    };
    Guarded(tell, where);
}

// --- The catalogue

std::vector<const Reports::Row*> Reports::AllRows()
{
    std::vector<const Row*> rows;
    // The pointers lead into the map and stay valid when more rows are added.
    for (const auto& [operation, row] : Catalogue::Get().rows) rows.push_back(&row);
    return rows;
}

void Reports::AddRows(std::initializer_list<Row> rows)
{
    // A later row with the same operation replaces the earlier one. Only the key is copied as a
    // string: the row's own texts are views, so they must last as long as the catalogue, as
    // literals do.
    for (const Row& row : rows) Catalogue::Get().rows.insert_or_assign(std::string(row.operation), row);
}
void Reports::Listen(std::string operation, std::function<void(const Report&)> hear)
{
    // Listeners of the same operation are kept side by side and called in the order in which they
    // were added.
    Catalogue::Get().followers.emplace(std::move(operation), std::move(hear));
}
void Reports::AddValue(std::string name, std::function<std::string()> value)
{
    Catalogue::Get().values.insert_or_assign(std::move(name), std::move(value));
}
void Reports::AddWriterOf(std::string name, std::function<std::string(const Value&)> write, const std::type_info& kind)
{
    // A second writer with the same name and type replaces the first; one for another type is
    // added beside it.
    Catalogue::Get().writers[std::move(name)].insert_or_assign(kind, std::move(write));
}

std::vector<std::string> Reports::FaultsOfCatalogue()
{
    std::vector<std::string> faults;
    for (const auto& [operation, row] : Catalogue::Get().rows) {
        for (const Word& word : AllWordsOf(row))
            if (std::string fault = FaultOf(row, word); !fault.empty()) faults.push_back(fault);
        // Places count from 0, so in a row with 3 fields a cell at place 3 is a fault.
        for (const Cell& cell : ToCells(row.cells))
            if (cell.place >= row.fieldCount)
                faults.push_back(fmt::format("{}: no place for {}", operation, cell.words));
    }
    return faults;
}
