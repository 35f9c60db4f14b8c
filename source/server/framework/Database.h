#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Exception.h"
#include "server/framework/Fields.h"

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The SQLite database of the game server.
//
//     database.Run("UPDATE players SET name = ? WHERE id = ?", {name, player});
//     for (const Fields& row : database.Rows("SELECT id, stars FROM players")) row.Integer("stars");
//
// SQL can also call `lower_case`, which is `ToLowerCase`.
//
// If several threads use it, each needs a `ReadTransaction` or a `WriteTransaction` first. Any number of threads can
// read while one writes.
class Database {
public:
    enum class IfUnreadable { StartEmpty, Fail };
    // Repairs a damaged file: copies all readable rows to a new one, and sets the damaged one aside. If no row can be
    // read, `IfUnreadable::StartEmpty` starts with an empty database, and `IfUnreadable::Fail` throws.
    explicit Database(const std::filesystem::path& file, IfUnreadable ifUnreadable = IfUnreadable::StartEmpty);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Values are booleans, integers, strings or null.
    std::vector<Fields> Rows(const std::string& sql, const std::vector<Value>& values = {});
    std::optional<Fields> Row(const std::string& sql, const std::vector<Value>& values = {});
    // Returns the number of changed rows.
    int Run(const std::string& sql, const std::vector<Value>& values = {});
    // Deletes up to 100 rows, so that others don't wait for long. Skips the first `kept` ones. Returns the number of
    // deleted rows.
    int DeleteSome(const std::string& table, const std::string& condition, const std::vector<Value>& values,
                   int kept = 0);
    // Replaces a value in a column of up to 5000 rows, the newest first. Leaves rows whose new key already exists.
    // Returns the number of changed rows.
    int ReplaceSome(const std::string& table, const std::string& column, const Value& old, const Value& replacement);
    // Calls `step` until it returns false, in short write transactions of its own. Other threads can write in between.
    void ChangeInSteps(const std::function<bool()>& step);
    // The columns of other tables that refer to this one, as `table` and `column`.
    std::vector<Fields> ReferencesTo(const std::string& table);
    // Adds a column to a table, unless it is there. Call it after `CREATE TABLE IF NOT EXISTS`: earlier builds may have
    // created the table. `definition` needs a default value, for example "INTEGER NOT NULL DEFAULT 0".
    void AddColumn(const std::string& table, const std::string& column, const std::string& definition);

private:
    class Connection;

public:
    // A write transaction of this thread. It is rolled back on destruction, unless `Commit` was called. Only one thread
    // can write at a time; others wait.
    class WriteTransaction {
    public:
        explicit WriteTransaction(Database& database);
        ~WriteTransaction();
        void Commit();

    private:
        Database& database;
        const std::lock_guard<std::mutex> guard;
        bool committed = false;
    };

    // A read transaction: this thread sees a consistent snapshot. Statements that write throw `ReadOnlyError`.
    class ReadTransaction {
    public:
        explicit ReadTransaction(Database& database);
        ~ReadTransaction();

    private:
        friend Database;
        Database& database;
        std::unique_ptr<Connection> connection;
    };
    struct ReadOnlyError : Exception {
        ReadOnlyError() : Exception("Can't write in a read transaction") {}
    };

private:
    // Locks a file next to the database, so that only one game server uses the database at a time.
    class FileLock {
    public:
        explicit FileLock(const std::filesystem::path& file);
        ~FileLock();

    private:
        int lock;
    };
    void Open();
    // Copies all readable rows of a damaged database to a new one. Returns false if there are none.
    static bool Save(const std::filesystem::path& damaged, const std::filesystem::path& whole);
    Connection& Current();

    static thread_local const ReadTransaction* currentRead;  // the read transaction of this thread, or `nullptr`
    const std::filesystem::path file;
    const FileLock fileLock;
    std::unique_ptr<Connection> writer;
    std::chrono::steady_clock::time_point nextLogCheck;
    std::mutex writeMutex;
    std::mutex stepMutex;  // locked before `writeMutex`
    std::mutex lock;       // guards `idleReaders`
    std::vector<std::unique_ptr<Connection>> idleReaders;
};

}  // namespace server
