#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/Pixels.h"

namespace engine {

// Decodes the images of an Ogg Theora video. Its sound is read by AudioClip::OfVideo.
class Video {
public:
    // Throws FormatException if the bytes are not such a video, or if it is too large to draw.
    explicit Video(std::string_view bytes);
    ~Video();
    Video(const Video&) = delete;
    Video& operator=(const Video&) = delete;

    double Length() const;  // in seconds

    // Returns the image at this time in seconds, or `nullptr` if it is the same as at the last call.
    const Pixels* At(double seconds);

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};

}  // namespace engine
