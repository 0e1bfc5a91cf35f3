// Reads a league's own data, in which most numbers are texts. What can't be what it should makes the whole league
// unreadable, so that nobody plays for half of its rules:
//
//     EventReader read(data);
//     read.Number("minCR", minCR);
//     return read.Done();
#pragma once

#include "core/helpers/Utility.h"
#include "engine/base/Result.h"
#include "engine/data/Json.h"
#include "items/kinds/eCurrency.h"

class EventReader
{
public:
    static constexpr size_t mostEntries = 1000; // of a list

    explicit EventReader(const Json& data) : m_data(data) {}

    /// Texts as they are, numbers in digits, "True" and "False".
    static std::string TextOf(const Json& value);
    /// The currency of that name, where a wallet holds it; None for everything else.
    static eCurrency CurrencyOf(std::string_view name, bool anyCase);

    /// Null where it is missing, or is null.
    const Json* Find(const char* key) const;
    const Json& operator[](const char* key) const { return m_data[key]; }

    // Fields whose key is missing keep their values.

    /// Nothing but a text.
    void Text(const char* key, std::string& field) const;
    /// Whatever it is, as text.
    void AnyText(const char* key, std::string& field) const;
    void Flag(const char* key, bool& field) const;
    /// A number in a text; 0 for anything that is no text.
    void Number(const char* key, double& field);
    void Number(const char* key, int& field);
    /// The name of an enumerator. Names that there aren't change nothing.
    template <class E> void Member(const char* key, E& field)
    {
        const Json* value = Find(key);
        if (!value) return;
        if (!value->IsText()) return Fail(key);
        field = EnumFrom<E>(value->Text()).value_or(field);
    }
    /// A list of records that read themselves. The new one takes the old one's place.
    template <class Record> void List(const char* key, std::vector<Record>& field)
    {
        const Json* list = Find(key);
        if (!list || list->Count() == 0 || !list->IsList()) return;
        std::vector<Record> records;
        if (list->Count() > mostEntries) return Fail(key);
        for (const Json& entry : list->AllItems()) {
            std::optional<Record> record = entry.IsObject() ? Record::Read(entry) : std::nullopt;
            if (!record) return Fail(key);
            records.push_back(std::move(*record));
        }
        field = std::move(records);
    }

    void Fail(const std::string& key);
    /// The first thing that went wrong.
    Result<void> Done() const { return m_failed.empty() ? Result<void>() : Failure{m_failed}; }

private:
    const Json& m_data;
    std::string m_failed;
};
