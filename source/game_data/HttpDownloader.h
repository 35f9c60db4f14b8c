#pragma once

#include <memory>
#include <string>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

struct ClientIdentifier;

// The address of a file on the server for game data.
struct PylonAddress {
    std::string Uri;
    std::string Shown;  // `Uri` without the client secret, for logs and messages

    static PylonAddress OfClientManifest(const std::string& host, const ClientIdentifier& client);
    static PylonAddress OfGamedataManifest(const std::string& host, const std::string& game, const std::string& key);
    static PylonAddress OfGamedataObject(const std::string& host, const std::string& game, const std::string& set,
                                         const std::string& file);
    static PylonAddress OfGamedataReference(const std::string& host, const std::string& game,
                                            const std::string& reference);
};

class HttpDownloader {
public:
    HttpDownloader(Log log, std::shared_ptr<IHttpRequester> requester)
        : log(std::move(log)), requester(std::move(requester)) {}

    // Throws NotfoundException if the server doesn't have the file, and NetworkException if it doesn't reply.
    Task<std::string> Download(PylonAddress address, std::stop_token stop) const;

private:
    const Log log;
    const std::shared_ptr<IHttpRequester> requester;
};

}  // namespace brisklane
