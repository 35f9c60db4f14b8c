#pragma once

#include <stop_token>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// A picture or a film, and where whoever shows it finds it.
struct Media {
    enum class Place {
        Address,  // of the web, or a file's path
        Memory,
        Content,  // that ships with the game, or comes in a pack
    };

    bool isFilm = false;
    Place place = Place::Address;
    std::string what;  // the address, the file's bytes or the content's key

    // The file's bytes. A failure says all that is to be told of it.
    Task<std::string> Load(std::stop_token stop) const;
};

}  // namespace brisklane
