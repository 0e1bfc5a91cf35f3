// What becomes of Reports::Tell: a table of rows. The page of src/game/reports says how to add some.
#pragma once

#include "services/analytics/QVAEvent.h"
#include "services/analytics/Reports.h"

#include <functional>
#include <string>
#include <vector>

namespace Reports {

class Report;

/// For those who send several events, or put theirs together themselves.
struct Shape
{
    std::string_view takes; // what it uses of what is told: "rewards, quest"
    void (*send)(const Report& report);
};

/// What silences a row.
enum class Switch : int
{
    All,        // "BLOCK_ALL_QVA", as most
    Lessons,    // that, or "BLOCK_GAMEPLAY_QVA"
    Developers, // "BLOCK_ALL_QVA", or "ENABLED_DEVELOPER_QVA" at 0
    None
};

/// Each in the words of the cells. The balance is what the wallet holds of that currency, unless it is said otherwise.
struct Money
{
    std::string_view currency, amount, balance = {};
};

class Row
{
public:
    /// Behind the cells stand Money, a Switch or a Shape, where there are any.
    template <class... Extras> Row(std::string_view operation, std::string_view event, size_t fieldCount,
                                   std::string_view cells = {}, const Extras&... extras)
        : operation(operation), event(event), fieldCount(fieldCount), cells(cells)
    {
        (Add(extras), ...);
    }

    std::string_view operation; // as it is told
    std::string_view event;     // its name at the servers; "=" before words that say it
    size_t fieldCount;
    std::string_view cells; // "0 tab/@screen, 6 @level, 8 'Source'"
    Money money;
    Switch heeds = Switch::All;
    Shape shape{};

private:
    void Add(const Money& extra) { money = extra; }
    void Add(Switch extra) { heeds = extra; }
    void Add(const Shape& extra) { shape = extra; }
};

/// What was told, and the event that its row has made of it.
class Report
{
public:
    Report(const Row& row, Told told);

    QVAEvent event;

    /// In the words of a row's cells: "who:info|level".
    std::string Text(std::string_view words) const;
    /// Null where nothing of that name was told. Rows that need it make sure that it is.
    const Value* Find(std::string_view name) const;
    template <class T> const T& Get(std::string_view name) const { return *Find(name)->As<T>(); }

private:
    Told m_told;
};

void AddRows(std::initializer_list<Row> rows);
/// For whoever else wants to hear of it, such as a vendor: no switch of the row silences that.
void Follow(std::string operation, std::function<void(const Report& report)> hear);
std::vector<const Row*> AllRows();
/// One that every row may ask for: "@level".
void AddValue(std::string name, std::function<std::string()> value);

/// Makes a text of a thing that was told: "who:info". Things of other kinds may have one of the same name.
template <class T> void AddWriter(std::string name, std::string (*write)(const T&));
void AddWriterOf(std::string name, std::function<std::string(const Value&)> write,
                 const std::type_info& kind = typeid(void));

/// Whether reports with that switch are told now. Without anybody who says so, all are.
inline bool (*isHeard)(Switch heeds) = nullptr;

/// What rows name and nobody has added, and cells that can't be read. Empty when all is well.
std::vector<std::string> FaultsOfCatalogue();

template <class T> void AddWriter(std::string name, std::string (*write)(const T&))
{
    const auto writeIt = [write](const Value& value) {
        const T* thing = value.As<T>();
        return thing ? write(*thing) : std::string();
    };
    AddWriterOf(std::move(name), writeIt, typeid(T));
}

}
