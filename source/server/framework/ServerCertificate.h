#pragma once

#include <filesystem>
#include <string>

struct ssl_ctx_st;

namespace server {

// The private key and the certificate of a server. The certificate is self-signed, so clients must be told to trust it.
class ServerCertificate {
public:
    // The period of validity, in UTC. By default a certificate is always valid, because device clocks may be wrong.
    struct Dates {
        const char* from = "19700101000000Z";
        const char* to = "99991231235959Z";
    };
    // Creates a certificate for names such as "DNS:localhost,IP:127.0.0.1".
    static ServerCertificate Make(const std::string& names, const Dates& dates);
    static ServerCertificate Make(const std::string& names) { return Make(names, Dates()); }
    // Reads "services.pem" and "services.key" in the folder. Replaces them if they are missing or damaged, or if the
    // certificate is not valid yet or expires soon.
    static ServerCertificate LoadOrCreate(const std::filesystem::path& folder, const std::string& names);
    void Write(const std::filesystem::path& folder) const;

    // Uses this certificate for all connections of the TLS context.
    void Enter(ssl_ctx_st& context) const;
    const std::string& Certificate() const { return certificate; }

private:
    ServerCertificate(std::string certificate, std::string key);

    std::string certificate;  // PEM, like `key`
    std::string key;
};

}  // namespace server
