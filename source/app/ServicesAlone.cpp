/*
 * Runs the services as a process of their own, and changes the game data that they hand out. Both
 * entry points first settle the data folder, since everything else is read from or written to its
 * "services" folder. Publishing checks the result of a change before it makes it, so a change with
 * faults leaves the data as it was.
 */
#include "app/ServicesAlone.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <fmt/format.h>
#include <iterator>
#include <sys/resource.h>

#include "engine/core/Exception.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/scene/ReadText.h"
#include "foundation/Settings.h"
#include "game/config/DocumentFaults.h"
#include "game_data/DefaultPylonSettings.h"
#include "playtest/LevelFaults.h"
#include "playtest/Sandbox.h"
#include "progression/season_pass/PassFaults.h"
#include "server/Services.h"
#include "server/framework/Router.h"

namespace brisklane {

namespace {

// Also moves the root for the whole process, so call this before anything reads from the data
// folder.
std::filesystem::path Folder(const Options& options) {
    if (options.data) DataFolder::SetRoot(*options.data);
    return DataFolder::Root() / "services";
}

// Each game holds a line, and each line is an open file.
void AllowManyLines() {
    constexpr rlim_t enough = 16384;
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // Raises the soft limit up to the hard one and never lowers it: with 1024 and a hard limit of
    // 4096 it becomes 4096, while 20000 stays.
    files.rlim_cur = std::max(files.rlim_cur, std::min(files.rlim_max, enough));
    setrlimit(RLIMIT_NOFILE, &files);
}

}  // namespace

void RunServicesAlone(const Options& options) {
    // Splits at the last colon: "localhost:8080" gives the host "localhost" and the port 8080.
    // Text without a colon or without a host is refused.
    const std::size_t colon = options.services.rfind(':');
    if (colon == 0 || colon == std::string::npos) throw FormatException("--services wants HOST:PORT");
    if (options.now) Clock::MoveWallClock(*options.now - Clock::UtcNow());

    sigset_t ends;  // the threads of the services inherit that they don't take them
    sigemptyset(&ends);
    // Must happen before the services start their threads. It also keeps these signals from ending
    // the process at once, so that sigwait below can receive them.
    for (const int kind : {SIGHUP, SIGINT, SIGTERM}) sigaddset(&ends, kind);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    AllowManyLines();
    const std::filesystem::path folder = Folder(options);
    server::Services services(folder, options.services.substr(0, colon),
                              static_cast<int>(ReadNumber(options.services.substr(colon + 1))), true);
    if (options.tell)
        services.Tell(
            [](const server::Exchange& exchange) { std::puts(exchange.Line().c_str()), std::fflush(stdout); });
    std::printf("The services answer at %s; games trust them by %s\n", services.Address().c_str(),
                (folder / "services.pem").c_str());
    // Without this, a program that reads the output through a pipe could wait for the address in
    // vain.
    std::fflush(stdout);
    int signal = 0;
    // Sleeps until one of the signals arrives. Returning then destroys the services in the normal
    // way.
    sigwait(&ends, &signal);
}

namespace {

void RefuseFaults(const server::GameDataChange& change, const std::filesystem::path& servicesFolder) {
    const std::filesystem::path& folder = change.publish;
    if (!folder.empty() && !std::filesystem::is_directory(folder))
        throw Exception("There is no folder " + folder.string());
    if (!folder.empty() && std::filesystem::is_empty(folder))
        throw Exception("There is nothing in the folder " + folder.string());
    // Maps each variant to the files that its players would have after the change.
    auto after = server::PreviewGameData(change, servicesFolder);
    const Sandbox ground;
    std::vector<std::string> faults = FindFaultyDocuments(folder, after[change.variant]);
    if (!folder.empty()) {
        std::ranges::move(FindFaultyLevels(folder), std::back_inserter(faults));
        std::ranges::move(FindPassFaults(folder), std::back_inserter(faults));
    }
    // Already checked above, together with the folder itself.
    after.erase(change.variant);
    for (const auto& [variant, files] : after) {
        // Stops before the next variant, so the faults of one variant are still listed completely.
        if (!faults.empty()) break;  // others would have the same ones
        for (const std::string& fault : FindFaultyDocuments("", files))
            faults.push_back(fmt::format("For players of {}: {}", variant, fault));
    }
    if (!faults.empty())  // all players would get them
        throw Exception(
            fmt::format("Nothing is {}:\n{}", folder.empty() ? "taken back" : "published", fmt::join(faults, "\n")));
}

}  // namespace

void Publish(const Options& options) {
    const std::filesystem::path folder = Folder(options);  // whose settings count
    const std::string host = Settings::Fetch<DefaultPylonSettings>()->HostnameGamedata;
    const server::GameDataChange change{options.publish, options.takeBack, options.variant};
    // Keep this before ChangeGameData: it throws if there are faults, and then nothing is changed.
    RefuseFaults(change, folder);
    const std::vector<std::string> changes = server::ChangeGameData(change, folder, host);
    if (changes.empty()) std::puts("Players have all of this already");
    for (const std::string& line : changes) std::puts(line.c_str());
}

}  // namespace brisklane
