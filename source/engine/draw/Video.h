#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/Pixels.h"

namespace engine {

// The moving picture of an Ogg Theora file; its sound is AudioClip::OfVideo.
class Video {
public:
    // FormatException when the bytes are no such film, or one larger than can be drawn.
    explicit Video(std::string_view bytes);
    ~Video();
    Video(const Video&) = delete;
    Video& operator=(const Video&) = delete;

    double Length() const;  // seconds

    // What is to be seen that many seconds after the beginning; none while it is the same as at the last call.
    const Pixels* At(double seconds);

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

}  // namespace engine
