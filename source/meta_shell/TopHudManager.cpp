/*
 * Shows the lives, lets reward icons fly, and can lift the lives and coins above popups. Start
 * subscribes to changes of the lives and asks for a first update. Lifting moves the real panels to
 * the popup manager and remembers their places, so the returned function has to run to bring them
 * back. The flights are static and need no bar, because the caller gives both end points.
 */
#include "meta_shell/TopHudManager.h"

#include "engine/core/Exception.h"
#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Flights.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Control.h"
#include "game/interfaces/Store.h"
#include "game/lives/LivesManager.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/MainUI.h"

namespace brisklane {

DESCRIBE_COMPONENT(TopHudManager);

constexpr float itemSeconds = 0.8f;
constexpr float itemSwing = 5;      // how far the path bends, in percent of its length
constexpr float landingSize = 110;  // larger objects shrink to this size

void TopHudManager::Start() {
    if (LivesManager* lives = LivesManager::Instance().Get()) {
        // This must come before CheckForTimers, or the first update would pass unheard and the
        // labels would keep their initial content.
        lives->LivesUIUpdate.Add(this, &TopHudManager::UpdateLivesUI);
        lives->CheckForTimers();  // calls UpdateLivesUI at once
    }
    if (settingsBtnObj) settingsBtnObj->SetActive(Scenes::IsLoaded("mainui"));
}

// --- showing and hiding

void TopHudManager::UpdateLivesUI() {
    const LivesManager& lives = Lives();
    // An empty time means that no infinite lives are running. The count then gives way to the
    // infinity sign.
    const bool isInfinite = !lives.InfiniteTimeLeft().empty();
    infinity->SetActive(isInfinite);
    livesCount->text = isInfinite ? "" : std::to_string(lives.LivesCount());
    livesTimes->text = isInfinite            ? lives.InfiniteTimeLeft()
                       : lives.IsLivesFull() ? LanguageManager::Instance().GetTextFromID("strFull")
                                             : lives.LivesTimeLeft();
}

// Finds the counter by its currency, not by its place in the list. A missing counter throws, so
// callers need no check of their own.
CurrencyCounter& TopHudManager::Counter(RewardKind currency) const {
    const auto found = std::ranges::find(counters, currency, [](const auto& counter) { return counter->currency; });
    if (found == counters.end()) throw Exception("the top bar has no counter for this currency");
    return **found;
}

std::function<void()> TopHudManager::ShowAbovePopups() {
    const WeakRef bar = Instance();
    // The parent of the lives panel tells whether the counters are lifted; there is no separate
    // flag. A second popup gets an empty function, so it can't overwrite the stored places or put
    // the counters back while the first popup still needs them.
    const bool isAbove = bar && bar->livesPanel->Parent() != &bar->Object();
    if (!bar || isAbove || !PopupManager::Instance()) return [] {};
    bar->MoveCounters(true);
    // The weak reference makes a late call harmless when the bar has been destroyed before the
    // popup closes.
    return [bar] {
        if (bar) bar->MoveCounters(false);
    };
}

void TopHudManager::MoveCounters(bool above) {
    // The pairs hold references, so assigning to `place` below writes to livesPosition or
    // coinsPosition.
    const std::pair<SceneObject&, Vec2&> bought[] = {{*livesPanel, livesPosition},
                                                     {Counter(RewardKind::Coins).Object(), coinsPosition}};
    for (const auto& [counter, place] : bought) {
        if (above) {
            // Read this while the counter is still a child of the bar, since the way back restores
            // it under that parent.
            place = counter.Position();
            counter.SetParent(&PopupManager::Instance()->Object());
        } else {  // the window's shape may have changed
            counter.SetParent(&Object(), false);
            counter.SetPosition(place);
        }
        counter.Need<Control>().interactable = !above;
    }
}

void TopHudManager::SetButtons(bool on) {
    for (const WeakRef<Control>& button : actionBtns) button->interactable = on;
}

void TopHudManager::Bump(const SceneObject& panel) {
    if (auto* player = panel.Get<ClipPlayer>()) player->Play("GoldPanelAnimation");
}

// --- flying items

int TopHudManager::GetNumberOfAnimatedIteration(int value) {
    // Small amounts get an icon per unit and larger ones are capped: 3 gives 3 icons, 5 to 50 give
    // 5, 51 to 500 give 8, and from 501 on it is 10. Zero gives none.
    return value < 5 ? value : value <= 50 ? 5 : value <= 500 ? 8 : 10;
}

void TopHudManager::PlayGenericCollectItem(const SceneObject& obj, std::function<void()> cb, SceneObject& parent,
                                           Vec2 startPos, Vec2 endpos, int itemCount, std::function<void()> each) {
    const Flights flights(std::move(cb));
    const CubicPath path = Util::GetBezierPathOnesideCurve(startPos, endpos, itemSwing, true);
    // Makes the copy look as large under its new parent as the original does. An object with zoom
    // 2 under a parent with zoom 0.5 needs scale 4.
    const float size = obj.WorldTransform().Zoom() / parent.WorldTransform().Zoom();
    for (int i = 0; i < itemCount; ++i) {
        SceneObject& copy = CopyObject(obj, &parent);
        copy.SetWorldPosition(startPos);
        copy.SetScale(size);
        // The first copy is visible at once. The others stay hidden until their delay is over, so
        // they don't lie in a pile at the start point.
        copy.SetActive(i == 0);
        const float delay = iconInterval * static_cast<float>(i);
        // The target scale for the width: 220 gives 110 / 220 = 0.5, so the copy lands 110 wide. A
        // width of 80 gives 110 / 110 = 1, so small objects are not scaled up to the landing size.
        const float shrink = landingSize / std::max(landingSize, copy.LocalRect().size.x);
        Tween::Scale(copy, {shrink, shrink}, itemSeconds, {.delay = delay});
        if (i > 0) Tween::Call(copy, delay, [copy = WeakRef(&copy)] { copy->SetActive(true); });
        // Runs for as long as the scaling and with the same delay, so a copy reaches its final
        // size as it lands. The copy is destroyed last, after the sound and `each`.
        Tween::FollowWorld(copy, path, itemSeconds,
                           {.ease = Ease::InOutQuad, .delay = delay, .end = flights.Add([copy = WeakRef(&copy), each] {
                                SoundBase::PlayOneShot(&SoundBase::cardsCollected);
                                if (each) each();
                                copy->Destroy();
                            })});
    }
}

// --- buttons

void TopHudManager::OnAddCoinsButton() {
    SoundBase::PlayOneShot(&SoundBase::click);
    // The shop is preferred where one exists; otherwise the home screen handles the request.
    if (Shop::Exists())
        Shop::Get().OpenForCoins();
    else if (MainUI::Instance())
        MainUI::Instance()->OnAddCoinsBtn();
}

void TopHudManager::OnAddLivesButton() {
    if (!MainUI::Instance()) return;
    SoundBase::PlayOneShot(&SoundBase::click);
    MainUI::Instance()->OnAddLivesBtn();
}

void TopHudManager::OnSuppliesClick() {
    SoundBase::PlayOneShot(&SoundBase::click);
    if (MainUI::Instance()) PopupManager::Open(eGamePopups::CORE_LOOP_POPUP);
}

void TopHudManager::OnSettingsClick() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    PopupManager::Open(eGamePopups::MAIN_SETTINGS);
}

}  // namespace brisklane
