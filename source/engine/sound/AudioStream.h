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

// Reads a compressed sound piece by piece while it plays, so that a long one costs neither a wait nor memory.
class AudioStream {
public:
    // None when there is no compressed sound of that name, or it can't be played.
    static std::unique_ptr<AudioStream> Open(std::string_view name);
    // The sound of a file in memory, a film perhaps, which must outlive the stream; none when it has none to be played.
    static std::unique_ptr<AudioStream> OpenFile(std::string_view bytes);
    ~AudioStream();

    // In frames; always above 0.
    std::size_t Length() const { return length; }
    // The next samples from that frame on, left and right in turn, at least a frame of them; they stay until the next
    // call. What can't be read is silence.
    std::span<const std::int16_t> ReadFrom(std::size_t frame);

private:
    AudioStream() = default;
    static std::unique_ptr<AudioStream> Read(std::FILE* source);  // which it closes

    std::unique_ptr<OggVorbis_File> file;
    std::size_t length = 0;
    std::size_t next = 0;  // the frame that follows the last samples read
    std::vector<std::int16_t> samples;
};

}  // namespace engine
