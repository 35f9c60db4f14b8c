// Checks the files in content/campaigns, from which the game server makes its replies. Their format differs from that
// of the replies: a campaign has no end, and texts for each language.
#include <algorithm>
#include <filesystem>
#include <fmt/core.h>
#include <optional>

#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "game/config/DocumentErrors.h"
#include "game/texts/Languages.h"
#include "privacy_growth/campaigns/CampaignRecords.h"

namespace brisklane {

// Parses a campaign file into structs that mirror its JSON, then logs warnings about values that
// can be read but wouldn't work, such as unknown placements, repeated ids or missing media.
// CheckCampaigns takes the global caps first and then goes through the campaigns, handing down a
// path such as campaigns.0.creative so that a warning names its place. Warnings don't stop the
// check, and the parsed records are returned in any case. Two FileCheck objects at the end tie the
// function to its files.
struct CapSource {
    std::int32_t count = 0;
    std::int64_t interval = 0;
};
BOOST_DESCRIBE_STRUCT(CapSource, (), (count, interval))

struct CapsSource {
    CapSource impressionCap, frequencyCap;
};
BOOST_DESCRIBE_STRUCT(CapsSource, (), (impressionCap, frequencyCap))

struct CreativeSource {
    std::string id, source;
    bool sourceEmbedded = false;
    std::optional<std::string> actionLink;  // by default, a page of the game server
    // The keys are language codes, such as en.
    std::map<std::string, CreativeLocalization> popuploc;
};
BOOST_DESCRIBE_STRUCT(CreativeSource, (), (id, source, sourceEmbedded, actionLink, popuploc))

struct CampaignSource : CapsSource {
    std::string id, placement;
    bool inControlGroup = false;
    std::int32_t priority = 0;
    std::string targetGameId;
    std::vector<std::string> excludedCampaigns;
    CreativeSource creative;
};
BOOST_DESCRIBE_STRUCT(CampaignSource, (CapsSource),
                      (id, placement, inControlGroup, priority, targetGameId, excludedCampaigns, creative))

struct CampaignsSource {
    CapsSource globalConf;
    std::vector<CampaignSource> campaigns;
};
BOOST_DESCRIBE_STRUCT(CampaignsSource, (), (globalConf, campaigns))

namespace {

constexpr std::int64_t minute = 60'000'000'000;  // in nanoseconds

// The home screen shows the first two, the others replace ads.
const std::vector<std::string_view> placements{"HomeIcon", "SessionStart", "backfill_int", "backfill_rv"};

// Only logs a warning, so the check goes on and can find several mistakes in one run.
void CheckName(const std::string& path, const std::string& name, const std::vector<std::string_view>& names) {
    if (std::ranges::count(names, name) == 0)
        LogWarning("{}: \"{}\" doesn't exist; {}", path, name, Suggest(name, names));
}

void CheckCaps(const std::string& path, const CapsSource& caps) {
    // A count of 0 means no limit, so the interval doesn't matter then. An interval of 86,400,000,
    // which is a day in milliseconds, would last only 0.0864 seconds as nanoseconds and gets a
    // warning.
    for (const auto& [name, cap] :
         {std::pair("impressionCap", caps.impressionCap), {"frequencyCap", caps.frequencyCap}})
        if (cap.count > 0 && cap.interval < minute)
            LogWarning("{}.{}.interval: {} is less than a minute; intervals are in nanoseconds", path, name,
                       cap.interval);
}

void CheckCreative(const std::string& path, const CreativeSource& creative) {
    const char* folder = creative.source.ends_with(".ogv") ? "videos" : "media";
    if (creative.source.empty() || !Content::Exists(fmt::format("{}/{}", folder, creative.source)))
        LogWarning("{}.source: there is no {}/{}", path, folder, creative.source);
    // The page's image has the same name as the video: cat.ogv needs cat.png. A source that is
    // already a PNG has been checked above, and a campaign with its own link doesn't need the
    // page.
    const std::string image = std::filesystem::path(creative.source).replace_extension(".png");
    if (!creative.actionLink && creative.source != image && !Content::Exists("media/" + image))
        LogWarning("{}.source: the campaign's page also needs an image, media/{}", path, image);
    if (creative.sourceEmbedded) LogWarning("{}.sourceEmbedded: must be false, because the server sends files", path);
    if (creative.actionLink && !creative.actionLink->starts_with("https://"))
        LogWarning("{}.actionLink: an address must begin with https://", path);
    std::vector<std::string_view> codes;
    for (const Language& language : languages) codes.push_back(language.code);
    for (const auto& [code, texts] : creative.popuploc) {
        CheckName(path + ".popuploc." + code, code, codes);
        if (texts.TitleText.empty()) LogWarning("{}.popuploc.{}: the title is empty", path, code);
    }
    if (!creative.popuploc.contains("en")) LogWarning("{}.popuploc: the English texts are missing", path);
}

Value CheckCampaigns(const std::string& text) {
    const auto all = FromJson<CampaignsSource>(text);
    CheckCaps("globalConf", all.globalConf);
    // These are views into the campaigns' ids, so `all` must stay unchanged while they are in use.
    std::vector<std::string_view> ids;
    // Collects the ids before the checks begin, because a campaign may exclude one that comes
    // later in the file.
    for (const CampaignSource& campaign : all.campaigns) ids.push_back(campaign.id);
    for (std::size_t number = 0; const CampaignSource& campaign : all.campaigns) {
        const std::string path = fmt::format("campaigns.{}", number++);
        // The list contains the campaign's own id too, so a count of 1 is normal. If two campaigns
        // share an id, both get the warning.
        if (campaign.id.empty() || std::ranges::count(ids, campaign.id) > 1)
            LogWarning("{}.id: each campaign needs its own id", path);
        CheckName(path + ".placement", campaign.placement, placements);
        for (const std::string& excluded : campaign.excludedCampaigns)
            CheckName(path + ".excludedCampaigns", excluded, ids);
        CheckCaps(path, campaign);
        CheckCreative(path + ".creative", campaign.creative);
    }
    // Converts the parsed records, not the original text, so keys left out of the file appear here
    // with their default values.
    return ToValue(all);
}

const FileCheck campaigns("campaigns/campaigns.json", CheckCampaigns);
const FileCheck examples("campaigns/examples.json", CheckCampaigns);

}  // namespace

}  // namespace brisklane
