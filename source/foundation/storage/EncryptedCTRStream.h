#pragma once

#include <cstdint>
#include <iosfwd>
#include <memory>
#include <string_view>

struct evp_cipher_ctx_st;

namespace brisklane {

// AES-128 in counter mode. The whole 16-byte block is the counter. Encrypts and decrypts data in pieces of any size.
class CounterModeCryptoTransform {
public:
    CounterModeCryptoTransform(std::string_view key, std::string_view counter);
    void Transform(char* bytes, std::size_t count);
    // Skips `distance` bytes of the key stream.
    void Seek(std::int64_t distance);

private:
    struct Free {
        void operator()(evp_cipher_ctx_st* cipher) const;
    };
    std::unique_ptr<evp_cipher_ctx_st, Free> cipher;
};

// The format of encrypted files: 16 bytes for the counter, 16 bytes for the key, then the encrypted data. Never store
// secrets in such a file, because it contains its own key. The streams don't support seeking.
class EncryptedCTRStream {
public:
    // The result owns `stream`. If the file is damaged, the result contains wrong data. If the file is too short, the
    // result is empty.
    static std::unique_ptr<std::istream> ReadStream(std::unique_ptr<std::istream> stream);
    // Appends to the data in `stream`. If it's empty, starts with a new counter and key. `stream` must outlive the
    // result.
    static std::unique_ptr<std::ostream> WriteStream(std::iostream& stream);
};

}  // namespace brisklane
