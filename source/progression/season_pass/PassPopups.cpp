/*
 * Opens the popups of the season pass with the templates from the season's bundle, and builds
 * single objects from the same bundle. It also pays out what a player is still owed from a season,
 * with one popup for each reward. Everything takes the bundle from the pass manager, so it depends
 * on the bundle being loaded.
 */
#include "progression/season_pass/PassPopups.h"

#include <algorithm>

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

namespace brisklane {

void OpenPassPopup(eGamePopups popup, PopupData data, PopupOptions options) {
    // The season's bundle replaces any bundle that the caller has set.
    options.bundle = BattlePassManager::Instance().Bundle();
    PopupManager::Open(popup, std::move(data), std::move(options));
}

// These popups can open without data, so they share one function. The two samples below need a
// reward to show.
const PopupSample sample({eGamePopups::BATTLE_PASS_POPUP, eGamePopups::BATTLE_PASS_ACTIVATE_POPUP,
                          eGamePopups::BATTLE_PASS_ACTIVATED_POPUP, eGamePopups::BATTLE_PASS_CORE_LOOP_POPUP,
                          eGamePopups::BATTLE_PASS_FINISH_POPUP, eGamePopups::BATTLE_PASS_START_POPUP,
                          eGamePopups::BATTLE_PASS_BONUS_PIGGY_INFO_POPUP},
                         [](eGamePopups popup) { OpenPassPopup(popup); });
const PopupSample reward({eGamePopups::BATTLE_PASS_REWARD_POPUP}, [](eGamePopups popup) {
    GenericRewardPopup::Open({.reward = RewardPopup::Sample(),
                              .title = LanguageManager::Instance().GetTextFromID("strSeasonPass"),
                              .popup = popup},
                             {.bundle = BattlePassManager::Instance().Bundle()});
});
const PopupSample bank({eGamePopups::BATTLE_PASS_PIGGY_REWARD_POPUP}, [](eGamePopups popup) {
    GenericBoxRewardPopup::Open(popup, {GrantReward({.CoinReward = 1500})},
                                {.bundle = BattlePassManager::Instance().Bundle()});
});

WeakRef<SceneObject> CreateFromPassBundle(std::string_view name, SceneObject& parent) {
    const WeakRef<Bundle>& bundle = BattlePassManager::Instance().Bundle();
    const std::string file = std::string(name) + ".xml";
    const std::string* text = bundle ? bundle->File(file) : nullptr;
    // No bundle and no such file have the same result, so callers have only one case to handle.
    if (!text) return nullptr;
    try {
        return &BuildObject(ParseMarkup(*text, file), &parent);
    } catch (const MarkupError& error) {
        // Faulty markup is logged and then treated like a missing template, so a bad bundle costs
        // only this object.
        LogError("Can't use the season's bundle: {}", error.what());
        return nullptr;
    }
}

bool ShowEndOfSeason() {
    BattlePassManager& pass = BattlePassManager::Instance();
    // Check the bundle before calling Take. Otherwise the rewards would be taken from the list
    // with no template to show them in.
    if (pass.Owed.IsEmpty() || !pass.Bundle()) return false;
    const PopupOptions fromBundle{.bundle = pass.Bundle()};
    // Lives until the function returns, so taking the owed rewards, granting them and reporting
    // them all happen within one transaction.
    const SaveTransaction payment;
    const std::vector<UndeliveredReward> all = pass.Owed.Take();
    // A season that continues with other tiers isn't over.
    if (!std::ranges::all_of(all, [](const auto& owed) { return owed.Name == BattlePassManager::owedReplaced; }))
        OpenPassPopup(eGamePopups::BATTLE_PASS_FINISH_POPUP);
    // The finish popup is requested before this loop, so the news of the end comes ahead of the
    // rewards. One entry that isn't from replaced tiers is enough to request it.
    for (const UndeliveredReward& owed : all) {
        // An entry without items gets no popup and isn't reported as paid.
        if (RewardItems(owed.Reward).empty()) continue;
        // Coins from the piggy bank open as a box, other rewards in the usual reward popup. In
        // both cases GrantReward runs while the arguments are built, so the reward is granted
        // before its popup opens.
        if (owed.Name == BattlePassManager::owedBank)
            GenericBoxRewardPopup::Open(eGamePopups::BATTLE_PASS_PIGGY_REWARD_POPUP, {GrantReward(owed.Reward)},
                                        fromBundle);
        else
            GenericRewardPopup::Open({.reward = GrantReward(owed.Reward),
                                      .title = LanguageManager::Instance().GetTextFromID("strSeasonPass"),
                                      .popup = eGamePopups::BATTLE_PASS_REWARD_POPUP},
                                     fromBundle);
        ReportPaid(owed);
    }
    return true;
}

void PlayPassEffect(SceneObject& parent) {
    // The effect is optional: without a child of this name nothing plays.
    if (SceneObject* effect = parent.Find("Effect")) Particles::PlayAll(*effect);
}

}  // namespace brisklane
