// Reads a league's own data, in which most numbers are texts. A single value of the wrong kind makes the whole league
// unreadable, so that nobody plays by half of its rules:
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
    static constexpr size_t mostEntries = 1000; // largest number of entries in a list

    explicit EventReader(const Json& data) : m_data(data) {}

    /// Returns texts unchanged, numbers as digits, and flags as "True" or "False".
    static std::string TextOf(const Json& value);
    /// Returns the currency with this name; None if wallets hold no such currency.
    static eCurrency CurrencyOf(std::string_view name, bool anyCase);

    /// The value of this key; null if the key is missing, or if its value is null.
    const Json* Find(const char* key) const;
    const Json& operator[](const char* key) const { return m_data[key]; }

    // The following functions leave the field unchanged if the key is missing.

    /// Reads a value that must be a text.
    void Text(const char* key, std::string& field) const;
    /// Reads a value of any kind as text.
    void AnyText(const char* key, std::string& field) const;
    void Flag(const char* key, bool& field) const;
    /// Reads a number that is written as a text; 0 if the value is no text.
    void Number(const char* key, double& field);
    void Number(const char* key, int& field);
    /// Reads the name of an enumerator. Unknown names leave the field unchanged.
    template <class E> void Member(const char* key, E& field)
    {
        const Json* value = Find(key);
        if (!value) return;
        if (!value->IsText()) return Fail(key);
        field = EnumFrom<E>(value->Text()).value_or(field);
    }
    /// Reads a list of records, which replaces the old list.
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
    /// Returns the first failure, if any.
    Result<void> Done() const { return m_failed.empty() ? Result<void>() : Failure{m_failed}; }

private:
    const Json& m_data;
    std::string m_failed;
};
