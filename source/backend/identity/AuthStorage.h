#pragma once

#include <filesystem>
#include <optional>
#include <vector>

#include "backend/identity/AuthRecords.h"
#include "backend/identity/AuthServiceOptions.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// Stores the player's account on the device, with a copy in case the file is damaged.
class AuthStorage {
public:
    AuthStorage(Log log, const AuthServiceOptions& options);

    // Returns an invalid identity if no file can be read. Throws InvalidOperationException if a member of the file is
    // null.
    AuthStoredIdentity FetchIdentity();
    void StoreIdentity(const AuthStoredIdentity& identity);
    // The message id for registering a guest. It stays the same until there is an account, so that a repeated request
    // returns the same guest.
    std::string RegistrationId() const;
    void Clear();

    // The accounts that the backend has refused, starting with the one that was refused first. The backend may know
    // them again later. Only their ids and refresh tokens are stored.
    std::vector<AuthStoredIdentity> FetchRefused() const;
    void StoreRefused(const AuthStoredIdentity& identity);
    void ForgetRefused();

private:
    AuthStoredIdentity Read() const;
    AuthStoredIdentity ReadFolder(const std::filesystem::path& place) const;
    AuthStoredIdentity Read(const std::filesystem::path& path) const;

    Log log;
    bool usesCache;
    std::filesystem::path folder;
    std::optional<std::filesystem::path> olderFolder;
    std::optional<AuthStoredIdentity> cached;
};

}  // namespace brisklane
