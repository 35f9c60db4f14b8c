#include "app/ServicesAlone.h"

#include <csignal>
#include <cstdio>

#include "board/LevelFaults.h"
#include "board/level_text/LevelConfig.h"
#include "engine/core/Exception.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/scene/ReadText.h"
#include "services/Services.h"

namespace brisklane {

using namespace engine;

namespace {

std::filesystem::path Folder(const Options& options) {
    if (options.data) DataFolder::SetRoot(*options.data);
    return DataFolder::Root() / "services";
}

// All players would get them.
void RefuseFaultyLevels(const std::filesystem::path& gameData) {
    std::string faults;
    for (const char* folder : {"levels", "stages"}) {
        std::error_code none;
        for (const auto& entry : std::filesystem::directory_iterator(gameData / folder, none)) {
            if (entry.path().extension() != ".txt") continue;
            const std::string name = fmt::format("{}/{}", folder, entry.path().filename().string());
            try {
                for (const std::string& fault : FindLevelFaults(ReadFile(entry.path()).value_or("")))
                    faults += fmt::format("\n{}, {}", name, fault);
            } catch (const LevelTextError& error) {
                faults += fmt::format("\n{}, {}", name, error.what());
            }
        }
    }
    if (!faults.empty()) throw Exception("Nothing is published: these levels can't work" + faults);
}

}  // namespace

void RunServicesAlone(const Options& options) {
    const std::size_t colon = options.services.rfind(':');
    if (colon == 0 || colon == std::string::npos) throw FormatException("--services wants HOST:PORT");
    if (options.now) Clock::MoveWallClock(*options.now - Clock::UtcNow());

    sigset_t ends;  // the threads of the services inherit that they don't take them
    sigemptyset(&ends);
    for (const int kind : {SIGHUP, SIGINT, SIGTERM}) sigaddset(&ends, kind);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    const std::filesystem::path folder = Folder(options);
    const services::Services services(folder, options.services.substr(0, colon),
                                      static_cast<int>(ReadNumber(options.services.substr(colon + 1))), true);
    std::printf("The services answer at %s; games trust them by %s\n", services.Address().c_str(),
                (folder / "services.pem").c_str());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
}

void Publish(const Options& options) {
    RefuseFaultyLevels(options.publish);
    const std::string key = services::PublishGameData(options.publish, Folder(options), options.variant);
    std::printf("Published as %s\n", key.c_str());
}

}  // namespace brisklane
