/*
 * Describes where the level and stage bundles are, in two records of the same shape. Each has a
 * URL, a checksum and a version per platform, and the three belong together.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace brisklane {

// URLs of the bundles with levels and league stages. Checksums and versions are decimal 32-bit numbers.
struct AssetBundleInfoData {
    std::string AndroidLevelAssetBundleURL;
    // Numbers are kept as text here, so whoever uses them must convert them and deal with an empty
    // string, which is the default.
    std::string AndroidLevelAssetBundleCRC;
    std::string AndroidLevelAssetBundleVersion;
    std::string iOSLevelAssetBundleURL;
    std::string iOSLevelAssetBundleCRC;
    std::string iOSLevelAssetBundleVersion;
};
// The described names are the C++ member names, so renaming a member also changes its name for
// code that reads the description.
BOOST_DESCRIBE_STRUCT(AssetBundleInfoData, (),
                      (AndroidLevelAssetBundleURL, AndroidLevelAssetBundleCRC, AndroidLevelAssetBundleVersion,
                       iOSLevelAssetBundleURL, iOSLevelAssetBundleCRC, iOSLevelAssetBundleVersion))

struct StageAssetBundleInfoData {
    std::string AndroidStageAssetBundleURL;
    std::string AndroidStageAssetBundleCRC;
    std::string AndroidStageAssetBundleVersion;
    std::string iOSStageAssetBundleURL;
    std::string iOSStageAssetBundleCRC;
    std::string iOSStageAssetBundleVersion;
};
BOOST_DESCRIBE_STRUCT(StageAssetBundleInfoData, (),
                      (AndroidStageAssetBundleURL, AndroidStageAssetBundleCRC, AndroidStageAssetBundleVersion,
                       iOSStageAssetBundleURL, iOSStageAssetBundleCRC, iOSStageAssetBundleVersion))

}  // namespace brisklane
