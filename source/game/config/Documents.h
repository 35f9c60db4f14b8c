/*
 * Ties each shared configuration document to its key, its C++ type and its JSON rules, in one
 * table that exists at compile time. Code that has a key walks through the tuple and compares
 * keys; code that has a type uses documentOf. Both end in Read, so a document is parsed by the
 * same rules everywhere.
 */
#pragma once

#include <tuple>

#include "engine/core/Json.h"
#include "game/config/OwnDocument.h"
#include "game/config/records/AppNoticeData.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/config/records/StoreIAPData.h"
#include "game/config/records/TutorialScripts.h"
#include "game/texts/LanguagesData.h"

namespace brisklane {

template <class T>
struct Document {
    // Also the name of the built-in text below configs/.
    const char* key;
    engine::JsonRules rules;

    T Read(const std::string& text) const { return engine::FromJson<T>(text, rules); }
};

// All documents that several modules use. If only one module uses a document, it's an `OwnDocument`.
constexpr std::tuple allDocuments{
    Document<LanguagesData>{"LANGUAGES_CONFIG", engine::JsonRules::General},
    Document<FTUEScriptData>{"FTUE_SCRIPT_CONFIG", engine::JsonRules::FieldNames},
    Document<APFTUEScriptData>{"APFTUE_SCRIPT_CONFIG", engine::JsonRules::FieldNames},
    Document<MiscellaneousData>{"MISCELLANEOUS_CONFIG", engine::JsonRules::FieldNames},
    Document<RewardsData>{"REWARDS_BOX_CONFIG", engine::JsonRules::FieldNames},
    Document<BoostersList>{"BOOSTERS_CONFIG", engine::JsonRules::FieldNames},
    Document<StoreIAPData>{"STORE_IAP_CONFIG", engine::JsonRules::FieldNames},
    Document<AppUpdateData>{"APP_UPDATE_DATA", engine::JsonRules::FieldNames},
    Document<AssetBundleInfoData>{"LEVEL_ASSET_BUNDLE_INFO_CONFIG", engine::JsonRules::FieldNames},
    Document<AppAnnouncementData>{"APP_ANNOUNCEMENT_DATA", engine::JsonRules::FieldNames},
    Document<StageAssetBundleInfoData>{"STAGE_ASSET_BUNDLE_INFO_CONFIG", engine::JsonRules::General},
};
// std::get by type compiles only if the type occurs exactly once in the tuple, so two documents
// can't share a struct. A type without an entry is a compile error too.
template <class T>
constexpr const Document<T>& documentOf = std::get<Document<T>>(allDocuments);

}  // namespace brisklane
