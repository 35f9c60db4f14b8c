#include "server/framework/Database.h"

#include <cerrno>
#include <cstdarg>
#include <fcntl.h>
#include <fmt/ranges.h>
#include <functional>
#include <map>
#include <sqlite3.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

#include "engine/core/LetterCase.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"

namespace server {
namespace {

constexpr int busyTimeout = 5000;   // milliseconds to wait while another connection locks the file
constexpr int readerTimeout = 100;  // milliseconds to wait for readers when the write-ahead log is large
constexpr std::uintmax_t largestLog = 64 << 20;
constexpr std::chrono::milliseconds betweenLogChecks(100), betweenTimeouts(30'000);
constexpr int mostDeletedRows = 100, mostReplacedRows = 5000;
constexpr std::chrono::milliseconds longestStep(20);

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
        throw ArgumentException(
            "Can't store this value in the database: expected null, a boolean, an integer or a string");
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

// The SQL function `lower_case`.
void LowerCase(sqlite3_context* context, int, sqlite3_value** values) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_value_text(values[0]));
    const std::string lower = ToLowerCase(text ? text : "");
    sqlite3_result_text64(context, lower.data(), lower.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

// Replaces `fcntl` for SQLite. On file systems without locks, such as some network drives, it pretends to lock files,
// because SQLite itself coordinates the connections of one process.
int LockIfPossible(int file, int command, ...) {
    va_list rest;
    va_start(rest, command);
    void* argument = va_arg(rest, void*);
    va_end(rest);
    const int outcome = fcntl(file, command, argument);
    const bool isLock = command == F_SETLK || command == F_GETLK;
    if (outcome == 0 || !isLock || (errno != ENOLCK && errno != ENOSYS && errno != EOPNOTSUPP && errno != EINVAL))
        return outcome;
    if (command == F_GETLK) static_cast<struct flock*>(argument)->l_type = F_UNLCK;
    return 0;
}

void AllowMissingLocks() {
    sqlite3_vfs* files = sqlite3_vfs_find(nullptr);
    files->xSetSystemCall(files, "fcntl", reinterpret_cast<sqlite3_syscall_ptr>(LockIfPossible));
}

// Sets the write-ahead log of a damaged database aside, because it would damage the next one.
void MoveLogAside(const std::filesystem::path& database) {
    const std::string log = database.string() + "-wal";
    if (std::filesystem::exists(log)) MoveAside(log, "its database is damaged");
    std::filesystem::remove(database.string() + "-shm");
}

}  // namespace

// A connection to the file, with its prepared statements. Use it from one thread at a time.
class Database::Connection {
public:
    enum class For { Changes, Reads };

    Connection(const std::filesystem::path& file, For use) : use(use) {
        static std::once_flag once;
        std::call_once(once, [] {
            sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);  // otherwise, threads wait for each other to allocate memory
            AllowMissingLocks();
        });
        sqlite3* opened = nullptr;
        const int outcome = sqlite3_open(file.c_str(), &opened);
        database.reset(opened);
        if (outcome != SQLITE_OK) throw Exception(file.string() + ": " + sqlite3_errmsg(opened));
        sqlite3_busy_timeout(opened, busyTimeout);
        sqlite3_create_function(opened, "lower_case", 1, SQLITE_UTF8, nullptr, LowerCase, nullptr, nullptr);
        // Only the owner may read personal data. SQLite creates the files next to the database with the same
        // permissions.
        std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    }

