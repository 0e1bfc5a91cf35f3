// One SQLite database file. Values reach a statement only as parameters, never as part of its text.
//
//     db.Run("insert into events(name, points) values(?, ?)", name, 5);
//     for (const Sqlite::Row& row : *db.Run("select name, points from events where points > ?", 3))
//         Show(row["name"].Text(), row["points"].Int64());
#pragma once

#include "engine/base/Result.h"

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

class Sqlite
{
public:
    class Value
    {
    public:
        Value() = default; // makes a null value
        template <class T>
            requires std::is_integral_v<T>
        Value(T value) : m_value(static_cast<int64_t>(value))
        {}
        Value(double value) : m_value(value) {}
        Value(std::string text) : m_value(std::move(text)) {}
        Value(std::string_view text) : m_value(std::string(text)) {}
        Value(const char* text) : m_value(std::string(text)) {}
        static Value Bytes(std::string bytes);

        bool IsNull() const { return m_value.index() == 0; }
        /// Numbers convert to each other; any other value is 0 or empty.
        int64_t Int64() const;
        double Double() const;
        const std::string& Text() const; // the value's text or bytes

        bool operator==(const Value&) const = default;

    private:
        friend class Sqlite;
        std::variant<std::monostate, int64_t, double, std::string> m_value;
        bool m_isBytes = false;
    };

    class Row
    {
    public:
        /// Returns the value in this column; null when there is no such column.
        const Value& operator[](std::string_view column) const;
        const Value& operator[](int column) const;

    private:
        friend class Sqlite;
        std::shared_ptr<const std::vector<std::string>> m_columns;
        std::vector<Value> m_values;
    };
    using Rows = std::vector<Row>;

    /// Creates the file and its folder if needed. An empty path keeps the database in memory.
    static Result<Sqlite> Open(const std::string& path);

    /// Runs one statement, and keeps it prepared for the next time. Statements that change data return no rows.
    template <class... Args> Result<Rows> Run(std::string_view statement, const Args&... args)
    {
        const std::array<Value, sizeof...(Args)> values{Value(args)...};
        return RunWith(statement, values);
    }
    Result<Rows> RunWith(std::string_view statement, std::span<const Value> values);

    int64_t LastId() const;

    /// All changes until Commit are made together or not at all, even if the disk is full. Transactions may lie inside
    /// each other.
    class Transaction
    {
    public:
        explicit Transaction(Sqlite& database);
        ~Transaction();
        Transaction(const Transaction&) = delete;
        Transaction& operator=(const Transaction&) = delete;
        [[nodiscard]] bool Commit();

    private:
        Sqlite& m_database;
        bool m_isOpen = false;
    };

private:
    struct Closer
    {
        void operator()(sqlite3* database) const;
    };
    struct Finalizer
    {
        void operator()(sqlite3_stmt* statement) const;
    };
    explicit Sqlite(sqlite3* database) : m_database(database) {}
    Result<sqlite3_stmt*> Prepare(std::string_view text);
    static int Bind(sqlite3_stmt* statement, int index, const Value& value);
    static Value Column(sqlite3_stmt* statement, int index);
    /// Whether a full disk has ended the transaction. Further statements would take effect one by one, so none should
    /// follow.
    bool IsBrokenOff() const;

    std::unique_ptr<sqlite3, Closer> m_database;
    int m_transactions = 0; // open transactions, one inside the other
    std::map<std::string, std::unique_ptr<sqlite3_stmt, Finalizer>, std::less<>> m_statements;
};
