// Errors of account operations. A request without a reply throws a NetworkException instead.
#pragma once

#include "backend/identity/AuthRecords.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"

namespace brisklane {

class AuthException : public Exception {
    using Exception::Exception;
};
// Nobody is signed in.
class IdentityNotAvailableException : public AuthException {
    using AuthException::AuthException;
};
// A player is already signed in.
class IdentityAlreadyLoadedException : public AuthException {
    using AuthException::AuthException;
};
class ParseException : public AuthException {
public:
    explicit ParseException(const JsonError& error) : AuthException(error.what()) {}
};
class InvalidResponseException : public AuthException {
    using AuthException::AuthException;
};
// The backend doesn't know the player.
class InvalidUserException : public AuthException {
    using AuthException::AuthException;
};

class InvalidTokenException : public AuthException {
    using AuthException::AuthException;
};
class InvalidIdentityTokenException : public InvalidTokenException {
    using InvalidTokenException::InvalidTokenException;
};
class InvalidRefreshTokenException : public InvalidTokenException {
    using InvalidTokenException::InvalidTokenException;
};

class ProviderException : public AuthException {
public:
    ProviderException(AuthProvider provider, const std::string& message)
        : AuthException(message), Provider(std::move(provider)) {}
    const AuthProvider Provider;
};
// The backend refuses the result of a provider's sign-in.
class ProviderCredentialsException : public ProviderException {
    using ProviderException::ProviderException;
};
// The provider's account can't be linked to the player. It may lead to another player.
class ProviderTakenException : public ProviderException {
    using ProviderException::ProviderException;
};
// The player is already linked to another account of this provider.
class ProviderAlreadyLinkedException : public ProviderTakenException {
    using ProviderTakenException::ProviderTakenException;
};
class ProviderNotLinkedException : public ProviderException {
    using ProviderException::ProviderException;
};
// The provider's account is already linked to another player.
class ProviderConflictException : public ProviderTakenException {
    using ProviderTakenException::ProviderTakenException;
};

// Logs a line such as "LinkWithGoogle OfflineException Failed: POST ...". Call it inside a catch block.
inline void LogFailure(const std::string& operation) {
    const std::exception_ptr error = std::current_exception();
    LogWarning("{} {} {}", operation, TypeName(error), Message(error));
}

}  // namespace brisklane
