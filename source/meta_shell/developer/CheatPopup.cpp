/*
 * Edits working copies of the player's level, balances and milestone. InitData loads them, the
 * buttons change them and redraw with ShowNumbers, and ClosePopup writes them back through Apply.
 * The area, the pass tier, the power rush and the end of the season are changed at once instead.
 * Whatever needs a fresh start sets needsRestart, and closing then reloads the game from the
 * splash scene.
 */
#include "meta_shell/developer/CheatPopup.h"

#include <algorithm>
#include <charconv>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "foundation/build/DebugBuild.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/TutorialScripts.h"
#include "game/interfaces/EventCheats.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(CheatPopup);

namespace {

struct Switch {
    const char* key;  // in the preferences; 0 or 1
    const char* name;
    // If set, a change of this switch restarts the game when the popup closes.
    bool restarts = false;
};
// The order matters: ApplySwitches finds the row of a switch by its index in this table.
constexpr Switch allSwitches[] = {
    {"PowerRushDisabled", "No power rush", true},  {"EnableScoreText", "Scores on the board"},
    {"EnableAudioList", "List of sounds"},         {"ODEditor", "Editor", true},
    {"PlayEditedLevels", "Edited levels"},         {"DisableAds", "No ads"},
    {"DisableCheatInfoText", "No developer text"},
};

constexpr int coinsStep = 1000;
constexpr int suppliesStep = 10;

int LastLevel() { return LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels; }

// A free function, because it runs longer than the popup and its scene exist.
Task<> Reload() {
    AWAIT(Delay(0.4));
    // OnLevelPlus adds two to this number per tap. It has to be read before the scenes are
    // replaced, because ReturnHome sets it to zero.
    Player().AddStars(MetaIngameDataBridge::Instance().StarsEarned);
    Scenes::ReplaceAll("splash");
}

}  // namespace

void CheatPopup::Open(PopupOptions options) { PopupManager::Open(eGamePopups::CHEAT_POPUP, {}, options); }

void CheatPopup::Wake() {
    if (!IsDebugBuild()) Object().Destroy();
}

void CheatPopup::InitData() {
    level = Player().CurrentMatchThreeLevel;
    coins = Player().CoinsCount;
    supplies = Player().SuppliesCount;
    // The first value is kept for comparison on closing. Going one area up and back down again
    // doesn't by itself cause a restart.
    area = firstArea = CurrentArea::Get().Index();
    const auto quest = WeeklyQuest::Get().Progress();
    // Without a running quest the row is hidden and ChangeMilestone leaves the number alone.
    questMilestoneGO->SetActive(quest.has_value());
    if (quest) milestone = quest->MilestoneIndex;
    AddSwitches();
    AddSegments();
    ShowNumbers();
}

void CheatPopup::AddSwitches() {
    for (const Switch& each : allSwitches) {
        SceneObject& row = *toggle.Create(switches.Get());
        row.NeedInChildren<Label>(true).text = each.name;
        // Set silently, because showing the stored value is not a choice by the user. A value
        // other than 1 shows as off.
        row.Need<Toggle>().SetOnSilently(Preferences::GetInt(each.key) == 1);
    }
}

void CheatPopup::AddSegments() {
    // Goes through the described enumerators, so a new segment that is described gets its row
    // without a change here. ApplySegment later turns the name of the row back into the
    // enumerator, so the name must stay exact.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<eUserSegment>>([this](auto segment) {
        SceneObject& row = *toggle.Create(&segmentObj->Object());
        row.name = row.NeedInChildren<Label>(true).text = segment.name;
        auto& choice = row.Need<Toggle>();
        choice.group = segmentObj;
        choice.SetOnSilently(Player().UserSegment == segment.value);
    });
}

void CheatPopup::ShowNumbers() {
    levelTxt->SetText(std::to_string(level));
    coinsBalanceTxt->text = std::to_string(coins);
    suppliesBalanceTxt->text = std::to_string(supplies);
    areaIndexTxt->text = std::to_string(area);
    // The index counts from 0 but is shown from 1.
    questMilestoneTxt->text = std::to_string(milestone + 1);
    const std::optional<int> tier = EventCheats::Get().PassTier();
    passTierTxt->Object().Parent()->SetActive(tier.has_value());
    passTierTxt->text = std::to_string(tier.value_or(0));
    powerRushTierTxt->Object().Parent()->SetActive(PowerRush::Get().UpdateRound());
    powerRushTierTxt->text = std::to_string(PowerRush::Get().CurrentTier());
}

// --- the controls

void CheatPopup::OnInputEnd(std::string text) {
    int number = 0;
    // The whole text must be a number: "12a" stops at the letter and is ignored. Empty text or a
    // number too large for an int leaves 0 here, which the range check below rejects, so the level
    // stays.
    if (std::from_chars(text.data(), text.data() + text.size(), number).ptr != text.data() + text.size()) return;
    if (number >= 1 && number <= LastLevel()) level = number;
    // Counts two stars for each level before the chosen one, less what the player has. For level
    // 10 and 12 stars this is 20 - 12 - 2 = 6. The result is negative if the player has more than
    // that.
    stars = 2 * level - Player().TotalStars - 2;
    ShowNumbers();
}

