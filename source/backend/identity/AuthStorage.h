#pragma once

#include <filesystem>
#include <optional>
#include <vector>

#include "backend/identity/AuthRecords.h"
#include "backend/identity/AuthServiceOptions.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// The identity file: who the player was in the last run. A copy stands in for a damaged one.
class AuthStorage {
public:
    AuthStorage(Log log, const AuthServiceOptions& options);

    // An invalid one when there is none, or none that can be read.
    AuthStoredIdentity FetchIdentity();
    void StoreIdentity(const AuthStoredIdentity& identity);
    // Of the message that asks for a new guest; the same until there is an account.
    std::string RegistrationId() const;
    void Clear();

    // The accounts that the backend has refused, in the order of their first refusals: it may know them again. Each
    // consists only of its id and refresh token.
    std::vector<AuthStoredIdentity> FetchRefused() const;
    void KeepRefused(const AuthStoredIdentity& identity);
    void ForgetRefused();

private:
    AuthStoredIdentity Read() const;
    AuthStoredIdentity ReadFolder(const std::filesystem::path& place) const;
    AuthStoredIdentity Read(const std::filesystem::path& path) const;

    Log log;
    bool remembers;
    std::filesystem::path folder;
    std::optional<std::filesystem::path> olderFolder;
    std::optional<AuthStoredIdentity> remembered;
};

}  // namespace brisklane
