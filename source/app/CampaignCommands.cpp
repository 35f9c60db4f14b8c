#include <cstdio>
#include <sstream>

#include "app/RemoteHand.h"
#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "engine/scene/ReadText.h"
#include "foundation/logging/LogChannels.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"

namespace brisklane {

namespace {

constexpr double longestDownload = 60;

Log CampaignLog() { return Log(LogChannels::Console("cross_promo", LogLevel::All)); }

// A file, an address, or a key of the content: "league_poster", "kites.ogv".
Media FindMedia(const std::string& source) {
    const bool isFilm = source.ends_with(".ogv");
    if (auto bytes = ReadFile(source)) return {isFilm, Media::Place::Memory, std::move(*bytes)};
    if (source.find("://") != source.npos) return {isFilm, Media::Place::Address, source};
    return {isFilm, Media::Place::Content, isFilm ? source.substr(0, source.size() - 4) : source};
}

// As a campaign would; it is reported only where somebody counts its views.
void ShowCreative(const std::string& rest) {
    std::istringstream words(rest);
    std::string source;
    words >> source;
    if (source.empty()) throw FormatException("a picture or film is wanted");
    CrossPromoData data;
    data.Texts.TitleText = std::filesystem::path(source).stem();
    for (std::string word; words >> word;) {
        const auto sign = word.find('=');
        if (word.find("://") != word.npos)
            data.ViewAttributionURL = word;
        else
            data.Rewards.push_back(
                {word.substr(0, sign), sign == word.npos ? 1 : int(ReadNumber(word.substr(sign + 1)))});
    }
    CrossPromoManager& manager = CrossPromoManager::Instance();
    if (!data.ViewAttributionURL.empty()) return manager.OpenPopup(FindMedia(source), data);
    CrossPromoPresenter& popup = manager.GetPopupInstance();
    popup.Object().SetActive(true);
    popup.Present(FindMedia(source), data, nullptr, PresentationType::CrossPromo);
}

// Instead of those of the services, until the game starts anew.
void UseCampaigns(const std::string& file) {
    const auto text = ReadFile(file);
    if (!text) throw Exception("can't read " + file);
    const Log logger = CampaignLog();
    const auto requester = std::make_shared<HttpRequester>(logger);
    CrossPromoManager::Instance().Init(
        logger, requester,
        DefaultCampaignService::WithCampaigns(logger, requester, MediaCachingPolicy::Automatic,
                                              FromJson<GetCampaignsResponse>(*text)));
}

}  // namespace

void RemoteHand::AddCampaigns() {
    commands["campaigns"] = {"FILE.json", UseCampaigns};
    commands["creative"] = {"FILE|ADDRESS|KEY [REWARD=COUNT ...] [VIEW_ADDRESS]", ShowCreative};
    commands["download-campaign"] = {"PLACEMENT",
                                     [this](const std::string& placement) { DownloadCampaign(placement); }};
}

// Makes the picture or film of the campaign that comes next there ready to be shown.
void RemoteHand::DownloadCampaign(const std::string& placement) {
    CrossPromoManager& manager = CrossPromoManager::Instance();
    const auto campaign = manager.GetActiveCampaign(placement);
    if (!campaign) throw Exception("no campaign runs there");
    struct : Referable {
        std::string failure = "it is no download, or on its way already";
    } listener;
    manager.CreativeCached.Add(
        &listener, [](const std::string& name, std::int64_t bytes, std::chrono::milliseconds took) {
            std::printf("%s: %lld bytes in %lld ms\n", name.c_str(), (long long)bytes, (long long)took.count());
        });
    manager.CreativeCacheFailed.Add(
        &listener, [&listener](const std::string&, const std::string& address, const std::string& error) {
            listener.failure = address + ": " + error;
        });
    manager.SetCreativeContentCacheRequestTimeoutSeconds(int(longestDownload));
    const Task<bool> caching = manager.CacheCreativeContent(*campaign);
    StepUntil([&caching] { return caching.IsDone(); }, longestDownload, placement);
    if (!caching.Result()) throw Exception(listener.failure);
}

}  // namespace brisklane
