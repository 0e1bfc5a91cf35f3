/*
 * Runs SQL on one SQLite connection and returns the results as copies that don't depend on
 * SQLite's memory. RunWith takes a statement from Prepare, which keeps it for the next call with
 * the same text, lets Bind fill its parameters, steps through it and lets Column turn the fields
 * into values. Transactions are nested savepoints, counted in m_transactions. That count and
 * SQLite's own autocommit state together tell whether a transaction has ended early; from then on,
 * RunWith refuses statements until the outermost Transaction is destroyed.
 */
#include "engine/data/Sqlite.h"

#include "engine/base/program/Log.h"
#include "engine/data/Json.h"

#include <filesystem>
#include <sqlite3.h>

Sqlite::Value Sqlite::Value::Bytes(std::string bytes)
{
    Value value(std::move(bytes));
    value.m_isBytes = true;
    return value;
}

int64_t Sqlite::Value::Int64() const
{
    if (const double* number = std::get_if<double>(&m_value)) return Json(*number).Int64();
    const int64_t* number = std::get_if<int64_t>(&m_value);
    return number ? *number : 0;
}

double Sqlite::Value::Double() const
{
    const double* number = std::get_if<double>(&m_value);
    return number ? *number : static_cast<double>(Int64());
}

const std::string& Sqlite::Value::Text() const
{
    static const std::string none;
    const std::string* text = std::get_if<std::string>(&m_value);
    return text ? *text : none;
}

const Sqlite::Value& Sqlite::Row::operator[](int column) const
{
    static const Value none;
    return column >= 0 && column < static_cast<int>(m_values.size()) ? m_values[static_cast<size_t>(column)] : none;
}

const Sqlite::Value& Sqlite::Row::operator[](std::string_view column) const
{
    // With two columns of the same name, the first one wins. An unknown name goes on as index -1,
    // which gives the shared null value.
    for (size_t i = 0; i < m_columns->size(); ++i)
        if ((*m_columns)[i] == column) return m_values[i];
    return (*this)[-1];
}

void Sqlite::Closer::operator()(sqlite3* database) const { sqlite3_close_v2(database); }
void Sqlite::Finalizer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Result<Sqlite> Sqlite::Open(const std::string& path)
{
    std::error_code ignored;
    if (!path.empty()) std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    sqlite3* opened = nullptr;
    int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
    int state = sqlite3_open_v2(path.empty() ? ":memory:" : path.c_str(), &opened, flags, nullptr);
    // Owns the connection before the check, since SQLite usually hands one out even when opening
    // fails, and it must be closed.
    Sqlite database(opened);
    if (state != SQLITE_OK) return Failure{path + ": " + sqlite3_errstr(state)};
    // SQLite falls back to reading only when the file is write-protected, without reporting an
    // error.
    if (sqlite3_db_readonly(opened, "main") == 1) return Failure{path + ": it can't be written to"};
    sqlite3_busy_timeout(opened, 1000);
    return database;
}

int Sqlite::Bind(sqlite3_stmt* statement, int index, const Value& value)
{
    if (const auto* number = std::get_if<int64_t>(&value.m_value)) return sqlite3_bind_int64(statement, index, *number);
    if (const auto* real = std::get_if<double>(&value.m_value)) return sqlite3_bind_double(statement, index, *real);
    if (value.IsNull()) return sqlite3_bind_null(statement, index);
    // The text isn't copied: the caller keeps it until the statement has run.
    const std::string& text = value.Text();
    return value.m_isBytes
               ? sqlite3_bind_blob64(statement, index, text.data(), text.size(), SQLITE_STATIC)
               : sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}

Sqlite::Value Sqlite::Column(sqlite3_stmt* statement, int index)
{
    const int kind = sqlite3_column_type(statement, index);
    if (kind == SQLITE_NULL) return {};
    if (kind == SQLITE_INTEGER) return sqlite3_column_int64(statement, index);
    if (kind == SQLITE_FLOAT) return sqlite3_column_double(statement, index);
    // SQLite gives a null pointer for an empty blob, and std::string needs a real one.
    const void* bytes = sqlite3_column_blob(statement, index);
    std::string text(static_cast<const char*>(bytes ? bytes : ""),
                     static_cast<size_t>(sqlite3_column_bytes(statement, index)));
    return kind == SQLITE_BLOB ? Value::Bytes(std::move(text)) : Value(std::move(text));
}

