/*
 * Declares the parameter structs of the game's own events and the objects that post them. A caller
 * creates a struct, assigns the fields it knows and passes it to the object in
 * AnalyticsPostEventHelper that has the same struct as its template argument. Each assignment
 * writes straight into the map inside EventParameters under the field's key string, so an
 * unassigned field leaves no entry. The key strings, not the C++ names, end up in the map. Values
 * common to the game's events are set apart from them, through SetEventsCommonParams.
 */
#pragma once

#include "analytics/AnalyticsManager.h"

namespace brisklane {

struct AdServedParameters : EventParameters {
    Parameter<std::string> Placement{this, "placement"};
    Parameter<std::string> Screen{this, "screen"};
    Parameter<std::string> AdUnit{this, "ad_unit"};
    Parameter<bool> Available{this, "available"};
    Parameter<bool> Completed{this, "completed"};
};

struct EcnInventoryParameters : EventParameters {
    // Assigning stores the whole map under one key, so build the complete ItemMap first; the field
    // has no way to add a single item.
    Parameter<ItemMap> ItmBalance{this, "itm_balance"};
};

// Holds balance, use and acquired maps side by side; EcnItemFreeParameters has no itm_use and
// EcnItemUseParameters no itm_acquired. The keys level, location, round_no and difficulty are
// repeated in these structs rather than inherited, so a renamed key must be changed in each of
// them, and in EcnStoreBuyParameters, to stay the same across events.
struct EcnItemBuyParameters : EventParameters {
    Parameter<ItemMap> ItmBalance{this, "itm_balance"};
    Parameter<ItemMap> ItmUse{this, "itm_use"};
    Parameter<ItemMap> ItmAcquired{this, "itm_acquired"};
    Parameter<std::string> Source{this, "source"};
    Parameter<int> Level{this, "level"};
    Parameter<std::string> Location{this, "location"};
    Parameter<int> RoundNo{this, "round_no"};
    Parameter<std::string> Difficulty{this, "difficulty"};
};

struct EcnItemFreeParameters : EventParameters {
    Parameter<ItemMap> ItmBalance{this, "itm_balance"};
    Parameter<ItemMap> ItmAcquired{this, "itm_acquired"};
    Parameter<std::string> Source{this, "source"};
    Parameter<int> Level{this, "level"};
    Parameter<std::string> Location{this, "location"};
    Parameter<int> RoundNo{this, "round_no"};
    Parameter<std::string> Difficulty{this, "difficulty"};
};

struct EcnItemUseParameters : EventParameters {
    Parameter<ItemMap> ItmBalance{this, "itm_balance"};
    Parameter<ItemMap> ItmUse{this, "itm_use"};
    Parameter<int> Level{this, "level"};
    Parameter<std::string> Location{this, "location"};
    Parameter<int> RoundNo{this, "round_no"};
    Parameter<std::string> Difficulty{this, "difficulty"};
};

struct EcnStoreBuyParameters : EventParameters {
    Parameter<std::string> TransactionId{this, "transaction_id"};
    Parameter<std::string> ProductId{this, "product_id"};
    Parameter<ItemMap> ItmAcquired{this, "itm_acquired"};
    Parameter<ItemMap> ItmBalance{this, "itm_balance"};
    Parameter<int> Level{this, "level"};
    Parameter<std::string> Location{this, "location"};
    Parameter<int> RoundNo{this, "round_no"};
    Parameter<std::string> Difficulty{this, "difficulty"};
};

struct AppStepParameters : EventParameters {
    Parameter<std::string> Type{this, "type"};
    Parameter<std::string> SubType{this, "sub_type"};
    Parameter<int> StepNo{this, "step_no"};
    Parameter<int> Steps{this, "steps"};
    Parameter<int> TotalMs{this, "total_ms"};
};

struct SocialConnectParameters : EventParameters {
    Parameter<std::string> Network{this, "network"};
    Parameter<std::string> Status{this, "status"};
    // ItemMap and TextMap are both aliases of Value::Map, so the compiler accepts either here and
    // doesn't check what the map contains.
    Parameter<TextMap> CustomData{this, "custom_data"};
};

struct TeamActionParameters : EventParameters {
    Parameter<std::string> TmName{this, "tm_name"};
    Parameter<std::string> TmLogo{this, "tm_logo"};
    Parameter<std::string> TmType{this, "tm_type"};
    Parameter<int> TmMembers{this, "tm_members"};
    Parameter<std::string> Action{this, "action"};
    // Hides the type name Value inside this struct, so a later member that needs the type has to
    // qualify it. The same key takes an int here and a float in WarningParameters.
    Parameter<int> Value{this, "value"};
};

struct DecorProgressParameters : EventParameters {
    Parameter<std::string> Location{this, "location"};
    Parameter<std::string> DecorName{this, "decor_name"};
    Parameter<int> DecorNo{this, "decor_no"};
    Parameter<int> Decors{this, "decors"};
    Parameter<std::string> ItemName{this, "item_name"};
    Parameter<int> Price{this, "price"};
};

// A field that was never assigned differs from one that is zero: after Score = 0 the map has score
// 0, but with Score untouched it has no score entry. Assign zero when zero is the real result. Get
// throws for an untouched field, so it can't serve as a test for whether a field was set.
struct LevelEndParameters : EventParameters {
    Parameter<std::string> Location{this, "location"};
    Parameter<TextList> ActiveFeatures{this, "active_features"};
    Parameter<int> Level{this, "level"};
    Parameter<std::string> Result{this, "result"};
    Parameter<int> Duration{this, "duration"};
    Parameter<int> Score{this, "score"};
    Parameter<ItemMap> ItmUse{this, "itm_use"};
    Parameter<ItemMap> ItmAcquired{this, "itm_acquired"};
    Parameter<int> RoundNo{this, "round_no"};
    Parameter<int> Lives{this, "lives"};
    Parameter<int> InifinteLives{this, "inifinte_lives"};
    Parameter<int> Moves{this, "moves"};
    Parameter<int> MovesLeft{this, "moves_left"};
    Parameter<int> MovesAdded{this, "moves_added"};
    Parameter<int> OomTimes{this, "oom_times"};
    Parameter<int> Stars{this, "stars"};
    Parameter<ItemMap> Goals{this, "goals"};
    Parameter<ItemMap> GoalsComp{this, "goals_comp"};
    Parameter<std::string> Difficulty{this, "difficulty"};
    Parameter<int> ThunderTier{this, "thunder_tier"};
    Parameter<ItemMap> CreatedPwrupUse{this, "created_pwrup_use"};
};

// The offer to continue a level when the moves have run out.
struct LevelOomParameters : EventParameters {
    Parameter<std::string> Location{this, "location"};
    Parameter<int> Level{this, "level"};
    Parameter<int> RoundNo{this, "round_no"};
    Parameter<int> TierNum{this, "tier_num"};
    Parameter<bool> AdAvailable{this, "ad_available"};
    Parameter<std::string> ItemName{this, "item_name"};
    Parameter<int> Price{this, "price"};
    Parameter<ItemMap> ItmOffered{this, "itm_offered"};
};

// The inherited fields and Timeout are built with the same object's address, so they write into
// one map: after Level = 12 and Timeout = 30 it holds level 12 and timeout 30.
struct LevelOomReqParameters : LevelOomParameters {
    Parameter<int> Timeout{this, "timeout"};
};

// Shares its base with LevelOomReqParameters, so level, round_no, tier_num and price keep
// identical keys in both events.
struct LevelOomRespParameters : LevelOomParameters {
    Parameter<std::string> ContinueChoice{this, "continue_choice"};
    Parameter<bool> Continued{this, "continued"};
};

// Repeats several keys of LevelEndParameters without a common base, so change a shared key in both
// structs.
struct LevelStartParameters : EventParameters {
    Parameter<std::string> Location{this, "location"};
    Parameter<TextList> ActiveFeatures{this, "active_features"};
    Parameter<int> Level{this, "level"};
    Parameter<ItemMap> ItmUse{this, "itm_use"};
    Parameter<int> RoundNo{this, "round_no"};
    Parameter<int> Lives{this, "lives"};
    Parameter<int> InifinteLives{this, "inifinte_lives"};
    Parameter<std::string> Difficulty{this, "difficulty"};
    Parameter<int> ThunderTier{this, "thunder_tier"};
};

struct LevelUpParameters : EventParameters {
    Parameter<std::string> Location{this, "location"};
    Parameter<int> Level{this, "level"};
};

struct UiClickParameters : EventParameters {
    Parameter<std::string> Type{this, "type"};
    Parameter<std::string> Name{this, "name"};
    Parameter<std::string> PrevName{this, "prev_name"};
    Parameter<std::string> BtnName{this, "btn_name"};
};

struct UiShowParameters : EventParameters {
    Parameter<std::string> Type{this, "type"};
    Parameter<std::string> Name{this, "name"};
    Parameter<std::string> PrevName{this, "prev_name"};
    Parameter<int> PrevMs{this, "prev_ms"};
};

struct WarningParameters : EventParameters {
    Parameter<std::string> Type{this, "type"};
    Parameter<std::string> SubType{this, "sub_type"};
    Parameter<float> Value{this, "value"};
};

// Derives from CommonParameters instead of EventParameters directly, so it also has the fields
// declared there. It goes through SetEventsCommonParams and has no post object below.
struct ProjectCommonGroupParameters : CommonParameters {
    Parameter<int> MaxLevel{this, "max_level"};
    Parameter<int> TotalStars{this, "total_stars"};
    Parameter<std::string> PlayerName{this, "player_name"};
    Parameter<std::string> PlayerSl{this, "player_sl"};
    Parameter<std::string> BlAbName{this, "bl_ab_name"};
    Parameter<std::string> BlAbSegment{this, "bl_ab_segment"};
    Parameter<std::string> AssetBundleVersion{this, "asset_bundle_version"};
};

// Posts an event: `AnalyticsPostEventHelper::PostLevelUpEvent(parameters)`. You can post from any thread.
struct AnalyticsPostEventHelper {
    // The template argument ties an event name to the struct that holds its parameters; a new
    // event needs a struct above and a constant here. The objects are constexpr and hold nothing
    // about a single post, so one object serves repeated posts.
    static constexpr EventPost<AdServedParameters> PostAdServedEvent{"ad_served"};
    static constexpr EventPost<EcnInventoryParameters> PostEcnInventoryEvent{"ecn_inventory"};
    static constexpr EventPost<EcnItemBuyParameters> PostEcnItemBuyEvent{"ecn_item_buy"};
    static constexpr EventPost<EcnItemFreeParameters> PostEcnItemFreeEvent{"ecn_item_free"};
    static constexpr EventPost<EcnItemUseParameters> PostEcnItemUseEvent{"ecn_item_use"};
    static constexpr EventPost<EcnStoreBuyParameters> PostEcnStoreBuyEvent{"ecn_store_buy"};
    // This event and warning are the two that pass WithDevice; the others are built from the name
    // alone.
    static constexpr EventPost<AppStepParameters> PostAppStepEvent{"app_step", WithDevice};
    static constexpr EventPost<SocialConnectParameters> PostSocialConnectEvent{"social_connect"};
    static constexpr EventPost<TeamActionParameters> PostTeamActionEvent{"team_action"};
    static constexpr EventPost<DecorProgressParameters> PostDecorProgressEvent{"decor_progress"};
    static constexpr EventPost<LevelEndParameters> PostLevelEndEvent{"level_end"};
    static constexpr EventPost<LevelOomReqParameters> PostLevelOomReqEvent{"level_oom_req"};
    static constexpr EventPost<LevelOomRespParameters> PostLevelOomRespEvent{"level_oom_resp"};
    static constexpr EventPost<LevelStartParameters> PostLevelStartEvent{"level_start"};
    static constexpr EventPost<LevelUpParameters> PostLevelUpEvent{"level_up"};
    static constexpr EventPost<UiClickParameters> PostUiClickEvent{"ui_click"};
    static constexpr EventPost<UiShowParameters> PostUiShowEvent{"ui_show"};
    static constexpr EventPost<WarningParameters> PostWarningEvent{"warning", WithDevice};

    // Sets all common fields of the game. Call this once per player. To change a field later, use
    // AnalyticsManager::SetCommonProperty.
    static void SetEventsCommonParams(const ProjectCommonGroupParameters& common) {
        // The struct is passed by reference, since EventParameters deletes its copy constructor.
        // Fields left unassigned are missing from its map, so assign them before this call.
        AnalyticsManager::InitWithCommonProperties(common);
    }
};

}  // namespace brisklane
