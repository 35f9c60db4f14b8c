// Why an account operation fails. A request that gets no answer fails with a NetworkException instead.
#pragma once

#include "backend/identity/AuthRecords.h"
#include "engine/core/Exception.h"

namespace brisklane {

class AuthException : public Exception {
    using Exception::Exception;
};
// Nobody is signed in.
class IdentityNotAvailableException : public AuthException {
    using AuthException::AuthException;
};
// Somebody is signed in already.
class IdentityAlreadyLoadedException : public AuthException {
    using AuthException::AuthException;
};
// A text that is no JSON of the account.
class ParseException : public AuthException {
public:
    explicit ParseException(const JsonError& error) : AuthException(error.what()) {}
};
// An answer of the backend that was not to be expected.
class InvalidResponseException : public AuthException {
    using AuthException::AuthException;
};
// The backend doesn't know the player.
class InvalidUserException : public AuthException {
    using AuthException::AuthException;
};

// The backend refuses a token.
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
// The provider's sign-in doesn't count.
class ProviderCredentialsException : public ProviderException {
    using ProviderException::ProviderException;
};
// The account has another link with this provider.
class ProviderAlreadyLinkedException : public ProviderException {
    using ProviderException::ProviderException;
};
class ProviderNotLinkedException : public ProviderException {
    using ProviderException::ProviderException;
};
// The provider's account is linked with another account of the backend.
class ProviderConflictException : public ProviderException {
    using ProviderException::ProviderException;
};

}  // namespace brisklane
