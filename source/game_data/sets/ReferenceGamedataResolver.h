#pragma once

#include <map>
#include <memory>

#include "game_data/HttpDownloader.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// Replaces references, which are short names such as "default", by the keys of the sets that they stand for. Asks the
// server only once for each reference.
class ReferenceGamedataResolver {
public:
    ReferenceGamedataResolver(Log log, std::shared_ptr<const HttpDownloader> downloader, std::string hostname)
        : log(std::move(log)), downloader(std::move(downloader)), hostname(std::move(hostname)) {}

    // If `set` already contains a key, returns it unchanged.
    Task<GamedataIdentifier> Resolve(GamedataIdentifier set, std::stop_token stop);

private:
    const Log log;
    const std::shared_ptr<const HttpDownloader> downloader;
    const std::string hostname;
    std::map<std::string, std::string> known;
};

}  // namespace brisklane
