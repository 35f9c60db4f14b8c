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

// The database of all services.
//
//     database.Run("UPDATE players SET name = ? WHERE id = ?", {name, player});
//     for (const Fields& row : database.Rows("SELECT id, stars FROM players")) row.Integer("stars");
//
// Several threads may look at it side by side while one changes it; each sees what was whole when it began.
class Database {
public:
    enum class IfLost { BeginAnew, Fail };
    // Of a damaged file all is saved that can still be read, and the file is set aside. `ifLost` says what happens when
    // nothing of it can be read.
    explicit Database(const std::filesystem::path& file, IfLost ifLost = IfLost::BeginAnew);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Values are flags, whole numbers, texts or nothing.
    std::vector<Fields> Rows(const std::string& sql, const std::vector<Value>& values = {});
    std::optional<Fields> Row(const std::string& sql, const std::vector<Value>& values = {});
    // Answers how many rows it changed.
    int Run(const std::string& sql, const std::vector<Value>& values = {});

private:
    class Connection;

public:
    // What this thread does while one lives is kept only if Keep was called, and then as a whole. Others wait.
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

    // What this thread reads while one lives belongs together. Whoever wants to change something throws OnlyLooking.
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
        OnlyLooking() : Exception("Nothing is changed by those who only look") {}
    };

private:
    // Two services on one file would not agree.
    class Claim {
    public:
        explicit Claim(const std::filesystem::path& file);
        ~Claim();

    private:
        int lock;
    };
    void Open();
    // False when nothing can be read.
    static bool Save(const std::filesystem::path& damaged, const std::filesystem::path& whole);
    Connection& Current();

    static thread_local const Look* look;  // through which this thread sees all
    const std::filesystem::path file;
    const Claim claim;
    std::unique_ptr<Connection> changing;
    std::mutex oneChange;
    std::mutex lock;  // the following
    std::vector<std::unique_ptr<Connection>> resting;
};

}  // namespace server
