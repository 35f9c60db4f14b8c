#pragma once

#include <cstdint>
#include <iosfwd>
#include <memory>
#include <string_view>

struct evp_cipher_ctx_st;

namespace brisklane {

// AES-128 in counter mode, the whole 16-byte block being the counter. Encrypts and decrypts, in pieces of any size.
class CounterModeCryptoTransform {
public:
    CounterModeCryptoTransform(std::string_view key, std::string_view counter);
    void Transform(char* bytes, std::size_t count);
    // Skips that much of the keystream.
    void Seek(std::int64_t distance);

private:
    struct Free {
        void operator()(evp_cipher_ctx_st* cipher) const;
    };
    std::unique_ptr<evp_cipher_ctx_st, Free> cipher;
};

// Files at rest: 16 bytes of counter, 16 bytes of key, then the encrypted data. It hides the data from a glance, not
// from someone who knows the format: no secrets in it. These streams can't be moved to another position.
class EncryptedCTRStream {
public:
    // The result owns the stream under it. A damaged file gives wrong bytes, a short one none.
    static std::unique_ptr<std::istream> ReadStream(std::unique_ptr<std::istream> stream);
    // Writes on at the end of what the stream holds, or begins with a new counter and key. The stream must outlive the
    // result.
    static std::unique_ptr<std::ostream> WriteStream(std::iostream& stream);
};

}  // namespace brisklane
