#pragma once

#include <memory>

#include "game_data/HttpDownloader.h"
#include "game_data/sets/GamedataSet.h"

namespace brisklane {

// Downloads sets of game data. Throws ValidationException if the content of a file doesn't match its hash.
class RemoteGamedataReader {
public:
    RemoteGamedataReader(std::shared_ptr<const HttpDownloader> downloader, std::string hostname)
        : downloader(std::move(downloader)), hostname(std::move(hostname)) {}

    Task<std::string> Read(GamedataIdentifier set, std::stop_token stop) const;
    Task<std::string> Read(GamedataObjectIdentifier object, std::stop_token stop) const;

private:
    const std::shared_ptr<const HttpDownloader> downloader;
    const std::string hostname;
};

}  // namespace brisklane
