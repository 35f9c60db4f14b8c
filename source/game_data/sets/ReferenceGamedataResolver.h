#pragma once

#include <map>
#include <memory>

#include "game_data/HttpDownloader.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// Turns a reference, a short name that the service maps to a set, into that set's key. What was found once holds as
// long as the resolver lives.
class ReferenceGamedataResolver {
public:
    ReferenceGamedataResolver(Log log, std::shared_ptr<const HttpDownloader> downloader, std::string hostname)
        : log(std::move(log)), downloader(std::move(downloader)), hostname(std::move(hostname)) {}

    // An identifier that holds a key already is answered as it is.
    Task<GamedataIdentifier> Resolve(GamedataIdentifier set, std::stop_token stop);

private:
    const Log log;
    const std::shared_ptr<const HttpDownloader> downloader;
    const std::string hostname;
    std::map<std::string, std::string> known;
};

}  // namespace brisklane
