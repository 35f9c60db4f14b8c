#pragma once

#include <filesystem>
#include <string>

struct ssl_ctx_st;

namespace services {

// The key of a server and the certificate with which it proves its names. It signed that itself, so whoever asks it
// must have been told to trust it.
class Identity {
public:
    // Names as in "DNS:localhost,IP:127.0.0.1".
    static Identity Make(const std::string& names, int days);
    // The one in "services.pem" and "services.key" of the folder; a new one when it is missing or nearly over.
    static Identity Keep(const std::filesystem::path& folder, const std::string& names);

    // Has every connection of this context begin with it.
    void Enter(ssl_ctx_st& context) const;
    const std::string& Certificate() const { return certificate; }

private:
    Identity(std::string certificate, std::string key);

    std::string certificate;  // both are PEM
    std::string key;
};

}  // namespace services
