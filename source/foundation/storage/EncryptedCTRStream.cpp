#include "foundation/storage/EncryptedCTRStream.h"

#include <algorithm>
#include <array>
#include <fmt/core.h>
#include <istream>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <streambuf>

#include "engine/core/Exception.h"

namespace brisklane {

using engine::ArgumentException;
using engine::Exception;

namespace {

constexpr std::size_t blockSize = 16;
constexpr std::size_t pieceSize = 81920;

struct Header {
    std::array<char, 2 * blockSize> bytes = {};
    std::string_view Counter() const { return {bytes.data(), blockSize}; }
    std::string_view Key() const { return {bytes.data() + blockSize, blockSize}; }
    CounterModeCryptoTransform Transform() const { return {Key(), Counter()}; }
};

class ReadingBuffer : public std::streambuf {
public:
    explicit ReadingBuffer(std::unique_ptr<std::istream> from)
        : stream(std::move(from)), transform([this] {
              Header header;
              stream->read(header.bytes.data(), header.bytes.size());
              return header.Transform();
          }()) {}

private:
    int_type underflow() override {
        stream->read(piece.data(), static_cast<std::streamsize>(piece.size()));
        if (stream->bad()) throw Exception("Can't read from a stream.");
        const auto count = stream->gcount();
        transform.Transform(piece.data(), static_cast<std::size_t>(count));
        setg(piece.data(), piece.data(), piece.data() + count);
        return count == 0 ? traits_type::eof() : traits_type::to_int_type(piece[0]);
    }
    std::unique_ptr<std::istream> stream;
    CounterModeCryptoTransform transform;
    std::string piece = std::string(pieceSize, '\0');
};

class WritingBuffer : public std::streambuf {
public:
    WritingBuffer(std::iostream& stream, CounterModeCryptoTransform transform)
        : stream(stream), transform(std::move(transform)) {}

private:
    std::streamsize xsputn(const char* bytes, std::streamsize count) override {
        std::string piece(bytes, static_cast<std::size_t>(count));
        transform.Transform(piece.data(), piece.size());
        return stream.write(piece.data(), count) ? count : 0;
    }
    int_type overflow(int_type character) override {
        const char byte = traits_type::to_char_type(character);
        return xsputn(&byte, 1) == 1 ? character : traits_type::eof();
    }
    int sync() override { return stream.flush() ? 0 : -1; }
    std::iostream& stream;
    CounterModeCryptoTransform transform;
};

// A stream that owns its buffer.
template <class Stream, class Buffer>
struct StreamWithBuffer : private Buffer, public Stream {
    template <class... Args>
    explicit StreamWithBuffer(Args&&... args)
        : Buffer(std::forward<Args>(args)...), Stream(static_cast<Buffer*>(this)) {}
};

}  // namespace

CounterModeCryptoTransform::CounterModeCryptoTransform(std::string_view key, std::string_view counter)
    : cipher(EVP_CIPHER_CTX_new()) {
    if (counter.size() != blockSize)
        throw ArgumentException(fmt::format("Counter size must be same as block size (actual: {}, expected: {})",
                                            counter.size(), blockSize));
    if (key.size() != blockSize) throw ArgumentException("Expected a key of 16 bytes (key)");
    const auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    if (EVP_EncryptInit_ex(cipher.get(), EVP_aes_128_ctr(), nullptr, bytes(key), bytes(counter)) != 1)
        throw Exception("Can't initialise the cipher.");
}

void CounterModeCryptoTransform::Free::operator()(EVP_CIPHER_CTX* cipher) const { EVP_CIPHER_CTX_free(cipher); }

void CounterModeCryptoTransform::Transform(char* bytes, std::size_t count) {
    while (count > 0) {
        const int piece = static_cast<int>(std::min<std::size_t>(count, 1 << 30));
        int done = 0;
        auto* place = reinterpret_cast<unsigned char*>(bytes);
        if (EVP_EncryptUpdate(cipher.get(), place, &done, place, piece) != 1 || done != piece)
            throw Exception("Can't encrypt or decrypt the data.");
        bytes += piece;
        count -= static_cast<std::size_t>(piece);
    }
}

void CounterModeCryptoTransform::Seek(std::int64_t distance) {
    std::array<char, 4096> skipped;
    for (; distance > 0; distance -= static_cast<std::int64_t>(skipped.size()))
        Transform(skipped.data(), std::min(skipped.size(), static_cast<std::size_t>(distance)));
}

std::unique_ptr<std::istream> EncryptedCTRStream::ReadStream(std::unique_ptr<std::istream> stream) {
    return std::make_unique<StreamWithBuffer<std::istream, ReadingBuffer>>(std::move(stream));
}

std::unique_ptr<std::ostream> EncryptedCTRStream::WriteStream(std::iostream& stream) {
    Header header;
    stream.seekg(0, std::ios::end);
    const std::int64_t length = stream.tellg();
    stream.clear();  // seeking fails in an empty memory stream
    const bool appends = length >= static_cast<std::int64_t>(header.bytes.size());
    if (appends) {
        stream.seekg(0);
        stream.read(header.bytes.data(), header.bytes.size());
        stream.seekp(0, std::ios::end);
    } else {
        auto* bytes = reinterpret_cast<unsigned char*>(header.bytes.data());
        if (RAND_bytes(bytes, static_cast<int>(header.bytes.size())) != 1)
            throw Exception("Can't create random bytes.");
        stream.seekp(0);
        stream.clear();
        stream.write(header.bytes.data(), header.bytes.size());
    }
    CounterModeCryptoTransform transform = header.Transform();
    if (appends) transform.Seek(length - static_cast<std::int64_t>(header.bytes.size()));
    return std::make_unique<StreamWithBuffer<std::ostream, WritingBuffer>>(stream, std::move(transform));
}

}  // namespace brisklane
