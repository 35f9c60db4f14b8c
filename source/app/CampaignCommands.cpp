/*
 * Lets someone feed promotional campaigns, images and videos to the running game by hand. Each
 * handler receives the rest of the typed line, turns it into media or campaign data, and passes
 * that to the one CrossPromoManager, which Manager() hands out once the game has created it. The
 * download command asks this same manager for a campaign, so its outcome depends on what was
 * loaded or fetched before. Problems are reported by throwing, and CommandConsole::Run prints the
 * message.
 */
#include <cstdio>
#include <sstream>

#include "app/CommandConsole.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "engine/scene/ReadText.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/storage/Paths.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"

namespace brisklane {

namespace {

// Checks Exists() before Instance(), so that a command that comes too early fails with a readable
// message.
CrossPromoManager& Manager() {
    if (!Campaigns::Exists()) throw Exception("the game has not loaded the campaigns yet");
    return CrossPromoManager::Instance();
}

// Accepts a file, an address, or a key of the remote content, with the extension only if it is a video.
Media FindMedia(const std::string& source) {
    const bool isVideo = source.ends_with(".ogv");
    // The order decides: a readable file wins, then anything with a scheme counts as an address,
    // and a slash in what remains is taken as a path that could not be read.
    if (auto bytes = ReadFile(source)) return {isVideo, Media::Place::Memory, std::move(*bytes)};
    if (source.find("://") != source.npos) return {isVideo, Media::Place::Address, source};
    if (source.find('/') != source.npos) throw Exception("can't read " + source);
    // If there is no such file, cat.ogv becomes a video with the key cat (7 - 4 = 3 characters),
    // while cat.png stays whole.
    return {isVideo, Media::Place::Content, isVideo ? source.substr(0, source.size() - 4) : source};
}

// Reports views only if the command contains an address for them.
void ShowCreative(const std::string& rest) {
    std::istringstream words(rest);
    std::string source;
    words >> source;
    if (source.empty()) throw FormatException("expected an image or video");
    CrossPromoData data;
    data.Texts.TitleText = std::filesystem::path(source).stem();
    // After the source, the words "coins=5 lives" give the rewards coins with count 5 and lives
    // with count 1. The test for an address comes first, because an address may contain an equals
    // sign too; of several addresses, the last one counts.
    for (std::string word; words >> word;) {
        const auto sign = word.find('=');
        if (word.find("://") != word.npos)
            data.ViewAttributionURL = word;
        else
            data.Rewards.push_back(
                {word.substr(0, sign), sign == word.npos ? 1 : static_cast<int>(ReadNumber(word.substr(sign + 1)))});
    }
    CrossPromoManager& manager = Manager();
    if (!data.ViewAttributionURL.empty()) return manager.OpenPopup(FindMedia(source), data);
    // Without an address for views, the popup is presented directly instead of through OpenPopup.
    CrossPromoPresenter& popup = manager.GetPopupInstance();
    popup.Object().SetActive(true);
    popup.Present(FindMedia(source), data, nullptr, PresentationType::CrossPromo);
}

void FetchCampaigns() {
    // Passes only a logger, whereas UseCampaigns also passes a requester and a service that holds
    // the campaigns of its file.
    Manager().Init(Log(LogChannels::Console("cross_promo", LogLevel::All)));
    Manager().FetchCampaigns();
}

// Uses the campaigns in a file instead of the game server's until the game restarts. To avoid downloading an image or
// video, put it next to the file, under the file name in its address.
void UseCampaigns(const std::string& file) {
    if (file.empty()) return FetchCampaigns();
    // Reading comes before Init, so a file that can't be read leaves the manager as it was.
    const auto text = ReadFile(file);
    if (!text) throw Exception("can't read " + file);
    const auto given = FromJson<GetCampaignsResponse>(*text);
    const Log logger(LogChannels::Console("cross_promo", LogLevel::All));
    const auto requester = std::make_shared<HttpRequester>(logger);
    CrossPromoManager& manager = Manager();
    manager.Init(logger, requester,
                 DefaultCampaignService::WithCampaigns(logger, requester, MediaCachingPolicy::Automatic, given));
    // For the file promo/list.json and a source that ends in /cat.png, this reads promo/cat.png
    // and caches it under the name that Paths::Filename derives from the source. Campaigns without
    // a creative or a file name are skipped, as are those whose file is not there.
    for (const Campaign& campaign : given.Campaigns.value_or(std::vector<Campaign>())) {
        const std::string source = campaign.Creative ? campaign.Creative->Source : "";
        const std::filesystem::path name = std::filesystem::path(source).filename();
        if (name.empty()) continue;
        if (auto bytes = ReadFile(std::filesystem::path(file).replace_filename(name)))
            manager.CacheContent(Paths::Filename(source), std::move(*bytes));
    }
    manager.Find("HomeIcon");  // updates the icon on the home screen
}

}  // namespace

void CommandConsole::AddCampaignCommands() {
    // The brackets in the usage make Execute accept the command without a file; UseCampaigns then
    // turns to the game server.
    commands["campaigns"] = {"[FILE.json]", "uses the campaigns in a file, or those of the game server again",
                             UseCampaigns};
    commands["creative"] = {"FILE|ADDRESS|KEY [REWARD=COUNT ...] [VIEW_ADDRESS]",
                            "shows an image or video as a campaign would", ShowCreative};
    commands["download-campaign"] = {
        "PLACEMENT [SECONDS]", "downloads the image or video of the next campaign for a placement; fails after SECONDS",
        [this](const std::string& rest) { DownloadCampaign(rest); }};
}

void CommandConsole::DownloadCampaign(const std::string& rest) {
    std::istringstream words(rest);
    std::string placement;
    int seconds = 0;
    words >> placement >> seconds;
    CrossPromoManager& manager = Manager();
    const auto campaign = manager.GetActiveCampaign(placement);
    if (!campaign) throw Exception("no campaign is active for this placement");
    // Receives both events and keeps the last error. The initial text remains for a task that ends
    // with false without a failure event.
    struct : WeakRefTarget {
        std::string failure = "there is nothing to download, or the download is already running";
    } listener;
    manager.CreativeCached.Add(
        &listener, [](const std::string& name, std::int64_t bytes, std::chrono::milliseconds took) {
            std::printf("%s: %lld bytes in %lld ms\n", name.c_str(), (long long)bytes, (long long)took.count());
        });
    manager.CreativeCacheFailed.Add(
        &listener, [&listener](const std::string&, const std::string& address, const std::string& error) {
            listener.failure = address + ": " + error;
        });
    // A missing number leaves seconds at 0, which keeps the manager's current limit. A new limit
    // is not reset at the end of this command.
    if (seconds > 0) manager.SetCreativeContentCacheRequestTimeoutSeconds(seconds);
    // The handlers are added before this call, so that they also hear events raised while the
    // download starts.
    const Task<bool> caching = manager.CacheCreativeContent(*campaign);
    try {
        // Runs frames until the task is done. If the game ends or time runs out, StepUntil throws;
        // the download is then cancelled and the same exception goes on to the console.
        StepUntil([&caching] { return caching.IsDone(); }, manager.CreativeContentCacheRequestTimeoutSeconds(),
                  placement);
    } catch (const Exception&) {
        manager.CancelActiveCacheDownloads();
        throw;
    }
    if (!caching.Result()) throw Exception(listener.failure);
}

}  // namespace brisklane