void CheatPopup::OnLevelMinus() {
    if (level > 1) --level;
    stars -= 2;
    ShowNumbers();
}

// Acts as if the level had been won, so that the home screen shows its rewards.
void CheatPopup::OnLevelPlus() {
    if (level <= LastLevel()) ++level;
    stars += 2;
    // The hand-over is written at once, not on closing, since ReturnHome reads it at the next
    // arrival.
    MetaIngameDataBridge::Instance().LevelCompleted = true;
    MetaIngameDataBridge::Instance().StarsEarned += 2;
    MetaIngameDataBridge::Instance().LevelReward = GrantReward({.CoinReward = 10, .SuppliesReward = 1});
    MetaIngameDataBridge::Instance().CheatReload = true;
    EventCheats::Get().AddTicket();
    ShowNumbers();
}

void CheatPopup::OnCoinsPlus() {
    coins += coinsStep;
    ShowNumbers();
}

void CheatPopup::OnSuppliesPlus() {
    supplies += suppliesStep;
    ShowNumbers();
}

void CheatPopup::ChangeArea(int step) {
    const Task<int> changing = EventCheats::Get().ChangeArea(step);
    // The change may finish after the popup is gone, hence the weak reference. If it fails, the
    // number shown stays as it was.
    changing.WhenDone([self = WeakRef(this), changing] {
        if (!self || changing.IsFailed()) return;
        self->area = changing.Result();
        self->ShowNumbers();
    });
}

void CheatPopup::ChangeMilestone(int step) {
    const auto quest = WeeklyQuest::Get().Progress();
    // Stops at both ends: with 5 milestones the index stays between 0 and 4.
    if (quest) milestone = std::clamp(milestone + step, 0, quest->MilestoneCount - 1);
    ShowNumbers();
}

void CheatPopup::ChangePassTier(int step) {
    if (const auto tier = EventCheats::Get().PassTier()) EventCheats::Get().SetPassTier(*tier + step);
    needsRestart = true;
    ShowNumbers();
}

void CheatPopup::OnPowerRushPlus() {
    PowerRush::Get().IncreaseTier();
    ShowNumbers();
}

void CheatPopup::EndBattlePassEvent() {
    EventCheats::Get().EndSeasonIn(std::chrono::seconds(30));
    needsRestart = true;
}

// --- applying the changes

void CheatPopup::ClosePopup(bool playSound) {
    // The base class closes first, yet Apply still reads the toggles afterwards, so their objects
    // must outlive this call.
    BasePopup::ClosePopup(playSound);
    Apply();
    if (needsRestart) Reload();
    // Cleared so that closing again doesn't start a second reload.
    needsRestart = false;
}

void CheatPopup::Apply() {
    // Lives until the end of the function, so it spans the changes of all the steps below.
    const SaveTransaction all;
    ApplyBalances();
    // Adds to the reasons for a restart; a plain assignment would lose those set by the buttons.
    needsRestart |= area != firstArea;
    ApplyLevel();
    ApplySwitches();
    const auto quest = WeeklyQuest::Get().Progress();
    if (quest && quest->MilestoneIndex != milestone) {
        EventCheats::Get().SetMilestone(milestone);
        needsRestart = true;
    }
    ApplySegment();
}

// Balances can only be increased.
void CheatPopup::ApplyBalances() {
    // Compares with the present balance, not the one at opening. If the target is 5000 and the
    // player has 3010 by now, 1990 are added.
    const int moreCoins = std::max(0, coins - Player().CoinsCount);
    const int moreSupplies = std::max(0, supplies - Player().SuppliesCount);
    Player().AddCoins(moreCoins, true);
    Player().AddSupplies(moreSupplies, true);
    needsRestart |= moreCoins > 0 || moreSupplies > 0;
}

void CheatPopup::ApplyLevel() {
    // Without a new level the collected stars are dropped too.
    if (level == Player().CurrentMatchThreeLevel) return;
    Player().CurrentMatchThreeLevel = level;
    Player().AddToTotalStars(level - 1, stars);
    needsRestart = true;
}

void CheatPopup::ApplySwitches() {
    for (std::size_t index = 0; const Switch& each : allSwitches) {
        const int on = switches->Child(index++).Need<Toggle>().IsOn();
        // Unchanged switches are skipped, so they neither write a preference nor cause a restart.
        if (on == Preferences::GetInt(each.key)) continue;
        Preferences::SetInt(each.key, on);
        needsRestart |= each.restarts;
    }
}

void CheatPopup::ApplySegment() {
    const Toggle* chosen = segmentObj->Chosen();
    // With no toggle chosen, the player keeps the present segment.
    if (!chosen) return;
    const std::string name = chosen->Object().name;
    // Stays NONE if the name matches no enumerator, because enum_from_string then leaves its
    // target untouched.
    eUserSegment segment = eUserSegment::NONE;
    boost::describe::enum_from_string(name.c_str(), segment);
    Player().UserSegment = segment;
    CustomAnalyticsEvent::SetUserProperty("bl_ab_segment", name, eAnalyticsEventReportingType::Both);
}

}  // namespace brisklane
