#include "game_data/GamedataTools.h"

#include <boost/describe/enum_to_string.hpp>
#include <filesystem>
#include <fmt/core.h>

#include "engine/core/Guid.h"
#include "foundation/Settings.h"
#include "foundation/logging/LogChannels.h"
#include "game_data/DefaultPylonBuilder.h"
#include "game_data/PylonConfigDataManager.h"

namespace brisklane::GamedataTools {
namespace {

using Service = std::shared_ptr<DefaultPylonService>;

std::string DescribeOrigin(const DefaultPylonService::Loaded& loaded) {
    return fmt::format("{} {} {}/{}\n", boost::describe::enum_to_string(loaded.origin, ""), loaded.set.Identifier.Key,
                       loaded.experiment.experiment, loaded.experiment.variant);
}

Service RunningService() {
    const Service& service = PylonConfigDataManager::Instance().pylonService;
    if (!service) throw InvalidOperationException("the game data is not loaded yet");
    return service;
}

Service BuildService(const std::string& folder, GamedataSources sources, GamedataStorage storage) {
    const Log log(LogChannels::Console("pylon", LogLevel::All));
    return DefaultPylonBuilder::FromSettings(
        Settings::Fetch<DefaultPylonSettings>().get(), log,
        std::make_shared<HttpRequester>(log, HttpRequester::Configuration{.Timeout = 10, .Concurrency = 2}), folder,
        sources, storage);
}

// Downloads the game data for this player's experiment.
Task<> DownloadLatest(Service service) {
    AWAIT(service->SetExperiment(RunningService()->ExperimentTarget(), {}));
    if (!AWAIT(service->UpdateManifest({}))) co_return;
    AWAIT(service->StageGamedataUpdate({}));
    AWAIT(service->ApplyGamedataUpdate({}));
}

Service PackagedService() { return BuildService({}, GamedataSources::StreamingAssets, GamedataStorage::None); }

// Returns the built-in document if the set doesn't contain it, or if this build has a newer version.
Task<std::string> DescribeFrom(Service service, std::string name) {
    if (!AWAIT(service->LoadGamedataWithMetaInformation(std::vector<std::string>(), {}))
             .set.Manifest.ReplacesBuiltIn(name))
        service = PackagedService();
    const DefaultPylonService::Loaded loaded =
        AWAIT(service->LoadGamedataWithMetaInformation(std::vector<std::string>{std::move(name)}, {}));
    co_return DescribeOrigin(loaded) + loaded.objects[0].Content;
}

Task<std::string> DescribePublished(std::string name) {
    struct Folder {
        const std::filesystem::path path = std::filesystem::temp_directory_path() / NewGuid();
        ~Folder() {
            std::error_code ignored;
            std::filesystem::remove_all(path, ignored);
        }
    };
    const Folder folder;
    const Service service = BuildService(folder.path.string(), GamedataSources::All, GamedataStorage::Ephemeral);
    AWAIT(DownloadLatest(service));
    co_return AWAIT(DescribeFrom(service, std::move(name)));
}

}  // namespace

Task<std::string> DescribeSet() {
    const DefaultPylonService::Loaded loaded =
        AWAIT(RunningService()->LoadGamedataWithMetaInformation(std::vector<std::string>(), {}));
    std::string text = DescribeOrigin(loaded);
    for (const GamedataObjectIdentifier& object : loaded.set.Objects()) text += object.Name + "\n";
    co_return text;
}

Task<std::string> DescribeDocument(std::string wanted) {
    const auto blank = std::min(wanted.find(' '), wanted.size());
    const std::string name = wanted.substr(0, blank), place = wanted.substr(std::min(blank + 1, wanted.size()));
    if (place == "published") return DescribePublished(name);
    if (place == "packaged") return DescribeFrom(PackagedService(), name);
    if (!place.empty()) throw ArgumentException("expected NAME, NAME packaged or NAME published");
    return DescribeFrom(RunningService(), name);
}

}  // namespace brisklane::GamedataTools
