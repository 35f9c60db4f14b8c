/*
 * Converts campaign records to and from JSON and tells images from videos by their extension.
 * CappingData has a converter written by hand, because one of the values it writes is computed and
 * not a member.
 */
#include "privacy_growth/campaigns/CampaignRecords.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <filesystem>

#include "engine/core/Records.h"

namespace brisklane {

// Also false for addresses with a query, because they don't end with the file's extension.
bool Creative::IsImage() const {
    static constexpr std::string_view extensions[] = {".JPG", ".JPEG", ".JPE", ".BMP", ".PNG"};
    // The list is in upper case, so the extension is converted first: cat.Jpg gives .JPG and
    // counts as an image.
    const std::string extension = boost::to_upper_copy(std::filesystem::path(Source).extension().string());
    return std::ranges::find(extensions, extension) != std::end(extensions);
}

}  // namespace brisklane

using namespace brisklane;

// The interval in milliseconds is also written, but never read.
Value JsonConverter<CappingData>::Write(const CappingData& cap) {
    return Value::Map{
        {"IntervalInMilliseconds", cap.IntervalInMilliseconds()}, {"count", cap.Count}, {"interval", cap.Interval}};
}

CappingData JsonConverter<CappingData>::Read(const Value& value) {
    CappingData cap;
    // Null gives the default cap, whose count of 0 means no limit. A key that is left out likewise
    // keeps its default, but a value that is no map is an error.
    if (value.IsNone()) return cap;
    const auto* map = value.As<Value::Map>();
    if (!map) throw JsonError("expected a cap");
    if (const Value* count = map->Find("count")) ReadInto(cap.Count, *count);
    if (const Value* interval = map->Find("interval")) ReadInto(cap.Interval, *interval);
    return cap;
}

RECORD_JSON(std::vector<std::string>)
RECORD_JSON(CappingData)
RECORD_JSON(Campaign)
RECORD_JSON(GetCampaignsRequest)
RECORD_JSON(GetCampaignsResponse)
RECORD_JSON(std::vector<CapImpression>)
RECORD_JSON(DeepLinkData)
RECORD_JSON(std::optional<DeepLinkData>)
