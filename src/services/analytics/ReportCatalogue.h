// Determines what Reports::Record sends: a table of rows. The README of src/game/reports explains how to add some.
#pragma once

#include "services/analytics/QVAEvent.h"
#include "services/analytics/Reports.h"

#include <functional>
#include <string>
#include <vector>

namespace Reports {

class Report;

/// A function that makes a row's events in code. Reports need it if they send several events, or if the row's texts
/// (see Row::cells) can't describe the event's fields.
struct Shape
{
    // names of the values that the function uses, out of those that are passed to Reports::Record: "rewards, quest"
    std::string_view takes;
    void (*send)(const Report& report);
};

/// The remote variables that can switch off a row of the reports' table.
enum class Switch : int
{
    All,        // for most reports: "BLOCK_ALL_QVA" switches them off
    Lessons,    // for reports about fights and lessons: "BLOCK_ALL_QVA" or "BLOCK_GAMEPLAY_QVA" switches them off
    Developers, // reports that "BLOCK_ALL_QVA" switches off, and also "ENABLED_DEVELOPER_QVA" if it is 0
    None
};

/// What was earned or spent, for events about money. Each member is an expression like those in Row::cells. Without a
/// balance, the wallet's current amount of that currency is used.
struct Money
{
    std::string_view currency, amount, balance = {};
};

class Row
{
public:
    /// Makes a row of the reports' table. After its cells, Money, a Switch or a Shape may follow.
    template <class... Extras> Row(std::string_view operation, std::string_view event, size_t fieldCount,
                                   std::string_view cells = {}, const Extras&... extras)
        : operation(operation), event(event), fieldCount(fieldCount), cells(cells)
    {
        (SetExtra(extras), ...);
    }

    std::string_view operation; // name of the report, which callers pass to Reports::Record
    // the event's name at the servers; if it begins with "=", the rest is an expression like those in `cells`, which
    // yields the name
    std::string_view event;
    size_t fieldCount;
    // position and expression of each field that isn't empty: "0 tab/@screen, 6 @level, 8 'Source'"
    std::string_view cells;
    Money money;
    Switch heeds = Switch::All;
    Shape shape{};

private:
    void SetExtra(const Money& extra) { money = extra; }
    void SetExtra(Switch extra) { heeds = extra; }
    void SetExtra(const Shape& extra) { shape = extra; }
};

/// A report that is being made: the values that were told, and the event that a row of the reports' table has made of
/// them.
class Report
{
public:
    Report(const Row& row, Told told);

    QVAEvent event;

    /// Returns the text that an expression yields for this report. For example, "who:info|level" yields the value
    /// `who`, as the writer "info" converts it, then "|" and the value `level`.
    std::string Text(std::string_view words) const;
    /// Returns the told value with that name; null if there is none. Rows that need a value check that it was told.
    const Value* Find(std::string_view name) const;
    template <class T> const T& Get(std::string_view name) const { return *Find(name)->As<T>(); }

private:
    Told m_told;
};

void AddRows(std::initializer_list<Row> rows);
/// Calls `hear` for each report of this operation, for receivers other than the servers, such as a vendor. The row's
/// switch has no effect on them.
void Listen(std::string operation, std::function<void(const Report& report)> hear);
std::vector<const Row*> AllRows();
/// Adds a value that all rows of the reports' table can use, such as "@level".
void AddValue(std::string name, std::function<std::string()> value);

/// Adds a writer: a function that converts values of type T to text. In a row's expressions, "who:info" is the value
/// `who` as the writer "info" converts it. Several types may have a writer with the same name.
template <class T> void AddWriter(std::string name, std::string (*write)(const T&));
void AddWriterOf(std::string name, std::function<std::string(const Value&)> write,
                 const std::type_info& kind = typeid(void));

/// Returns whether the game sends reports that this switch can turn off. Null: it sends all reports.
inline bool (*isHeard)(Switch heeds) = nullptr;

/// Returns the catalogue's faults: names that rows use but nobody has added, and cells that can't be read.
std::vector<std::string> FaultsOfCatalogue(); // for tests

template <class T> void AddWriter(std::string name, std::string (*write)(const T&))
{
    const auto writeIt = [write](const Value& value) {
        const T* thing = value.As<T>();
        return thing ? write(*thing) : std::string();
    };
    AddWriterOf(std::move(name), writeIt, typeid(T));
}

}
