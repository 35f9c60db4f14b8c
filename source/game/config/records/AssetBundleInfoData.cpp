/*
 * Applies RECORD_JSON to both bundle documents, outside the namespace.
 */
#include "game/config/records/AssetBundleInfoData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::AssetBundleInfoData)
RECORD_JSON(brisklane::StageAssetBundleInfoData)
