#include "progression/season_pass/PassPopups.h"

#include "engine/core/Log.h"
#include "engine/motion/Particles.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "progression/MergeRewards.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPrefailedPanel.h"

namespace brisklane {

using namespace engine;

void OpenPassPopup(eGamePopups popup, PopupData data, bool forceOpen) {
    PopupManager::Open(popup, std::move(data),
                       {.forceOpen = forceOpen, .bundle = BattlePassManager::Instance().Bundle()});
}

Ref<SceneObject> CreateFromPassBundle(std::string_view name, SceneObject& parent) {
    const Ref<Bundle>& bundle = BattlePassManager::Instance().Bundle();
    const std::string file = std::string(name) + ".xml";
    const std::string* text = bundle ? bundle->File(file) : nullptr;
    if (!text) return nullptr;
    try {
        return &BuildObject(ParseMarkup(*text, file), &parent);
    } catch (const MarkupError& error) {
        LogError("The season's bundle: {}", error.what());
        return nullptr;
    }
}

void EndSeasonPass() {
    BattlePassManager& pass = BattlePassManager::Instance();
    OpenPassPopup(eGamePopups::BATTLE_PASS_FINISH_POPUP);

    const PopupOptions fromBundle{.bundle = pass.Bundle()};
    const SavedTogether all;
    const GenericRewardData rewards = MergeRewards(pass.TakeAllPendingRewards());
    if (rewards.GetRewardCount() > 0)
        GenericRewardPopup::Open({.reward = rewards,
                                  .title = LanguageManager::Instance().GetTextFromID("strSeasonPass"),
                                  .popup = eGamePopups::BATTLE_PASS_REWARD_POPUP},
                                 fromBundle);
    if (const auto coins = pass.TakePiggyBank())
        GenericBoxRewardPopup::Open(eGamePopups::BATTLE_PASS_PIGGY_REWARD_POPUP, {*coins}, fromBundle);
    pass.EndActivePass();
}

void PlayPassEffect(SceneObject& parent) {
    if (SceneObject* effect = parent.Find("Effect")) Particles::PlayAll(*effect);
}

void OfferPassInLevel(SceneObject& popup, SeasonPass::Bought bought) {
    const BattlePassManager& pass = BattlePassManager::Instance();
    if (!pass.IsBattlePassActive() || pass.IsPremiumPassActivated()) return;
    const Ref<SceneObject> made = CreateFromPassBundle("BattlePassPrefailedPanel", popup);
    if (auto* panel = made ? made->Get<BattlePassPrefailedPanel>() : nullptr) panel->bought = std::move(bought);
}

}  // namespace brisklane