Result<sqlite3_stmt*> Sqlite::Prepare(std::string_view text)
{
    constexpr size_t most = 200;
    if (const auto known = m_statements.find(text); known != m_statements.end()) return known->second.get();
    sqlite3_stmt* prepared = nullptr;
    const char* rest = nullptr;
    int state = sqlite3_prepare_v2(m_database.get(), text.data(), static_cast<int>(text.size()), &prepared, &rest);
    std::unique_ptr<sqlite3_stmt, Finalizer> statement(prepared);
    if (state != SQLITE_OK) return Failure{std::string(text) + ": " + sqlite3_errmsg(m_database.get())};
    // Only blanks and semicolons may follow: "select 1; select 2" leaves " select 2" and is
    // refused. An empty text gives no error but a null statement.
    bool isAlone = std::string_view(rest, text.data() + text.size()).find_first_not_of(" \t\r\n;") == text.npos;
    if (!prepared || !isAlone) return Failure{std::string(text) + ": one statement at a time"};
    // This destroys all kept statements, so none may be running here. RunWith sees to that by
    // reading all rows before it returns.
    if (m_statements.size() >= most) m_statements.clear();
    m_statements.emplace(text, std::move(statement));
    return prepared;
}

Result<Sqlite::Rows> Sqlite::RunWith(std::string_view text, std::span<const Value> values)
{
    if (IsBrokenOff()) return Failure{std::string(text) + ": its transaction was broken off"};
    auto failed = [&] { return Failure{std::string(text) + ": " + sqlite3_errmsg(m_database.get())}; };
    const Result<sqlite3_stmt*> found = Prepare(text);
    if (!found) return found.Why();
    sqlite3_stmt* prepared = *found;
    // Resets the statement on every way out, since a kept one can't be bound again while it is
    // still running.
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> whenDone(prepared, sqlite3_reset);
    // A reset leaves old bindings in place, and their text pointers are dead by now. Equal numbers
    // make sure that each parameter is bound anew.
    if (sqlite3_bind_parameter_count(prepared) != static_cast<int>(values.size()))
        return Failure{std::string(text) + ": another number of values than of parameters"};
    for (int i = 0; const Value& value : values)
        if (Bind(prepared, ++i, value) != SQLITE_OK) return failed();

    auto columns = std::make_shared<std::vector<std::string>>();
    const int count = sqlite3_column_count(prepared);
    for (int i = 0; i < count; ++i) columns->emplace_back(sqlite3_column_name(prepared, i));
    Rows rows;
    int state = SQLITE_OK;
    while ((state = sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        row.m_columns = columns;
        for (int i = 0; i < count; ++i) row.m_values.push_back(Column(prepared, i));
    }
    if (state != SQLITE_DONE) return failed();
    return rows;
}

int64_t Sqlite::LastId() const { return sqlite3_last_insert_rowid(m_database.get()); }

// Inside a savepoint, SQLite's autocommit is off. If it is on while transactions are counted,
// SQLite has rolled back by itself.
bool Sqlite::IsBrokenOff() const { return m_transactions > 0 && sqlite3_get_autocommit(m_database.get()) != 0; }

Sqlite::Transaction::Transaction(Sqlite& database) : m_database(database)
{
    Result<Rows> begun = database.Run("savepoint step");
    m_isOpen = static_cast<bool>(begun);
    // Counts only after the savepoint exists: earlier, the count would be 1 with autocommit still
    // on, and RunWith would refuse the statement as broken off.
    if (m_isOpen) ++database.m_transactions;
    if (!begun) Log::Error(begun.Error());
}

Sqlite::Transaction::~Transaction()
{
    if (!m_isOpen) return;
    // Asked before the count drops, since at 0 the answer would be false.
    const bool isUndone = m_database.IsBrokenOff();
    const bool isInner = --m_database.m_transactions > 0;
    if (isUndone) return;
    const auto run = [this](const char* statement) {
        if (Result<Rows> undone = m_database.Run(statement); !undone) Log::Error(undone.Error());
    };
    if (isInner) {
        // The rollback keeps the savepoint itself. Without the release, the outer transaction's
        // "release step" would end this one, as all share one name.
        run("rollback to step");
        run("release step");
    } else {
        // needed even after a mere read: if the disk has refused one, no write would succeed without this rollback
        run("rollback");
    }
}

bool Sqlite::Transaction::Commit()
{
    if (!m_isOpen) return false;
    Result<Rows> released = m_database.Run("release step");
    if (!released) Log::Error(released.Error());
    // After a failure, it stays open, so that the destructor rolls back.
    m_isOpen = !released;
    if (released) --m_database.m_transactions;
    return static_cast<bool>(released);
}
