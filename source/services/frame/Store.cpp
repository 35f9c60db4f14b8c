#include "services/frame/Store.h"

#include <sqlite3.h>

#include "engine/core/Exception.h"
#include "engine/core/Log.h"

namespace services {
namespace {

void Bind(sqlite3_stmt* statement, int place, const Value& value) {
    if (const auto* text = value.As<std::string>())
        sqlite3_bind_text64(statement, place, text->data(), text->size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    else if (const auto* number = value.As<std::int64_t>())
        sqlite3_bind_int64(statement, place, *number);
    else if (const auto* flag = value.As<bool>())
        sqlite3_bind_int64(statement, place, *flag);
    else if (value.IsNone())
        sqlite3_bind_null(statement, place);
    else
        throw ArgumentException("The database holds no values of this kind");
}

Value Column(sqlite3_stmt* statement, int place) {
    switch (sqlite3_column_type(statement, place)) {
        case SQLITE_NULL:
            return {};
        case SQLITE_INTEGER:
            return sqlite3_column_int64(statement, place);
        default: {
            const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, place));
            return std::string(bytes ? bytes : "", static_cast<std::size_t>(sqlite3_column_bytes(statement, place)));
        }
    }
}

}  // namespace

void Store::Close::operator()(sqlite3* open) const { sqlite3_close(open); }
void Store::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Store::Store(const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    sqlite3* opened = nullptr;
    const int outcome = sqlite3_open(file.c_str(), &opened);
    database.reset(opened);
    if (outcome != SQLITE_OK) throw Exception(file.string() + ": " + sqlite3_errmsg(opened));
    try {
        Run("PRAGMA locking_mode = EXCLUSIVE");  // two services on one folder would not agree
        // An answered write outlives the process at any moment.
        Rows("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = NORMAL");
        Run("PRAGMA foreign_keys = ON");
    } catch (const Exception& error) {
        throw Exception(file.string() + ": " + error.what());
    }
}

Store::~Store() = default;

sqlite3_stmt* Store::Prepare(const std::string& sql) {
    if (const auto known = prepared.find(sql); known != prepared.end()) return known->second.get();
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v3(database.get(), sql.c_str(), -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) !=
        SQLITE_OK)
        throw Exception(std::string(sqlite3_errmsg(database.get())) + " in: " + sql);
    prepared[sql].reset(statement);
    return statement;
}

std::vector<Fields> Store::Rows(const std::string& sql, const std::vector<Value>& values) {
    sqlite3_stmt* statement = Prepare(sql);
    struct Reset {
        sqlite3_stmt* statement;
        ~Reset() { sqlite3_reset(statement); }
    } const reset{statement};
    if (sqlite3_bind_parameter_count(statement) != static_cast<int>(values.size()))
        throw ArgumentException("Another number of values is due for: " + sql);
    for (std::size_t place = 0; place < values.size(); ++place)
        Bind(statement, static_cast<int>(place) + 1, values[place]);

    std::vector<Fields> rows;
    int outcome;
    while ((outcome = sqlite3_step(statement)) == SQLITE_ROW) {
        Value::Map row;
        for (int column = 0; column < sqlite3_column_count(statement); ++column)
            row.Set(sqlite3_column_name(statement, column), Column(statement, column));
        rows.emplace_back(std::move(row));
    }
    if (outcome != SQLITE_DONE) throw Exception(std::string(sqlite3_errmsg(database.get())) + " in: " + sql);
    return rows;
}

std::optional<Fields> Store::Row(const std::string& sql, const std::vector<Value>& values) {
    std::vector<Fields> rows = Rows(sql, values);
    if (rows.empty()) return std::nullopt;
    return std::move(rows.front());
}

int Store::Run(const std::string& sql, const std::vector<Value>& values) {
    Rows(sql, values);
    return sqlite3_changes(database.get());
}

void Store::Change::Keep() {
    store.Run("COMMIT");
    kept = true;
}

Store::Change::~Change() {
    if (!kept) Guarded("rollback", [this] { store.Run("ROLLBACK"); });
}

}  // namespace services
