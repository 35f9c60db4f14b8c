#include "foundation/storage/Convert.h"

#include <sstream>

#include "engine/core/Exception.h"

namespace brisklane {

std::unique_ptr<std::istream> Convert::ToStream(std::string value) {
    return std::make_unique<std::istringstream>(std::move(value));
}

std::string Convert::ToBytes(std::istream& stream) {
    std::string bytes;
    Copy(stream, [&bytes](std::string_view piece) { bytes += piece; });
    return bytes;
}

void Convert::Copy(std::istream& stream, const std::function<void(std::string_view)>& take) {
    std::string piece(81920, '\0');
    while (stream) {
        stream.read(piece.data(), static_cast<std::streamsize>(piece.size()));
        if (stream.bad()) throw engine::Exception("Can't read from a stream.");
        if (stream.gcount() > 0) take(std::string_view(piece).substr(0, static_cast<std::size_t>(stream.gcount())));
    }
}

}  // namespace brisklane
