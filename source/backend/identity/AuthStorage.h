#pragma once

#include <filesystem>
#include <optional>

#include "backend/identity/AuthRecords.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// The identity file: who the player was in the last run. A copy stands in for a damaged one. What was read or stored
// once is remembered.
class AuthStorage {
public:
    explicit AuthStorage(Log log);

    // An invalid one when there is none, or none that can be read.
    AuthIdentity FetchIdentity();
    void StoreIdentity(const AuthIdentity& identity);
    void Clear();

private:
    AuthIdentity Read() const;
    AuthIdentity Read(const std::filesystem::path& path) const;

    Log log;
    std::filesystem::path folder;
    std::optional<AuthIdentity> remembered;
};

}  // namespace brisklane
