/*
 * Defines the parameter sets of the publisher's shared events. Each Parameter member receives its
 * owner and the key under which its value is sent, so a member can be renamed without changing the
 * event, but a changed key changes the data. EventPost in AnalyticsManager reads a filled set
 * through Parameters() and posts it under the event's name. The aliases give records that are
 * defined elsewhere a name in the same style.
 */
#pragma once

#include "analytics/events/EventParameters.h"
#include "analytics/events/ReportRecords.h"
#include "foundation/startup/BootstrapReports.h"
#include "sdk/AdRecords.h"

// Events that all games of the publisher send. Post them through AnalyticsManager.
namespace brisklane {

struct AdRequestedParameters : EventParameters {
    Parameter<std::string> AdUnit{this, "ad_unit"};
};

// Posted as "ad_error". The key "ad_unit" is the same in all ad events defined here, so they can
// be grouped by it.
struct AdErrorParameters : EventParameters {
    Parameter<std::string> AdUnit{this, "ad_unit"};
    Parameter<std::string> ErrorType{this, "error_type"};
    Parameter<int> ErrorCode{this, "error_code"};
};

struct AdClickedParameters : EventParameters {
    Parameter<std::string> AdUnit{this, "ad_unit"};
    Parameter<std::string> Placement{this, "placement"};
    Parameter<std::string> Screen{this, "screen"};
    Parameter<bool> Available{this, "available"};
};

struct AdWillPlayParameters : EventParameters {
    Parameter<std::string> AdUnit{this, "ad_unit"};
    Parameter<std::string> AuctionId{this, "auction_id"};
    Parameter<std::string> Placement{this, "placement"};
    Parameter<std::string> AdNetwork{this, "ad_network"};
};

// This event and DataResponseParameters are the two that AnalyticsManager posts with
// OnCallersThread.
struct DataRequestParameters : EventParameters {
    Parameter<std::string> Type{this, "type"};
};

// Repeats the type of the request, because the two are separate events and nothing else in these
// sets relates them.
struct DataResponseParameters : EventParameters {
    Parameter<std::string> Type{this, "type"};
    Parameter<std::string> Response{this, "resp"};
    Parameter<int> TimeMS{this, "time_ms"};
};

struct BootstrapParameters : EventParameters {
    Parameter<std::string> Id{this, "id"};
    Parameter<int> TotalTimeMS{this, "total_time_ms"};
};

// Inherits the id and the total time, so the start and the end of a bootstrap share these keys.
// Error is added to the same EventParameters base and is therefore sent together with them.
struct BootstrapEndParameters : BootstrapParameters {
    Parameter<std::string> Error{this, "error"};
};

using BootstrapStepParameters = BootstrapStepAnalyticsData;

// Contains everything that IAPTransactionClickParameters has, plus the status, the error code and
// the transaction id, which describe the outcome. Keep the shared keys equal in both, so that
// clicks and transactions can be compared.
struct IAPTransactionParameters : EventParameters {
    Parameter<int> IAPStatus{this, "iap_status"};
    Parameter<std::string> ProductID{this, "product_id"};
    Parameter<std::string> ProductType{this, "product_type"};
    Parameter<std::string> SalesID{this, "sales_id"};
    Parameter<std::string> SalesType{this, "sales_type"};
    Parameter<int> InternalErrorCode{this, "internal_error_code"};
    // Must be read together with CurrencyCode, because the number alone has no unit.
    Parameter<float> LocalCurrencyValue{this, "value_local"};
    Parameter<std::string> CurrencyCode{this, "currency"};
    Parameter<std::string> TransactionID{this, "transaction_id"};
};

struct IAPTransactionClickParameters : EventParameters {
    Parameter<std::string> ProductID{this, "product_id"};
    Parameter<std::string> ProductType{this, "product_type"};
    Parameter<std::string> SalesID{this, "sales_id"};
    Parameter<std::string> SalesType{this, "sales_type"};
    Parameter<float> LocalCurrencyValue{this, "value_local"};
    Parameter<std::string> CurrencyCode{this, "currency"};
};

// Posted as "game_data_pull". The hash tells apart different contents under the same file name.
struct GameDataParameters : EventParameters {
    Parameter<std::string> FileName{this, "file_name"};
    Parameter<std::string> SHA1{this, "sha1"};
};

using AdLoadedParameters = AdInfo;
using AdImpressionParameters = ImpressionData;
using XPromoImpressionParameters = XPromoImpressionData;
using XPromoCampaignParameters = XPromoCampaignData;
using XPromoClickParameters = XPromoClickData;
using XPromoCompleteParameters = XPromoCompleteData;
using AssetLoadedParameters = AssetLoadedData;

// Uses the same keys as DataResponseParameters, "resp" and "time_ms", but has no type. The
// matching request event is posted with a plain EventParameters, so it has no parameters of its
// own.
struct ConsentSrvResponseParameters : EventParameters {
    Parameter<std::string> Response{this, "resp"};
    Parameter<int> TimeMs{this, "time_ms"};
};

// PostDeviceInfo fills this through FillDeviceInfo and then assigns Chipset separately.
struct DeviceInfoParameters : EventParameters {
    Parameter<std::string> CPU{this, "cpu"};
    Parameter<int> CpuFrequency{this, "cpu_frequency"};  // MHz
    Parameter<int> CpuThreads{this, "cpu_threads"};
    Parameter<std::string> Gpu{this, "gpu"};
    Parameter<std::string> GpuAPI{this, "gpu_api"};
    Parameter<int> GpuMaxTextureSize{this, "gpu_max_texture_size"};
    Parameter<int> GpuRam{this, "gpu_ram"};  // MB
    Parameter<int> GpuShaderLevel{this, "gpu_shader_level"};
    Parameter<int> ScreenHeight{this, "screen_height"};
    Parameter<int> ScreenPpi{this, "screen_ppi"};
    Parameter<int> ScreenWidth{this, "screen_width"};
    Parameter<int> SystemMemory{this, "system_memory"};  // MB
    // Optional, so that an unknown chipset differs from an empty name.
    Parameter<std::optional<std::string>> Chipset{this, "chipset"};
};

// Sent once per PostSessionData call as "session_data". Unlike CommonParameters, these values
// aren't added to other events.
struct SessionParameters : EventParameters {
    Parameter<int> Age{this, "age"};
    Parameter<std::string> Consent{this, "consent"};
    Parameter<std::string> GameLanguage{this, "lang"};
    Parameter<std::string> RegionCode{this, "region_code"};
    Parameter<std::string> Cmp{this, "cmp"};
};

// Facts about the player that every event contains.
struct CommonParameters : EventParameters {
    // InitWithCommonProperties copies each entry into the shared fields under its key. To update
    // one later, pass the same key to SetCommonProperty, for example "net_type" when the
    // connection changes.
    Parameter<std::string> ProfileId{this, "profile_id"};
    Parameter<std::string> GameDataVersion{this, "game_data_version"};
    Parameter<std::string> NetworkType{this, "net_type"};
    // The whole map is a single property, so setting "ab_list" again replaces all its entries.
    Parameter<TextMap> ABList{this, "ab_list"};
};

}  // namespace brisklane
