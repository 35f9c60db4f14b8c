/*
 * Inflates compressed data through zlib in pieces of up to 16 KB, which are collected in a string.
 */
#include "server/framework/Unpack.h"

#include <memory>
#include <zlib.h>

namespace server {

std::optional<std::string> Unpack(std::string_view packed, std::size_t most) {
    // Adding 32 makes zlib detect by itself which of the two headers the data has.
    constexpr int eitherHeader = 32 + MAX_WBITS;
    z_stream stream{};
    if (inflateInit2(&stream, eitherHeader) != Z_OK) return std::nullopt;
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> ending(&stream, inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());

    std::string whole;
    char piece[16384];
    for (int outcome = Z_OK; outcome != Z_STREAM_END;) {
        stream.next_out = reinterpret_cast<Bytef*>(piece);
        stream.avail_out = sizeof piece;
        outcome = inflate(&stream, Z_NO_FLUSH);
        // Truncated data ends here too: once inflate can't make progress, it returns Z_BUF_ERROR.
        if (outcome != Z_OK && outcome != Z_STREAM_END) return std::nullopt;
        whole.append(piece, sizeof piece - stream.avail_out);
        // Checked after each piece, so `whole` exceeds the limit by at most one piece.
        if (whole.size() > most) return std::nullopt;
    }
    return whole;
}

}  // namespace server
