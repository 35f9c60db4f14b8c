/*
 * Decodes Ogg Vorbis block by block from a baked file or from bytes in memory. Open and OpenFile
 * both lead to Read, which checks the format once, so that ReadFrom can hand out samples without
 * converting them. ReadFrom reuses one buffer and remembers where it stopped.
 */
#include "engine/sound/AudioStream.h"

#include <fcntl.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/sound/AudioClip.h"

namespace engine {
namespace {

constexpr std::size_t framesAtOnce = 1024;

std::FILE* OpenBaked(std::string_view name) {
    const auto path = Content::Locate("sounds/" + std::string(name) + ".ogg");
    std::FILE* file = path ? std::fopen(path->c_str(), "rb") : nullptr;
    // Let the system start reading now, because the mixer can't wait for the disk.
    if (file) posix_fadvise(fileno(file), 0, 0, POSIX_FADV_WILLNEED);
    return file;
}

}  // namespace

std::unique_ptr<AudioStream> AudioStream::Open(std::string_view name) {
    std::FILE* source = OpenBaked(name);
    // No warning here, because AudioClip also asks for sounds that exist only as WAV files.
    if (!source) return nullptr;
    auto stream = Read(source);
    if (!stream) LogWarning("Can't play the music \"{}\"", name);
    return stream;
}

std::unique_ptr<AudioStream> AudioStream::OpenFile(std::string_view bytes) {
    // The cast is safe, because the file is only opened for reading.
    std::FILE* source = fmemopen(const_cast<char*>(bytes.data()), bytes.size(), "r");
    return source ? Read(source) : nullptr;
}

std::unique_ptr<AudioStream> AudioStream::Read(std::FILE* source) {
    auto file = std::make_unique<OggVorbis_File>();
    if (ov_open(source, file.get(), nullptr, 0) != 0) {
        // If ov_open fails, the file still belongs to us. After a success, ov_clear closes it.
        std::fclose(source);
        return nullptr;
    }
    std::unique_ptr<AudioStream> stream(new AudioStream);
    stream->file = std::move(file);
    const vorbis_info* format = ov_info(stream->file.get(), -1);
    const ogg_int64_t frames = ov_pcm_total(stream->file.get(), -1);
    // The total is negative if it can't be determined, so this rejects errors as well as empty
    // sounds.
    if (frames <= 0 || format->channels != 2 || format->rate != AudioClip::framesPerSecond) {
        LogWarning("A sound has another format than the baked sounds");
        return nullptr;
    }
    stream->length = static_cast<std::size_t>(frames);
    return stream;
}

AudioStream::~AudioStream() {
    if (file) ov_clear(file.get());
}

std::span<const std::int16_t> AudioStream::ReadFrom(std::size_t frame) {
    // Starts with 1024 silent frames, which remain if reading fails, so the caller always gets
    // something to play.
    samples.assign(framesAtOnce * 2, 0);
    // Reading on in order needs no seek; a loop that returns to the start does.
    if (frame != next) ov_pcm_seek(file.get(), static_cast<ogg_int64_t>(frame));
    constexpr int littleEndian = 0, bytesASample = 2, isSigned = 1;
    const long bytes = ov_read(file.get(), reinterpret_cast<char*>(samples.data()), framesAtOnce * 2 * bytesASample,
                               littleEndian, bytesASample, isSigned, nullptr);
    // ov_read often returns less than requested: 2048 bytes are 1024 values, or 512 frames, and
    // `next` moves on by 512.
    if (bytes > 0) samples.resize(static_cast<std::size_t>(bytes) / bytesASample);
    next = frame + samples.size() / 2;
    return samples;
}

}  // namespace engine
