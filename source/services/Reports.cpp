#include "services/Reports.h"

#include <algorithm>
#include <fstream>
#include <openssl/evp.h>
#include <set>

#include "engine/core/Json.h"
#include "engine/data/Files.h"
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

std::string CoreOf(const Value& event, const char* name) {
    const auto* map = event.As<Value::Map>();
    const Value* core = map ? map->Find("core") : nullptr;
    const Value* found = core && core->As<Value::Map>() ? core->As<Value::Map>()->Find(name) : nullptr;
    return found && found->As<std::string>() ? *found->As<std::string>() : "";
}

const Value::List& EventsOf(const Value& chunk) {
    static const Value::List none;
    const auto* map = chunk.As<Value::Map>();
    const Value* events = map ? map->Find("events") : nullptr;
    return events && events->As<Value::List>() ? *events->As<Value::List>() : none;
}

}  // namespace

Reports::Reports(const std::filesystem::path& ownFolder, Router& router) : folder(ownFolder) {
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);  // they tell of people
    const auto keep = [this](const Request& request) -> Answer {
        const auto digest = request.headers.find("content-md5");
        if (digest != request.headers.end() && digest->second != Md5(request.body))
            throw Refusal(400, "the chunk was damaged on its way");
        const std::string line = WriteJson(ParseJson(request.body)) + "\n";
        const std::lock_guard alone(oneWriter);
        std::ofstream file(folder / (ToIso(Now()).substr(0, 10) + ".jsonl"), std::ios::app);
        file << line << std::flush;
        if (!file) throw Exception("The report can't be written");
        return {};
    };
    router.AddAside("POST /v1.0/analytics/send", keep, largestChunk);
    router.AddAside("POST /v1.0/analytics/blob", keep, largestChunk);
}

std::vector<std::filesystem::path> Reports::Files() const {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".jsonl") files.push_back(entry.path());
    return files;
}

void Reports::Forget(const std::string& player) {
    const std::lock_guard alone(oneWriter);
    std::set<std::string> installations;
    const auto eachLine = [](const std::filesystem::path& path, const auto& hear) {
        std::ifstream file(path);
        for (std::string line; std::getline(file, line);) hear(line);
    };
    for (const auto& path : Files())
        eachLine(path, [&](const std::string& line) {
            if (line.find(player) == line.npos) return;
            const Value chunk = ParseJson(line);
            for (const Value& event : EventsOf(chunk))
                if (CoreOf(event, "backend_id") == player) installations.insert(CoreOf(event, "user_id"));
        });
    const auto isTheirs = [&](const Value& event) {
        const std::string account = CoreOf(event, "backend_id");
        return account == player || (account.empty() && installations.contains(CoreOf(event, "user_id")));
    };
    for (const auto& path : Files()) {
        std::string kept;
        eachLine(path, [&](const std::string& line) {
            const auto isIn = [&line](const std::string& id) { return line.find(id) != line.npos; };
            if (!isIn(player) && std::ranges::none_of(installations, isIn)) {
                kept += line + "\n";
                return;
            }
            const Value chunk = ParseJson(line);
            Value::List others;
            for (const Value& event : EventsOf(chunk))
                if (!isTheirs(event)) others.push_back(event);
            if (!others.empty()) kept += WriteJson(Value::Map{{"events", std::move(others)}}) + "\n";
        });
        ReplaceFile(path, kept);
    }
}

}  // namespace services
