#include "services/Reports.h"

#include <fstream>
#include <mutex>
#include <openssl/evp.h>

#include "engine/core/Json.h"
#include "services/frame/Time.h"

namespace services {
namespace {

constexpr std::size_t largestChunk = 8 << 20;

std::string Md5(const std::string& bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE], text[2 * EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr);
    const int length = EVP_EncodeBlock(text, digest, static_cast<int>(size));
    return std::string(reinterpret_cast<const char*>(text), static_cast<std::size_t>(length));
}

}  // namespace

Reports::Reports(const std::filesystem::path& folder, Router& router) {
    const auto oneWriter = std::make_shared<std::mutex>();
    const auto keep = [folder, oneWriter](const Request& request) -> Answer {
        const auto digest = request.headers.find("content-md5");
        if (digest != request.headers.end() && digest->second != Md5(request.body))
            throw Refusal(400, "the chunk was damaged on its way");
        const std::string line = WriteJson(ParseJson(request.body)) + "\n";
        const std::lock_guard alone(*oneWriter);
        std::filesystem::create_directories(folder);
        std::ofstream file(folder / (ToIso(Now()).substr(0, 10) + ".jsonl"), std::ios::app);
        file << line << std::flush;
        if (!file) throw Exception("The report can't be written");
        return {};
    };
    router.AddAside("POST /v1.0/analytics/send", keep, largestChunk);
    router.AddAside("POST /v1.0/analytics/blob", keep, largestChunk);
}

}  // namespace services
