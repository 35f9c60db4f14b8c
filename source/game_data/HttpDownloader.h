#pragma once

#include <memory>
#include <string>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

struct ClientIdentifier;

// A file of the game-data service.
struct PylonAddress {
    std::string Uri;
    std::string Shown;  // the same for log lines and messages, without the client secret

    static PylonAddress OfClientManifest(const std::string& host, const ClientIdentifier& client);
    static PylonAddress OfGamedataManifest(const std::string& host, const std::string& game, const std::string& key);
    static PylonAddress OfGamedataObject(const std::string& host, const std::string& game, const std::string& set,
                                         const std::string& file);
    static PylonAddress OfGamedataReference(const std::string& host, const std::string& game,
                                            const std::string& reference);
};

// Fetches the files of the game-data service.
class HttpDownloader {
public:
    HttpDownloader(Log log, std::shared_ptr<IHttpRequester> requester)
        : log(std::move(log)), requester(std::move(requester)) {}

    // NotfoundException for a file that the service doesn't have, NetworkException when it can't be asked.
    Task<std::string> Download(PylonAddress address, std::stop_token stop) const;

private:
    const Log log;
    const std::shared_ptr<IHttpRequester> requester;
};

}  // namespace brisklane
