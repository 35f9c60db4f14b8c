#include "services/frame/Store.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/core/Log.h"
#include "engine/data/Files.h"

namespace services {
namespace {

constexpr int patience = 5000;  // milliseconds for a file that is being tidied up

struct Damaged : Exception {
    using Exception::Exception;
};

[[noreturn]] void Fail(sqlite3* database, const std::string& sql) {
    const std::string why = std::string(sqlite3_errmsg(database)) + " in: " + sql;
    const int kind = sqlite3_errcode(database);
    if (kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB) throw Damaged(why);
    throw Exception(why);
}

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

// One line to the file, with its statements; for one thread at a time.
class Store::Connection {
public:
    enum class For { Changes, Looks };

    Connection(const std::filesystem::path& file, For use) : use(use) {
        sqlite3* opened = nullptr;
        const int outcome = sqlite3_open(file.c_str(), &opened);
        database.reset(opened);
        if (outcome != SQLITE_OK) throw Exception(file.string() + ": " + sqlite3_errmsg(opened));
        sqlite3_busy_timeout(opened, patience);
    }

    std::vector<Fields> Rows(const std::string& sql, const std::vector<Value>& values) {
        sqlite3_stmt* statement = Prepare(sql);
        if (use == For::Looks && !sqlite3_stmt_readonly(statement)) throw OnlyLooking();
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
        if (outcome != SQLITE_DONE) Fail(database.get(), sql);
        return rows;
    }
    int Changes() const { return sqlite3_changes(database.get()); }

private:
    sqlite3_stmt* Prepare(const std::string& sql) {
        if (const auto known = prepared.find(sql); known != prepared.end()) return known->second.get();
        sqlite3_stmt* statement = nullptr;
        if (sqlite3_prepare_v3(database.get(), sql.c_str(), -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) !=
            SQLITE_OK)
            Fail(database.get(), sql);
        prepared[sql].reset(statement);
        return statement;
    }

    struct Close {
        void operator()(sqlite3* open) const { sqlite3_close(open); }
        void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
    };
    const For use;
    std::unique_ptr<sqlite3, Close> database;
    std::map<std::string, std::unique_ptr<sqlite3_stmt, Close>> prepared;
};

thread_local const Store::Look* Store::look = nullptr;

Store::Claim::Claim(const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    lock = open((file.string() + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(lock);
    throw Exception(file.string() + ": other services use it");
}
Store::Claim::~Claim() {
    if (lock >= 0) close(lock);
}

Store::Store(const std::filesystem::path& file) : file(file), claim(file) {
    try {
        Open();
    } catch (const Damaged& damage) {
        changing.reset();
        SetAside(file, damage.what());
        // What is left in them belongs to the damaged one.
        const std::string newest = file.string() + "-wal";
        if (std::filesystem::exists(newest)) SetAside(newest, "its database is damaged");
        std::filesystem::remove(file.string() + "-shm");
        Open();
    }
}
Store::~Store() = default;

void Store::Open() {
    changing = std::make_unique<Connection>(file, Connection::For::Changes);
    // It tells of people. The files beside it are made alike.
    std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // An answered write outlives the process at any moment.
    Rows("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    Run("PRAGMA foreign_keys = ON");
    if (const std::string found = Row("PRAGMA quick_check(1)")->Text("quick_check"); found != "ok")
        throw Damaged(found);
}

Store::Connection& Store::Current() { return look && &look->store == this ? *look->connection : *changing; }

std::vector<Fields> Store::Rows(const std::string& sql, const std::vector<Value>& values) {
    return Current().Rows(sql, values);
}

std::optional<Fields> Store::Row(const std::string& sql, const std::vector<Value>& values) {
    std::vector<Fields> rows = Rows(sql, values);
    if (rows.empty()) return std::nullopt;
    return std::move(rows.front());
}

int Store::Run(const std::string& sql, const std::vector<Value>& values) {
    Rows(sql, values);
    return Current().Changes();
}

Store::Change::Change(Store& store) : store(store), alone(store.oneChange) { store.Run("BEGIN IMMEDIATE"); }

void Store::Change::Keep() {
    store.Run("COMMIT");
    kept = true;
}

Store::Change::~Change() {
    if (!kept) Guarded("rollback", [this] { store.Run("ROLLBACK"); });
}

Store::Look::Look(Store& store) : store(store) {
    {
        const std::lock_guard guard(store.lock);
        if (!store.resting.empty()) {
            connection = std::move(store.resting.back());
            store.resting.pop_back();
        }
    }
    if (!connection) connection = std::make_unique<Connection>(store.file, Connection::For::Looks);
    connection->Rows("BEGIN", {});
    look = this;
}

Store::Look::~Look() {
    look = nullptr;
    Guarded("end of a look", [this] {
        connection->Rows("COMMIT", {});
        const std::lock_guard guard(store.lock);
        store.resting.push_back(std::move(connection));
    });
}

}  // namespace services
