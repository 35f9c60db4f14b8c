#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

struct OggVorbis_File;

namespace engine {

// Decodes a compressed sound while it is playing, so that long sounds load at once and need little memory.
class AudioStream {
public:
    // Returns `nullptr` if there is no compressed sound with this name, or if it can't be played.
    static std::unique_ptr<AudioStream> Open(std::string_view name);
    // Reads the sound of a file in memory, such as a video. The bytes must outlive the stream. Returns `nullptr` if the
    // file contains no sound that can be played.
    static std::unique_ptr<AudioStream> OpenFile(std::string_view bytes);
    ~AudioStream();

    // In frames. Always above 0.
    std::size_t Length() const { return length; }
    // Returns the next samples from this frame on, alternating between left and right. There is always at least one
    // frame. The samples are valid until the next call. Parts that can't be read are silent.
    std::span<const std::int16_t> ReadFrom(std::size_t frame);

private:
    AudioStream() = default;
    static std::unique_ptr<AudioStream> Read(std::FILE* source);  // closes the file

    std::unique_ptr<OggVorbis_File> file;
    std::size_t length = 0;
    std::size_t next = 0;  // the frame after the last samples
    std::vector<std::int16_t> samples;
};

}  // namespace engine
