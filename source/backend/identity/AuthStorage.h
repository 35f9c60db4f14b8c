#pragma once

#include <filesystem>
#include <optional>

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
