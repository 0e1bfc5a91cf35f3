#include "engine/data/Sqlite.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"

#include <filesystem>
#include <sqlite3.h>

using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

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
    for (size_t i = 0; i < m_columns->size(); ++i)
        if ((*m_columns)[i] == column) return m_values[i];
    return (*this)[-1];
}

void Sqlite::Closer::operator()(sqlite3* database) const { sqlite3_close_v2(database); }

Result<Sqlite> Sqlite::Open(const std::string& path)
{
    std::error_code ignored;
    if (!path.empty()) std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    sqlite3* opened = nullptr;
    int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
    int state = sqlite3_open_v2(path.empty() ? ":memory:" : path.c_str(), &opened, flags, nullptr);
    Sqlite database(opened);
    if (state != SQLITE_OK) return Failure{path + ": " + sqlite3_errstr(state)};
    sqlite3_busy_timeout(opened, 1000);
    return database;
}

static int Bind(sqlite3_stmt* statement, int index, const std::string& text, bool isBytes)
{
    // Whoever calls keeps the values until the statement has run.
    return isBytes ? sqlite3_bind_blob64(statement, index, text.data(), text.size(), SQLITE_STATIC)
                   : sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}

Result<Sqlite::Rows> Sqlite::RunWith(std::string_view text, std::span<const Value> values)
{
    auto failed = [&] { return Failure{std::string(text) + ": " + sqlite3_errmsg(m_database.get())}; };
    sqlite3_stmt* prepared = nullptr;
    const char* rest = nullptr;
    int state = sqlite3_prepare_v2(m_database.get(), text.data(), static_cast<int>(text.size()), &prepared, &rest);
    Statement statement(prepared, sqlite3_finalize);
    if (state != SQLITE_OK) return failed();
    bool isAlone = std::string_view(rest, text.data() + text.size()).find_first_not_of(" \t\r\n;") == text.npos;
    if (!prepared || !isAlone) return Failure{std::string(text) + ": one statement at a time"};
    if (sqlite3_bind_parameter_count(prepared) != static_cast<int>(values.size()))
        return Failure{std::string(text) + ": another number of values than of parameters"};

    for (int i = 0; const Value& value : values) {
        ++i;
        if (const auto* number = std::get_if<int64_t>(&value.m_value))
            state = sqlite3_bind_int64(prepared, i, *number);
        else if (const auto* real = std::get_if<double>(&value.m_value))
            state = sqlite3_bind_double(prepared, i, *real);
        else if (!value.IsNull())
            state = Bind(prepared, i, value.Text(), value.m_isBytes);
        if (state != SQLITE_OK) return failed();
    }

    auto columns = std::make_shared<std::vector<std::string>>();
    for (int i = 0; i < sqlite3_column_count(prepared); ++i) columns->emplace_back(sqlite3_column_name(prepared, i));
    Rows rows;
    while ((state = sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        row.m_columns = columns;
        for (int i = 0; i < static_cast<int>(columns->size()); ++i) {
            Value& value = row.m_values.emplace_back();
            int kind = sqlite3_column_type(prepared, i);
            if (kind == SQLITE_INTEGER) value = sqlite3_column_int64(prepared, i);
            if (kind == SQLITE_FLOAT) value = sqlite3_column_double(prepared, i);
            if (kind != SQLITE_TEXT && kind != SQLITE_BLOB) continue;
            const void* bytes = sqlite3_column_blob(prepared, i);
            value = std::string(static_cast<const char*>(bytes ? bytes : ""),
                                static_cast<size_t>(sqlite3_column_bytes(prepared, i)));
            value.m_isBytes = kind == SQLITE_BLOB;
        }
    }
    if (state != SQLITE_DONE) return failed();
    return rows;
}

int64_t Sqlite::LastId() const { return sqlite3_last_insert_rowid(m_database.get()); }
int Sqlite::ChangedRows() const { return sqlite3_changes(m_database.get()); }

Sqlite::Transaction::Transaction(Sqlite& database) : m_database(database)
{
    Result<Rows> begun = database.Run("savepoint step");
    m_isOpen = static_cast<bool>(begun);
    if (!begun) Log::Error(begun.Error());
}

Sqlite::Transaction::~Transaction()
{
    if (!m_isOpen) return;
    for (const char* statement : {"rollback to step", "release step"})
        if (Result<Rows> undone = m_database.Run(statement); !undone) Log::Error(undone.Error());
}

bool Sqlite::Transaction::Commit()
{
    if (!m_isOpen) return false;
    Result<Rows> released = m_database.Run("release step");
    if (!released) Log::Error(released.Error());
    m_isOpen = !released;
    return static_cast<bool>(released);
}
