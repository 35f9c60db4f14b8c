/*
 * Turns ad records into text and JSON and builds banner sizes, whose constructors throw an
 * ArgumentException for an empty name or a number that isn't positive.
 */
#include "sdk/AdRecords.h"

#include "engine/core/Exception.h"
#include "engine/core/Format.h"
#include "engine/core/Records.h"
#include "engine/draw/Display.h"

namespace brisklane {

namespace {

constexpr float maxPhoneWidth = 720;  // pixels

void Require(bool condition, const char* message) {
    if (!condition) throw engine::ArgumentException(message);
}

}  // namespace

// Gives an empty string for a value that isn't one of the enumerators.
std::string NameOf(AdUnitTypes unit) { return boost::describe::enum_to_string(unit, ""); }

std::string ImpressionData::ToString() const {
    // Doubled braces print as single ones. The numbers follow the order of the arguments, so a new
    // field must fit in both places.
    return engine::Format(
        "ImpressionData{{auctionId='{0}', adUnit='{1}', country='{2}', ab='{3}', segmentName='{4}', placement='{5}', "
        "adNetwork='{6}', instanceName='{7}', instanceId='{8}', revenue={9}, precision='{10}', lifetimeRevenue={11}, "
        "encryptedCPM='{12}', conversionValue={13}, adDisplayTimeMS={14}}}",
        AuctionId, AdUnit, Country, Ab, SegmentName, Placement, AdNetwork, InstanceName, InstanceId, Revenue, Precision,
        LifetimeRevenue, EncryptedCPM, ConversionValue, AdDisplayTimeMS);
}

BannerSize::BannerSize(std::string name, float aspectRatio) : Name(std::move(name)), AspectRatio(aspectRatio) {
    Require(!Name.empty(), "description cannot be null or empty");
    Require(aspectRatio > 0, "aspect ratio must be greater than zero");
}

BannerSize::BannerSize(int width, int height) : Width(width), Height(height) {
    Require(width > 0, "width must be greater than zero");
    Require(height > 0, "height must be greater than zero");
    // The casts keep the fraction: 320 by 50 gives 6.4, not 6. The height has been checked by now,
    // so this can't divide by zero.
    AspectRatio = static_cast<float>(width) / static_cast<float>(height);
}

std::string BannerSize::ToString() const { return engine::Format("{0} w:{1} h:{2}", Name, Width, Height); }

// A width of exactly 720 still gets 6.4, the same ratio as Standard().
BannerSize BannerSize::Smart() { return {"SMART", engine::Display::Size().x > maxPhoneWidth ? 8.088889f : 6.4f}; }

}  // namespace brisklane

RECORD_JSON(brisklane::AdInfo);
RECORD_JSON(brisklane::ImpressionData);
