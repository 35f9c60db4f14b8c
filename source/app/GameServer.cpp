/*
 * Runs a standalone game server, sends commands to a running one, and publishes or withdraws its
 * game data. The three entry points get their folder from `Folder`, which also selects the data
 * root, so it comes before whatever reads from that root. `Publish` holds a lock while
 * `ValidateChange` tries the documents as they would be after the change and `ChangeGameData` then
 * applies it. Errors end this with an exception before anything is changed, while remarks are just
 * printed afterwards.
 */
#include "app/GameServer.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <iterator>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

#include "app/EngineerTools.h"
#include "app/LogFile.h"
#include "engine/core/DateTime.h"
#include "engine/core/Exception.h"
#include "engine/core/Finally.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/ReadText.h"
#include "foundation/Settings.h"
#include "game/config/DocumentErrors.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AppNoticeData.h"
#include "game/rewards/GrantReward.h"
#include "game/utilities/Utility.h"
#include "game_data/DefaultPylonSettings.h"
#include "playtest/LevelCheck.h"
#include "playtest/Sandbox.h"
#include "progression/season_pass/SeasonPassCheck.h"
#include "server/Services.h"
#include "server/framework/Router.h"
#include "store/offers/OfferRules.h"

namespace brisklane {

namespace {

// Also sets the data root of the process if there is a --data option: with `--data /srv/game` the
// result is /srv/game/services.
std::filesystem::path Folder(const Options& options) {
    if (options.data) DataFolder::SetRoot(*options.data);
    return DataFolder::Root() / "services";
}

std::string AbsolutePath(const std::filesystem::path& folder) {
    return std::filesystem::absolute(folder).lexically_normal();
}

// Raises the limit of open files, because each connected game needs one.
void RaiseOpenFileLimit() {
    constexpr rlim_t enough = 16384;
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // Raises only the soft limit, and not above the hard one, which `setrlimit` would refuse. Soft
    // 1024 with hard 4096 becomes 4096, soft 1024 with hard 1048576 becomes 16384, and soft 20000
    // stays.
    files.rlim_cur = std::max(files.rlim_cur, std::min(files.rlim_max, enough));
    setrlimit(RLIMIT_NOFILE, &files);
}

}  // namespace

void RunGameServer(const Options& options) {
    // The last colon separates the port, so a host that has colons itself stays whole. A colon at
    // the start would mean an empty host.
    const std::size_t colon = options.services.rfind(':');
    if (colon == 0 || colon == std::string::npos)
        throw FormatException("--services expects HOST:PORT, such as 127.0.0.1:8480");
    constexpr int lastPort = 65535;
    const int port = static_cast<int>(ReadWholeNumber(options.services.substr(colon + 1), 0, lastPort));
    if (options.now) Clock::MoveWallClock(*options.now - Clock::UtcNow());

    sigset_t ends;  // block them first: the server's threads inherit that
    sigemptyset(&ends);
    for (const int kind : {SIGHUP, SIGINT, SIGTERM}) sigaddset(&ends, kind);
    struct sigaction hangUp {};
    // Without a new action, this call just reads how the process handles SIGHUP now.
    sigaction(SIGHUP, nullptr, &hangUp);
    if (hangUp.sa_handler == SIG_IGN) sigdelset(&ends, SIGHUP);  // `nohup` keeps the server running
    // A blocked signal stays pending until `sigwait` takes it at the end. Otherwise its default
    // action would end the process at once, without the destructors of the services and the log.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    RaiseOpenFileLimit();
    const std::filesystem::path folder = Folder(options);
    std::vector<LogLine> warnings;  // of the start, before there is a log file
    // This is optional so that `reset` can remove the sink once the services have started. If
    // their constructor throws, the sink is removed before `warnings`, which it refers to.
    std::optional<Finally> start(AddDiagnosticSink([&warnings](const LogLine& line) {
        if (line.severity != Severity::Info) warnings.push_back(line);
    }));
    server::Services services(folder, options.services.substr(0, colon), port, true);
    start.reset();
    const LogFile log(folder);  // after the start, which fails if another server uses this folder and its log
    LogInfo("{} started at {} with {}", Options::Version(), FormatUtcTime(Clock::UtcNow()), options.given);
    if (options.tell)
        services.SetListener(
            [](const server::Exchange& exchange) { std::puts(exchange.Summary().c_str()), std::fflush(stdout); });
    const std::string place =
        fmt::format("The game server runs at {}, with the data in {}", services.Address(), AbsolutePath(folder));
    const std::string issuer = services.SignInIssuer();
    const std::string signIn = "Players sign in with " + (issuer.empty() ? "any name" : issuer);
    for (const std::string& line : {place, signIn}) {
        // The line is an argument and not the format, because a folder's name may contain braces.
        LogInfo("{}", line);
        std::puts(line.c_str());
    }
    // Only now, because operators look for the three lines above at the top of the log.
    for (const LogLine& line : warnings) WriteLog(line.severity, line.text);
    // Standard error leads to the log file by now, so this repeats warnings and errors in the
    // terminal. Keep it declared after `log`, so that the sink is gone before the log is
    // destroyed.
    const Finally stop{AddDiagnosticSink([&log](const LogLine& line) {
        if (line.severity != Severity::Info) log.ShowInTerminal(line.text);
    })};
    if (issuer.empty())
        std::puts("Only let in people who trust each other: anybody who types a name gets the account of that name");
    std::printf("Games need its certificate to trust it: %s\n", (folder / "services.pem").c_str());
    // Flush before the wait, or the lines could stay in the buffer until the server ends if the
    // output is a pipe or a file.
    std::fflush(stdout);
    int signal = 0;
    // Sleeps until one of the blocked signals arrives. Then the locals are destroyed in reverse
    // order: the terminal sink, the log, and the services last.
    sigwait(&ends, &signal);
}

void ControlGameServer(const Options& options) {
    const std::string result = server::SendCommand(options.control, Folder(options));
    std::puts(result.empty() ? "ok" : result.c_str());
}

namespace {

// Returns what the publisher should check, although it may be meant.
std::vector<std::string> FindRemarks(const std::filesystem::path& folder) {
    std::vector<std::string> remarks = FindUnreachableFeatures(folder);
    const AppAnnouncementData& message = *LoadedGameConfigurations::Instance().appAnnouncementData;
    if (exists(folder / "APP_ANNOUNCEMENT_DATA.json") && !message.ShowPopup && !RewardItems(message.Rewards).empty())
        remarks.emplace_back("APP_ANNOUNCEMENT_DATA.json: players don't get the gift, because ShowPopup is false");
    // Without this file in the folder, the loaded offers aren't part of the change and need no
    // remarks.
    if (!std::filesystem::exists(folder / "OFFERS_CONFIG.json")) return remarks;
    for (const OfferConfigData& offer : offersConfig->OffersList) {
        if (TypeOf(offer) != eOfferType::UNIVERSAL) continue;
        // This needs a start time that can be read. `ValidateChange` gets here only if it has
        // found no faults.
        const LocalTime start = *ReadOfferTime(offer.StartTime), end = OfferEndTime(offer);
        std::string& remark = remarks.emplace_back(fmt::format("OFFERS_CONFIG.json: {} runs from {} to {} in UTC−8",
                                                               offer.Id, ToPlainText(start), ToPlainText(end)));
        if (end < Utility::PstNow()) remark += ". It is over";
        // Two offers overlap if each starts before the other ends: 1 to 5 March and 4 to 9 March
        // do, but 1 to 5 and 5 to 9 don't. Both offers of such a pair get a remark that names the
        // other.
        for (const OfferConfigData& other : offersConfig->OffersList)
            if (&other != &offer && TypeOf(other) == eOfferType::UNIVERSAL && ReadOfferTime(other.StartTime) < end &&
                start < OfferEndTime(other))
                remark += fmt::format(". Players who have {} don't see it", other.Id);
    }
    return remarks;
}

using PublishedFiles = std::map<std::string, std::string>;  // texts by path

// Like `FindDocumentErrors`, but leaves out errors that players already have in other files. An older release may have
// published them, because it checked less. They must not stop a change.
std::vector<std::string> FindNewErrors(const std::filesystem::path& folder, const PublishedFiles& before,
                                       const PublishedFiles& after) {
    // Do this first, because `FindRemarks` reads the documents that were loaded last.
    const std::vector<std::string> known = FindDocumentErrors("", before);
    std::vector<std::string> errors = FindDocumentErrors(folder, after);
    // The text before an error's first colon is taken as the path of its file. If the publisher's
    // folder has that file, the error stays even if it is known, because the publisher can correct
    // it there. If the folder is empty, as when files are only withdrawn, known errors are dropped
    // wherever they are.
    std::erase_if(errors, [&](const std::string& error) {
        const bool isInFolder = !folder.empty() && exists(folder / error.substr(0, error.find(':')));
        return !isInFolder && std::ranges::count(known, error) > 0;
    });
    return errors;
}

// Throws an exception if the change has errors. Otherwise returns remarks.
std::vector<std::string> ValidateChange(const server::GameDataChange& change,
                                        const std::filesystem::path& servicesFolder) {
    const std::filesystem::path& folder = change.publish;
    if (!folder.empty() && !std::filesystem::is_directory(folder))
        throw Exception("Can't publish: there is no folder " + folder.string());
    if (!folder.empty() && std::filesystem::is_empty(folder))
        throw Exception("Can't publish: there are no files in " + folder.string());
    const auto refuse = [&folder](const std::vector<std::string>& faults) {
        if (!faults.empty())
            throw Exception(fmt::format("Nothing was {}, because of these errors:\n{}",
                                        folder.empty() ? "taken back" : "published", fmt::join(faults, "\n")));
    };
    const Sandbox sandbox;
    std::map<std::string, PublishedFiles> after;
    try {
        after = server::PreviewGameData(change, servicesFolder);
    } catch (const JsonError&) {
        refuse(FindDocumentErrors(folder, {}));  // these messages also name the line and a remedy
        // Reached if the folder's own documents have no errors to list. Then the caller gets the
        // original exception.
        throw;
    }
    // A change that neither publishes nor withdraws anything previews what players have now.
    auto before = server::PreviewGameData({.variant = change.variant}, servicesFolder);
    std::vector<std::string> faults = FindNewErrors(folder, before[change.variant], after[change.variant]);
    if (!folder.empty()) {
        std::ranges::move(CheckLevelFolders(folder), std::back_inserter(faults));
        std::ranges::move(CheckSeasonPass(folder), std::back_inserter(faults));
    }
    std::vector<std::string> remarks;
    // Keep this before the loop below, which loads the documents of other variants: `FindRemarks`
    // would then read those instead of the published ones.
    if (faults.empty() && !folder.empty()) remarks = FindRemarks(folder);
    after.erase(change.variant);
    for (const auto& [variant, files] : after) {
        // This also ends the loop after the first other variant with faults, so the message names
        // just one of them.
        if (!faults.empty()) break;  // other variants would have the same errors
        for (const std::string& fault : FindNewErrors("", before[variant], files))
            faults.push_back(fmt::format("For players of {}: {}", variant, fault));
    }
    refuse(faults);
    return remarks;
}

}  // namespace

void Publish(const Options& options) {
    const std::filesystem::path folder = Folder(options);  // first, because it also selects the settings
    WarnAboutUnknownSettingsFiles();
    const std::string host = Settings::Fetch<DefaultPylonSettings>()->HostnameGamedata;
    server::GameDataChange change{options.publish, options.takeBack, options.variant};
    std::optional<TemporaryFolder> folderOfDocument;
    // A single document is copied under its own name to a temporary folder, so that the steps
    // below only have to handle folders. That folder must exist until the change is done, so it is
    // declared outside this block.
    if (std::filesystem::is_regular_file(change.publish)) {
        std::filesystem::copy(change.publish, folderOfDocument.emplace().path);
        change.publish = folderOfDocument->path;
    }
    // Wait until nobody else is publishing, because the later change would undo the earlier one.
    const std::filesystem::path gamedata = folder / "gamedata";
    std::filesystem::create_directories(gamedata);
    const int lock = open(gamedata.c_str(), O_RDONLY | O_CLOEXEC);
    const Finally unlock([lock] { close(lock); });
    // The lock belongs to the open folder and ends when `unlock` closes it, or when the process
    // dies. It covers both the check and the change, so the data that was checked is the data that
    // gets changed.
    flock(lock, LOCK_EX);
    const std::vector<std::string> remarks = ValidateChange(change, folder);
    std::vector<std::string> changes = server::ChangeGameData(change, folder, host);
    // Ask this before the remarks are added, because they would make the list look like changes.
    if (changes.empty()) std::puts("Nothing has changed: players already have this data");
    std::ranges::copy(remarks, std::back_inserter(changes));
    for (const std::string& line : changes) std::puts(line.c_str());
    std::printf("Players load this from https://%s, which must be the game server with the data in %s\n", host.c_str(),
                AbsolutePath(folder).c_str());
}

}  // namespace brisklane
