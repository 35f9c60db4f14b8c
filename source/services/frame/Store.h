#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "services/frame/Fields.h"

struct sqlite3;
struct sqlite3_stmt;

namespace services {

// The database of all services. One thread at a time.
//
//     store.Run("UPDATE players SET name = ? WHERE id = ?", {name, player});
//     for (const Fields& row : store.Rows("SELECT id, stars FROM players")) row.Whole("stars");
class Store {
public:
    explicit Store(const std::filesystem::path& file);
    ~Store();
    Store(const Store&) = delete;
    Store& operator=(const Store&) = delete;

    // Values are flags, whole numbers, texts or nothing.
    std::vector<Fields> Rows(const std::string& sql, const std::vector<Value>& values = {});
    std::optional<Fields> Row(const std::string& sql, const std::vector<Value>& values = {});
    // Answers how many rows it changed.
    int Run(const std::string& sql, const std::vector<Value>& values = {});

    // What is done while one lives is kept only if Keep was called, and then as a whole.
    class Change {
    public:
        explicit Change(Store& store) : store(store) { store.Run("BEGIN IMMEDIATE"); }
        ~Change();
        void Keep();

    private:
        Store& store;
        bool kept = false;
    };

private:
    sqlite3_stmt* Prepare(const std::string& sql);

    struct Close {
        void operator()(sqlite3* open) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    std::unique_ptr<sqlite3, Close> database;
    std::map<std::string, std::unique_ptr<sqlite3_stmt, Close>> prepared;
};

}  // namespace services
