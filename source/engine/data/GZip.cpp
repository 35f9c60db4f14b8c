#include "engine/data/GZip.h"

#include <limits>
#include <memory>
#include <zlib.h>

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"

namespace engine {

std::string GZip::CompressBytes(std::string_view bytes, int level) {
    if (bytes.size() > std::numeric_limits<uInt>::max() / 2)
        throw ArgumentException("Too many bytes to compress at once.");
    constexpr int withGzipHeader = 16 + MAX_WBITS;
    constexpr int usualMemory = 8;
    z_stream stream{};
    if (deflateInit2(&stream, level, Z_DEFLATED, withGzipHeader, usualMemory, Z_DEFAULT_STRATEGY) != Z_OK)
        throw Exception("Not enough memory to compress data.");
    gz_header header{};
    header.time =
        static_cast<uLong>(std::chrono::floor<std::chrono::seconds>(Clock::LocalNow().time_since_epoch()).count());
    header.os = 255;  // unknown
    deflateSetHeader(&stream, &header);

    // A single call is enough, because the buffer has the maximum size that the result can have.
    std::string compressed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(compressed.data());
    stream.avail_out = static_cast<uInt>(compressed.size());
    const int outcome = deflate(&stream, Z_FINISH);
    compressed.resize(stream.total_out);
    deflateEnd(&stream);
    if (outcome != Z_STREAM_END) throw Exception("Can't compress the data.");
    return compressed;
}

std::optional<std::string> GZip::DecompressBytes(std::string_view compressed, std::size_t most) {
    constexpr int eitherHeader = 32 + MAX_WBITS;
    z_stream stream{};
    if (inflateInit2(&stream, eitherHeader) != Z_OK) throw Exception("Not enough memory to decompress data.");
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> ending(&stream, inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(compressed.data()));
    stream.avail_in = static_cast<uInt>(compressed.size());

    std::string bytes;
    char piece[16384];
    for (int outcome = Z_OK; outcome != Z_STREAM_END;) {
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof piece;
        outcome = inflate(&stream, Z_NO_FLUSH);
        if (outcome != Z_OK && outcome != Z_STREAM_END) throw FormatException("The compressed data is damaged.");
        bytes.append(piece, sizeof piece - stream.avail_out);
        if (bytes.size() > most) return std::nullopt;
    }
    return bytes;
}

}  // namespace engine
