#pragma once

#include <filesystem>
#include <string>

struct ssl_ctx_st;

namespace server {

// The key of a server and the certificate with which it proves its names. It signed that itself, so whoever asks it
// must have been told to trust it.
class ServerCertificate {
public:
    // The dates of a certificate, in UTC. By default it is always valid, because device clocks are wrong.
    struct Dates {
        const char* from = "19700101000000Z";
        const char* to = "99991231235959Z";
    };
    // Names as in "DNS:localhost,IP:127.0.0.1".
    static ServerCertificate Make(const std::string& names, const Dates& dates);
    static ServerCertificate Make(const std::string& names) { return Make(names, Dates()); }
    // Reads "services.pem" and "services.key" in the folder. Replaces them if they are missing or damaged, or if the
    // certificate is not valid yet or expires soon.
    static ServerCertificate Keep(const std::filesystem::path& folder, const std::string& names);
    void Write(const std::filesystem::path& folder) const;

    // Has every connection of this context begin with it.
    void Enter(ssl_ctx_st& context) const;
    const std::string& Certificate() const { return certificate; }

private:
    ServerCertificate(std::string certificate, std::string key);

    std::string certificate;  // both are PEM
    std::string key;
};

}  // namespace server
