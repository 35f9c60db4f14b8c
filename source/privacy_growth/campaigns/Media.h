#pragma once

#include <stop_token>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// An image or a video, and where to load it from.
struct Media {
    enum class Place {
        Address,  // a web address or the path of a file
        Memory,
        Content,  // ships with the game, or is in a pack
    };

    bool isVideo = false;
    Place place = Place::Address;
    std::string what;  // the address, the file's bytes or the content's key

    // Returns the file's bytes. Throws exceptions whose messages can be shown without further explanation.
    Task<std::string> Load(std::stop_token stop) const;
};

}  // namespace brisklane
