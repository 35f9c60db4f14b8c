#pragma once

#include <filesystem>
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
// If several threads use it, each needs a `Look` or a `Change` first. Any number of threads can read while one writes.
class Database {
public:
    enum class IfLost { BeginAnew, Fail };
    // Repairs a damaged file: copies all readable rows to a new one, and sets the damaged one aside. If no row can be
    // read, `IfLost::BeginAnew` starts with an empty database, and `IfLost::Fail` throws.
    explicit Database(const std::filesystem::path& file, IfLost ifLost = IfLost::BeginAnew);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Values are booleans, integers, strings or null.
    std::vector<Fields> Rows(const std::string& sql, const std::vector<Value>& values = {});
    std::optional<Fields> Row(const std::string& sql, const std::vector<Value>& values = {});
    // Returns the number of changed rows.
    int Run(const std::string& sql, const std::vector<Value>& values = {});

private:
    class Connection;

public:
    // A write transaction of this thread. It is rolled back on destruction, unless `Keep` was called. Only one thread
    // can write at a time; others wait.
    class Change {
    public:
        explicit Change(Database& database);
        ~Change();
        void Keep();

    private:
        Database& database;
        const std::lock_guard<std::mutex> alone;
        bool kept = false;
    };

    // A read transaction: this thread sees a consistent snapshot. Statements that write throw `OnlyLooking`.
    class Look {
    public:
        explicit Look(Database& database);
        ~Look();

    private:
        friend Database;
        Database& database;
        std::unique_ptr<Connection> connection;
    };
    struct OnlyLooking : Exception {
        OnlyLooking() : Exception("Can't write in a read transaction") {}
    };

private:
    // Locks a file next to the database, so that only one game server uses the database at a time.
    class Claim {
    public:
        explicit Claim(const std::filesystem::path& file);
        ~Claim();

    private:
        int lock;
    };
    void Open();
    // Copies all readable rows of a damaged database to a new one. Returns false if there are none.
    static bool Save(const std::filesystem::path& damaged, const std::filesystem::path& whole);
    Connection& Current();

    static thread_local const Look* look;  // the read transaction of this thread, or `nullptr`
    const std::filesystem::path file;
    const Claim claim;
    std::unique_ptr<Connection> changing;
    std::mutex oneChange;
    std::mutex lock;  // guards `resting`
    std::vector<std::unique_ptr<Connection>> resting;
};

}  // namespace server