    std::vector<Fields> Rows(const std::string& sql, const std::vector<Value>& values = {},
                             std::size_t most = SIZE_MAX) {
        std::vector<Fields> rows;
        Each(sql, values, [&rows, most](Fields row) {
            rows.push_back(std::move(row));
            return rows.size() < most;
        });
        return rows;
    }
    // Calls `onRow` as soon as a row is read, so that the rows before a damaged one aren't lost. Stops if it returns
    // false.
    void Each(const std::string& sql, const std::vector<Value>& values, const std::function<bool(Fields)>& onRow) {
        sqlite3_stmt* statement = Prepare(sql);
        if (use == For::Reads && !sqlite3_stmt_readonly(statement)) throw ReadOnlyError();
        struct Reset {
            sqlite3_stmt* statement;
            ~Reset() { sqlite3_reset(statement); }
        } const reset{statement};
        if (sqlite3_bind_parameter_count(statement) != static_cast<int>(values.size()))
            throw ArgumentException("Wrong number of values for: " + sql);
        for (std::size_t place = 0; place < values.size(); ++place)
            Bind(statement, static_cast<int>(place) + 1, values[place]);

        int outcome;
        while ((outcome = sqlite3_step(statement)) == SQLITE_ROW) {
            Value::Map row;
            for (int column = 0; column < sqlite3_column_count(statement); ++column)
                row.Set(sqlite3_column_name(statement, column), Column(statement, column));
            if (!onRow(Fields(std::move(row)))) return;
        }
        if (outcome != SQLITE_DONE) Fail(database.get(), sql);
    }
    // Writes the log back to the file. Returns false if somebody reads from it for too long.
    bool EmptyLog() const {
        sqlite3_busy_timeout(database.get(), readerTimeout);
        int outcome = SQLITE_BUSY;
        // SQLite may also wait for readers who have begun later. The next attempt succeeds.
        for (int attempt = 0; attempt < 4 && outcome == SQLITE_BUSY; ++attempt)
            outcome = sqlite3_wal_checkpoint_v2(database.get(), nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
        sqlite3_busy_timeout(database.get(), busyTimeout);
        return outcome != SQLITE_BUSY;
    }
    int Changes() const { return sqlite3_changes(database.get()); }
    // SQLite rolls back a transaction by itself if the disk is full.
    bool IsInTransaction() const { return sqlite3_get_autocommit(database.get()) == 0; }

    // Copies the readable rows of a table from another file. Returns their number.
    int CopyRows(Connection& from, const std::string& table) {
        int copied = 0;
        const auto copy = [&](const Fields& row) {
            std::vector<std::string> columns;
            std::vector<Value> values;
            for (const auto& [column, value] : row.All()) {
                columns.push_back(column);
                values.push_back(value);
            }
            Rows(fmt::format("INSERT OR IGNORE INTO {}({}) VALUES({})", table, fmt::join(columns, ", "),
                             fmt::join(std::vector<const char*>(columns.size(), "?"), ", ")),
                 values);
            copied += Changes();
            return true;
        };
        // If a row is damaged, reach the rows behind it by reading the table backwards.
        for (const char* direction : {"", " DESC"}) try {
                from.Each("SELECT rowid, * FROM " + table + " NOT INDEXED ORDER BY rowid" + direction, {}, copy);
                break;
            } catch (const Damaged& damage) {
                LogError("Rows of {} are damaged, {} saved so far: {}", table, copied, damage.what());
            }
        return copied;
    }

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

thread_local const Database::ReadTransaction* Database::currentRead = nullptr;

Database::FileLock::FileLock(const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    lock = open((file.string() + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(lock);
    throw Exception(file.string() + ": another game server is using this database");
}
Database::FileLock::~FileLock() {
    if (lock >= 0) close(lock);
}

Database::Database(const std::filesystem::path& file, IfUnreadable ifUnreadable) : file(file), fileLock(file) {
    const std::filesystem::path saved = file.string() + ".saved";
    // Use the repaired copy if an earlier start was interrupted after the damaged file was set aside.
    if (!std::filesystem::exists(file) && std::filesystem::exists(saved)) {
        MoveLogAside(file);
        std::filesystem::rename(saved, file);
    }
    try {
        Open();
    } catch (const Damaged& damage) {
        writer.reset();
        const bool isSaved = Save(file, saved);
        if (!isSaved && ifUnreadable == IfUnreadable::Fail)
            throw Exception(
                fmt::format("Can't read {}, so restore it from a backup: {}", file.string(), damage.what()));
        MoveAside(file, damage.what());
        MoveLogAside(file);
        if (isSaved) std::filesystem::rename(saved, file);
        Open();
        LogWarning("Restore the latest backup of {}: otherwise, some players may not be able to sign in",
                   file.string());
    }
}
Database::~Database() = default;

void Database::Open() {
    const auto connect = [this] { writer = std::make_unique<Connection>(file, Connection::For::Changes); };
    connect();
    // Keep the default of `synchronous`, so that committed changes survive a power cut: games don't send again what the
    // server has confirmed.
    try {
        Rows("PRAGMA journal_mode = WAL");
        Rows("SELECT 1 FROM sqlite_master");  // if WAL can't work here, a new file reports it only now
    } catch (const Damaged&) {
        throw;
    } catch (const Exception& error) {
        // WAL needs shared memory mappings, which some network and FUSE file systems lack.
        LogWarning("Can't use WAL for {}, so it will be slower: {}", file.string(), error.what());
        writer.reset();
        connect();
        Rows("PRAGMA locking_mode = EXCLUSIVE");  // lets SQLite end WAL without a shared mapping
        Rows("PRAGMA journal_mode = DELETE");
        Rows("PRAGMA locking_mode = NORMAL");
    }
    Run("PRAGMA foreign_keys = ON");
    if (const std::string found = Row("PRAGMA quick_check(1)")->Text("quick_check"); found != "ok")
        throw Damaged(found);
}

// Usually only pages of an index are damaged. Indexes are built again from the rows.
bool Database::Save(const std::filesystem::path& damaged, const std::filesystem::path& whole) {
    std::filesystem::remove(whole);
    try {
        int saved = 0;
        Connection from(damaged, Connection::For::Reads), to(whole, Connection::For::Changes);
        to.Rows("BEGIN");
        // Copy `sqlite_sequence` after the tables whose ids it counts. Create indexes and triggers after all rows.
        for (const Fields& part : from.Rows("SELECT type, name, sql FROM sqlite_master WHERE sql IS NOT NULL "
                                            "ORDER BY type <> 'table', name = 'sqlite_sequence', rowid")) {
            const std::string name = part.Text("name");
            to.Rows(name == "sqlite_sequence" ? "DELETE FROM sqlite_sequence" : part.Text("sql"));
            if (part.Text("type") == "table") saved += to.CopyRows(from, name);
        }
        to.Rows("COMMIT");
        to.Rows("PRAGMA foreign_keys = ON");
        to.Rows("BEGIN");  // otherwise, each change would wait for the disk
        // Create lost rows again if others refer to them and their other columns have defaults, such as players.
        for (const Fields& key :
             to.Rows("SELECT child.name AS child, \"from\", \"table\" AS parent, \"to\" FROM sqlite_master AS child, "
                     "pragma_foreign_key_list(child.name)"))
            to.Rows(
                fmt::format("INSERT OR IGNORE INTO {2}({3}) SELECT {1} FROM {0} WHERE {1} NOT NULL "
                            "EXCEPT SELECT {3} FROM {2}",
                            key.Text("child"), key.Text("from"), key.Text("parent"), key.Text("to")));
        for (const Fields& orphan : to.Rows("PRAGMA foreign_key_check"))
            to.Rows("DELETE FROM " + orphan.Text("table") + " WHERE rowid = ?", {orphan.Integer("rowid")});
        to.Rows("COMMIT");
        if (saved > 0) return true;
    } catch (const Damaged& damage) {  // let other errors through: a full disk is no reason to discard the data
        LogError("Can't repair {}: {}", damaged.string(), damage.what());
    }
    std::filesystem::remove(whole);
    return false;
}

Database::Connection& Database::Current() {
    return currentRead && &currentRead->database == this ? *currentRead->connection : *writer;
}

std::vector<Fields> Database::Rows(const std::string& sql, const std::vector<Value>& values) {
    return Current().Rows(sql, values);
}

std::optional<Fields> Database::Row(const std::string& sql, const std::vector<Value>& values) {
    std::vector<Fields> rows = Current().Rows(sql, values, 1);
    if (rows.empty()) return std::nullopt;
    return std::move(rows.front());
}

int Database::Run(const std::string& sql, const std::vector<Value>& values) {
    Rows(sql, values);
    return Current().Changes();
}

int Database::DeleteSome(const std::string& table, const std::string& condition, const std::vector<Value>& values,
                         int kept) {
    return Run(fmt::format("DELETE FROM {0} WHERE rowid IN (SELECT rowid FROM {0} WHERE {1} LIMIT {2} OFFSET {3})",
                           table, condition, mostDeletedRows, kept),
               values);
}

int Database::ReplaceSome(const std::string& table, const std::string& column, const Value& old,
                          const Value& replacement) {
    return Run(fmt::format("UPDATE OR IGNORE {0} SET {1} = ? WHERE rowid IN "
                           "(SELECT rowid FROM {0} WHERE {1} = ? ORDER BY rowid DESC LIMIT {2})",
                           table, column, mostReplacedRows),
               {replacement, old});
}

void Database::ChangeInSteps(const std::function<bool()>& step) {
    using std::chrono::steady_clock;
    for (bool isDone = false; !isDone;) {
        steady_clock::time_point begun;
        {
            const std::lock_guard turn(stepMutex);  // so that others only wait for one step, not for one of each thread
            WriteTransaction change(*this);
            begun = steady_clock::now();  // not earlier, because it may have waited for longer than a step
            while (!isDone && steady_clock::now() < begun + longestStep) isDone = !step();
            change.Commit();
        }
        // Leave others as much time, because a mutex doesn't go to the thread that has waited longest.
        if (!isDone) std::this_thread::sleep_for(steady_clock::now() - begun);
    }
}

std::vector<Fields> Database::ReferencesTo(const std::string& table) {
    return Rows(
        "SELECT tables.name AS \"table\", \"from\" AS \"column\" FROM sqlite_master AS tables, "
        "pragma_foreign_key_list(tables.name) AS keys WHERE keys.\"table\" = ?",
        {table});
}

void Database::AddColumn(const std::string& table, const std::string& column, const std::string& definition) {
    if (!Row("SELECT 1 AS one FROM pragma_table_info(?) WHERE name = ?", {table, column}))
        Run(fmt::format("ALTER TABLE {} ADD COLUMN {} {}", table, column, definition));
}

Database::WriteTransaction::WriteTransaction(Database& database) : database(database), guard(database.writeMutex) {
    database.Run("BEGIN IMMEDIATE");
}

void Database::WriteTransaction::Commit() {
    database.Run("COMMIT");
    committed = true;
    // SQLite begins the log again when nobody reads. While strangers search all the time, this never happens, and the
    // log would fill the disk. So sometimes wait for the readers, but not often, because a backup reads for long.
    const auto now = std::chrono::steady_clock::now();
    if (now < database.nextLogCheck) return;
    const std::string log = database.file.string() + "-wal";
    const bool isLarge = std::filesystem::exists(log) && std::filesystem::file_size(log) > largestLog;
    database.nextLogCheck = now + (isLarge && !database.writer->EmptyLog() ? betweenTimeouts : betweenLogChecks);
}

Database::WriteTransaction::~WriteTransaction() {
    if (!committed && database.writer->IsInTransaction()) CatchAndLog("rollback", [this] { database.Run("ROLLBACK"); });
}

Database::ReadTransaction::ReadTransaction(Database& database) : database(database) {
    {
        const std::lock_guard guard(database.lock);
        if (!database.idleReaders.empty()) {
            connection = std::move(database.idleReaders.back());
            database.idleReaders.pop_back();
        }
    }
    if (!connection) connection = std::make_unique<Connection>(database.file, Connection::For::Reads);
    connection->Rows("BEGIN", {});
    currentRead = this;
}

Database::ReadTransaction::~ReadTransaction() {
    currentRead = nullptr;
    CatchAndLog("end of a read transaction", [this] {
        connection->Rows("COMMIT", {});
        const std::lock_guard guard(database.lock);
        database.idleReaders.push_back(std::move(connection));
    });
}

}  // namespace server
