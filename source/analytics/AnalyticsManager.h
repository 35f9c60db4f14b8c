#pragma once

#include "analytics/events/BuiltInEvents.h"
#include "analytics/pipeline/AnalyticsEvent.h"

namespace brisklane {

// Posts events of one type: EventPost<LevelUpParameters>{"level_up"}(parameters). `Parameters` is a set of
// EventParameters or a described struct. All members of a struct are sent.
template <class Parameters>
struct EventPost {
    const char* name;
    unsigned traits = 0;
    void operator()(const Parameters& parameters) const;
    static Value::Map All(const Parameters& parameters) {
        if constexpr (std::derived_from<Parameters, EventParameters>)
            return parameters.Parameters();
        else
            return *ToValue(parameters).template As<Value::Map>();
    }
};

// The interface of the publisher's event pipeline. You can post events and set fields from any thread. Events that are
// posted before `Init` are dropped.
class AnalyticsManager {
public:
    // Call this once, when the first scene is loaded. Main thread only.
    static void Init();

    // Sets facts about the player, which every event contains. Throws InvalidOperationException if it's called twice
    // for the same player.
    static void InitWithCommonProperties(const CommonParameters& common);
    static void SetCommonProperty(std::string_view key, Value value);
    static void SetNetworkPing(int milliseconds) { SetCommonProperty("net_ping", milliseconds); }
    static void SetCoreProperty(std::string_view key, Value value);
    static void SetAdvertisingID(std::string id) { SetCoreProperty("advertising_id", std::move(id)); }
    static void SetBackendID(std::string id) { SetCoreProperty("backend_id", std::move(id)); }

    // A random id of this installation.
    static std::string InternalUserId();
    static int UserSampleValue();  // 0 to 99, used to decide about sampled events; 100 before Init

    // Call this when the player changes. Later events no longer contain facts about the previous player.
    static void ForgetPlayer();
    // Drops all events that haven't been sent, and treats the installation as a new one.
    static void ResetInstallation();

    static void PostEvent(const AnalyticsEvent& event);

    // --- events of all games of the publisher
    static constexpr EventPost<AdRequestedParameters> PostAdRequestedEvent{"ad_request", WithDevice};
    static constexpr EventPost<AdLoadedParameters> PostAdLoadedEvent{"ad_loaded", WithDevice};
    static constexpr EventPost<AdErrorParameters> PostAdErrorEvent{"ad_error", WithDevice};
    static constexpr EventPost<AdWillPlayParameters> PostAdWillPlayEvent{"ad_will_play", WithDevice};
    static constexpr EventPost<AdImpressionParameters> PostAdImpressionEvent{"ad_impression", WithDevice};
    static constexpr EventPost<AdClickedParameters> PostAdClickedEvent{"ad_clicked", WithDevice};
    static constexpr EventPost<DataRequestParameters> PostDataRequest{"data_req", WithDevice | OnCallersThread};
    static constexpr EventPost<DataResponseParameters> PostDataResponse{"data_resp", WithDevice | OnCallersThread};
    static constexpr EventPost<BootstrapParameters> PostBootStrapStart{"bootstrap_start", WithDevice};
    static constexpr EventPost<BootstrapStepParameters> PostBootStrapStep{"bootstrap_step"};
    static constexpr EventPost<BootstrapEndParameters> PostBootStrapEnd{"bootstrap_end", WithDevice};
    static constexpr EventPost<IAPTransactionParameters> PostTransaction{"transaction", WithDevice};
    static constexpr EventPost<IAPTransactionClickParameters> PostTransactionClick{"transaction_click", WithDevice};
    static constexpr EventPost<GameDataParameters> PostGameData{"game_data_pull"};
    static constexpr EventPost<SessionParameters> PostSessionData{"session_data", WithDevice};
    static constexpr EventPost<XPromoClickParameters> PostXPromoClick{"xp_click"};
    static constexpr EventPost<XPromoImpressionParameters> PostXPromoImpression{"xp_impression"};
    static constexpr EventPost<XPromoCampaignParameters> PostXPromoCampaign{"xp_campaign"};
    static constexpr EventPost<XPromoCompleteParameters> PostXPromoComplete{"xp_complete"};
    static constexpr EventPost<AssetLoadedParameters> PostAssetLoaded{"asset_loaded"};
    static constexpr EventPost<EventParameters> PostConsentSrvRequest{"consent_srv_req"};
    static constexpr EventPost<ConsentSrvResponseParameters> PostConsentSrvResponse{"consent_srv_resp"};
    static void PostDeviceInfo();  // "device_info"; main thread
};

template <class Parameters>
void EventPost<Parameters>::operator()(const Parameters& parameters) const {
    AnalyticsManager::PostEvent(AnalyticsEvent(name, All(parameters), traits));
}

}  // namespace brisklane
