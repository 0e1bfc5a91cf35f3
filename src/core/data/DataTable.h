// A list of records under one key of a data file. The server's copy counts; if that is invalid or empty, the packaged
// one.
//
//     DataTable<Title> m_TitleCollection{"TitleSystem/TitleCollection.txt", "m_TitleCollection"};
//     m_TitleCollection.Load();
//     const Title* title = m_TitleCollection.Find(&Title::m_eTitle, eTitle::TITLE_PERM_01);
#pragma once

#include "engine/base/Fields.h"

#include <algorithm>

class DataFile
{
public:
    DataFile(const char* file, const char* key) : m_file(file), m_key(key) {}

protected:
    /// Reads the value from the server's copy of the file, or from the packaged one. Returns false and changes nothing
    /// if neither is valid.
    bool Read(const FieldType& type, void* value) const;
    bool ReadText(const std::string& json, const FieldType& type, void* value) const;

private:
    const char* m_file;
    const char* m_key;
};

template <class Record> class DataTable : public DataFile
{
public:
    using DataFile::DataFile;

    void Load()
    {
        m_records.clear();
        Read(FieldTypeOf<std::vector<Record>>(), &m_records);
    }
    /// Merges a small file that changes single records. Each of its records replaces the one with an equal value of
    /// `key`, or is added at the end.
    template <class Value> void Merge(const std::string& json, Value Record::* key)
    {
        std::vector<Record> changed;
        if (!ReadText(json, FieldTypeOf<std::vector<Record>>(), &changed)) return;
        for (Record& record : changed) {
            auto known = std::ranges::find(m_records, record.*key, key);
            if (known == m_records.end())
                m_records.push_back(std::move(record));
            else
                *known = std::move(record);
        }
    }

    /// Returns the first record whose members have these values; null if there is none.
    template <class... Pairs> const Record* Find(const Pairs&... memberAndValue) const
    {
        auto found = std::ranges::find_if(m_records, [&](const Record& it) { return Fits(it, memberAndValue...); });
        return found == m_records.end() ? nullptr : &*found;
    }

    bool IsInitialized() const { return !m_records.empty(); }
    const std::vector<Record>& All() const { return m_records; }
    std::vector<Record>& All() { return m_records; }
    auto begin() const { return m_records.begin(); }
    auto end() const { return m_records.end(); }

private:
    template <class Member, class Value, class... Rest>
    static bool Fits(const Record& record, Member member, const Value& value, const Rest&... rest)
    {
        if (!(record.*member == value)) return false;
        if constexpr (sizeof...(Rest) > 0) return Fits(record, rest...);
        return true;
    }

    std::vector<Record> m_records;
};

/// A data file with a single record.
template <class Record> class DataRecord : public DataFile
{
public:
    explicit DataRecord(const char* file) : DataFile(file, "") {}

    void Load()
    {
        m_record = {};
        Read(FieldTypeOf<Record>(), &m_record);
    }
    const Record& operator*() const { return m_record; }
    const Record* operator->() const { return &m_record; }

private:
    Record m_record;
};
