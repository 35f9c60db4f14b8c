/*
 * Keeps sets of game data in memory and serves them in the two steps that the game follows: an
 * entry manifest for a group of players names a key, and the folder of that key holds the set's
 * manifest and documents. The settings file that the constructor writes leads the game to this
 * server. Tests change the maps while the server's threads read them, so both sides take the lock.
 */
#include "tests/kit/GamedataPublisher.h"

#include <fmt/core.h>

#include "engine/core/Digest.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "foundation/Settings.h"

namespace kit {

using namespace engine;

// The server is declared after the maps and the lock, so it starts later and stops earlier than
// they do, and its threads can't meet destroyed members. The settings need its port, so they come
// last.
GamedataPublisher::GamedataPublisher()
    : server([this](const LocalServer::Request& request) { return Serve(request); }, LocalServer::Protocol::Https) {
    WriteSettings();
}

GamedataPublisher::~GamedataPublisher() { brisklane::Settings::Forget(); }

void GamedataPublisher::WriteSettings(const std::string& more) const {
    const std::string host = server.Address().substr(std::string("https://").size());
    // The additional members go right behind the opening brace, so a text that isn't empty must
    // end with a comma.
    ReplaceFile(DataFolder::Root() / "settings/quvo.pylon.default.json",
                fmt::format(R"({{{}"Game":"garden","Secret":"{}","HostnameManifests":"{}","HostnameGamedata":"{}",)"
                            R"("HostnameGamedataReferences":"{}"}})",
                            more, secret, host, host, host));
    brisklane::Settings::Forget();
}

std::string GamedataPublisher::Publish(const Texts& documents, const std::string& variant) {
    std::string objects;
    for (const auto& [name, text] : documents)
        objects += fmt::format(R"({}"{}":{{"filename":"{}.json","key":"{}"}})", objects.empty() ? "" : ",", name, name,
                               Sha1(text));
    const std::string manifest = fmt::format(
        R"({{"game":"garden","spec":"1","version":"7","variant":"{}","objects":{{{}}}}})", variant, objects);
    // The manifest contains the hashes of the documents, so a change to one text changes the key
    // too, and older sets stay available under their own keys.
    const std::string key = Sha1(manifest);
    Put("/v1.0/garden/" + key + "/manifest.json", manifest);
    for (const auto& [name, text] : documents) Put("/v1.0/garden/" + key + "/" + name + ".json", text);
    const std::string folder = fmt::format("/v1.0/garden/1.0.0/android/{}/", secret);
    // The entry comes last, so that a game which reads it finds the whole set. The variant "B" is
    // stored as "B/manifest.json" in this folder, the default one as "manifest.json".
    Put(folder + (variant == "default" ? "" : variant + "/") + "manifest.json",
        fmt::format(
            R"({{"game":"garden","secret":"{}","version":"1.0.0","platform":"android","lifecycle":"production",)"
            R"("services":{{"more":["for","others"]}},"gamedata":"{}"}})",
            secret, key));
    return key;
}

void GamedataPublisher::ReplaceReply(const std::string& ending, LocalServer::Response reply) {
    const std::lock_guard guard(lock);
    replacedReplies[ending] = std::move(reply);
}
void GamedataPublisher::RestoreReplies() {
    const std::lock_guard guard(lock);
    replacedReplies.clear();
}
void GamedataPublisher::Put(const std::string& path, const std::string& body) {
    const std::lock_guard guard(lock);
    files[path] = body;
}

int GamedataPublisher::CountRequests() {
    // If the server has had 3 requests at the first call and 5 at the second, the calls return 3
    // and 2.
    const std::size_t before = std::exchange(counted, server.Requests().size());
    return static_cast<int>(counted - before);
}

LocalServer::Response GamedataPublisher::Serve(const LocalServer::Request& request) {
    const std::lock_guard guard(lock);
    // Replaced replies win over files. If several endings match, the first in the map's order
    // counts, not the longest.
    for (const auto& [ending, reply] : replacedReplies)
        if (request.Target.ends_with(ending)) return reply;
    const auto file = files.find(request.Target);
    return file == files.end() ? LocalServer::Response{.Status = 404} : LocalServer::Response{.Body = file->second};
}

}  // namespace kit
