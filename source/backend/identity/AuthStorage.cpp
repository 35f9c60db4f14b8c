/*
 * Keeps the player's account in JSON files and in memory. Reading tries the main file, its copy
 * and then the same two files of the older folder, if there is one, until an identity is valid.
 * Storing writes both files in the current folder and ends a pending registration. Accounts that
 * were refused are kept in a list of their own beside them, and `Clear` deletes it all.
 */
#include "backend/identity/AuthStorage.h"

#include <algorithm>

#include "backend/identity/AuthErrors.h"
#include "engine/core/Guid.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"

namespace brisklane {
namespace {

constexpr const char* file = "identity";
// Read if the first file is damaged. Without the copy, guests would lose their accounts for good.
constexpr const char* copy = "identity.copy";
constexpr const char* registration = "registration";
constexpr const char* refused = "refused";
// `StoreRefused` tests for exactly this size, so after lowering the number, a longer list from an
// existing file would keep growing.
constexpr std::size_t mostRefused = 20;

// Throws if a member is null. Members may be missing.
void RefuseNulls(const Value& file) {
    // Looks only at the top level, so a null inside the user passes. A value that isn't an object
    // passes too and is left to `ReadInto`.
    const auto* parts = file.As<Value::Map>();
    if (file.IsNone() || (parts && std::any_of(parts->begin(), parts->end(),
                                               [](const ValueMap::Entry& part) { return part.value.IsNone(); })))
        throw InvalidOperationException("typecode is null, struct not supported");
}

}  // namespace

AuthStorage::AuthStorage(Log log, const AuthServiceOptions& options)
    : log(std::move(log)),
      usesCache(options.WithStorageCacheEnabled),
      folder(DataFolder::Root() / "auth" / options.Workspace) {
    if (options.MigrateFrom) olderFolder = DataFolder::Root() / "auth" / *options.MigrateFrom;
}

AuthStoredIdentity AuthStorage::FetchIdentity() {
    // An empty result is cached as well, so without a new `StoreIdentity` or `Clear` the files
    // aren't read again. If the cache is off, every call reads them.
    if (!cached || !usesCache) cached = Read();
    return *cached;
}

AuthStoredIdentity AuthStorage::Read() const {
    const AuthStoredIdentity identity = ReadFolder(folder);
    if (identity.IsValid() || !olderFolder) return identity;
    const AuthStoredIdentity older = ReadFolder(*olderFolder);
    // A valid older account stays in its folder. The next `StoreIdentity` writes to the current
    // folder, which then comes first.
    return older.IsValid() ? older : AuthStoredIdentity();
}

AuthStoredIdentity AuthStorage::ReadFolder(const std::filesystem::path& place) const {
    const AuthStoredIdentity identity = Read(place / file);
    if (identity.IsValid()) return identity;
    const AuthStoredIdentity spare = Read(place / copy);
    // If neither file is valid, the caller gets what the main file contains.
    return spare.IsValid() ? spare : identity;
}

AuthStoredIdentity AuthStorage::Read(const std::filesystem::path& path) const {
    AuthStoredIdentity identity;
    const std::optional<std::string> text = ReadFile(path);
    if (!text) return identity;
    try {
        const Value file = ParseJson(*text);
        RefuseNulls(file);
        ReadInto(identity, file);
        return identity;
    } catch (const JsonError& error) {
        log.ErrorFormat("Failed parsing stored identity, error was: ({})", ParseException(error).what());
        MoveAside(path, "it is damaged");
        // Returns a new identity, because `ReadInto` may have filled a part of the other one
        // before it failed.
        return {};
    }
}

void AuthStorage::StoreIdentity(const AuthStoredIdentity& identity) {
    // The files are written one after the other, so if the game stops during one write, the other
    // file is still whole.
    for (const char* name : {file, copy}) ReplaceFile(folder / name, ToJson(identity));
    // Comes after the writes: if the game stops before the account is stored, the id is still
    // there and registering again leads to the same guest.
    std::filesystem::remove(folder / registration);
    cached = identity;
}

// Returns the same id until `StoreIdentity` or `Clear` removes it, also after a restart, because a
// new id is written before it is returned.
std::string AuthStorage::RegistrationId() const {
    std::string id = ReadFile(folder / registration).value_or("");
    const std::string fresh = NewGuid();
    // The new id also serves as the measure for the length, so a missing or cut-off id is
    // replaced.
    const bool isValid = id.size() == fresh.size() && id.find_first_not_of("0123456789abcdef-") == id.npos;
    if (isValid) return id;
    ReplaceFile(folder / registration, fresh);
    return fresh;
}

std::vector<AuthStoredIdentity> AuthStorage::FetchRefused() const {
    const std::optional<std::string> text = ReadFile(folder / refused);
    if (!text) return {};
    try {
        return FromJson<std::vector<AuthStoredIdentity>>(*text);
    } catch (const JsonError& error) {
        log.Error(std::string("Can't read the accounts that were refused: ") + error.what());
        MoveAside(folder / refused, "it is damaged");
        return {};
    }
}

void AuthStorage::StoreRefused(const AuthStoredIdentity& identity) {
    std::vector<AuthStoredIdentity> accounts = FetchRefused();
    // Accounts are compared by refresh token, so the same user with another token is added again.
    if (!identity.IsValid() || std::ranges::count(accounts, identity.RefreshToken, &AuthStoredIdentity::RefreshToken))
        return;
    // If there are too many accounts, drop the newest one. Old accounts are worth the most, because newer ones are
    // often guests on servers that lose their data.
    if (accounts.size() == mostRefused) accounts.pop_back();
    // Keeps just what `IsValid` needs. With 20 accounts in the list, the next one takes the place
    // of the 20th.
    accounts.push_back({.User = {.ID = identity.User.ID}, .RefreshToken = identity.RefreshToken});
    ReplaceFile(folder / refused, ToJson(accounts));
}

void AuthStorage::ForgetRefused() { std::filesystem::remove(folder / refused); }

void AuthStorage::Clear() {
    // Comes first, so that the account is gone from memory even if deleting a folder throws.
    cached.reset();
    std::filesystem::remove_all(folder);
    // Otherwise the next `FetchIdentity` would bring the older account back.
    if (olderFolder) std::filesystem::remove_all(*olderFolder);
}

}  // namespace brisklane
