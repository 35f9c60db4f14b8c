#include "meta_shell/TopHudManager.h"

#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Flights.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Control.h"
#include "game/MetaIngameDataBridge.h"
#include "game/lives/LivesManager.h"
#include "game/neighbours/Store.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Util.h"
#include "meta_shell/MainUI.h"

namespace brisklane {

DESCRIBE_COMPONENT(TopHudManager);

namespace {

constexpr float secondsBetween = 0.1f;
constexpr float coinSeconds = 1;
constexpr float itemSeconds = 0.8f;
// How far the paths swing out, in percent of their length.
constexpr float coinSwing = 8;
constexpr float itemSwing = 5;
constexpr float coinScale = 1.7f;   // at the start
constexpr float landingSize = 110;  // of larger things

UserData& Player() { return LocalDataManager::Instance().UserData; }

}  // namespace

// One of the two that fly and are counted.
struct TopHudManager::Currency {
    Ref<SceneObject> panel;
    const Template& icon;
    SoundBase::Slot landing;
    int owned;
    void (TopHudManager::*show)(int);
    // Coins also fly while the game stands still.
    bool unscaled;
};

void TopHudManager::Start() {
    if (const auto& won = MetaIngameDataBridge.LevelReward) {  // it will fly in
        UpdateGems(Player().CoinsCount - won->CoinReward);
        UpdateSupplies(Player().SuppliesCount - won->SuppliesReward);
    } else {
        UpdateGems();
        UpdateSupplies();
    }
    if (LivesManager* lives = LivesManager::Instance().Get()) {
        lives->LivesUIUpdate.Add(this, &TopHudManager::UpdateLivesUI);
        lives->CheckForTimers();  // tells at once
    }
    Player().MainUIUpdateCallback.Add(Ref<Referable>(this), [this] {
        UpdateGems();
        UpdateSupplies();
    });
    if (settingsBtnObj) settingsBtnObj->SetActive(Scenes::IsLoaded("mainui"));
}

// --- what is shown

void TopHudManager::UpdateLivesUI() {
    const LivesManager& lives = *LivesManager::Instance();
    const bool isInfinite = !lives.InfiniteTimeLeft().empty();
    infinity->SetActive(isInfinite);
    livesCount->text = isInfinite ? "" : std::to_string(lives.LivesCount());
    livesTimes->text = isInfinite            ? lives.InfiniteTimeLeft()
                       : lives.IsLivesFull() ? LanguageManager::Instance().GetTextFromID("strFull")
                                             : lives.LivesTimeLeft();
}

void TopHudManager::UpdateGems() { UpdateGems(Player().CoinsCount); }
void TopHudManager::UpdateSupplies() { UpdateSupplies(Player().SuppliesCount); }
void TopHudManager::UpdateGems(int specificCount) { gemsCount->text = std::to_string(specificCount); }
void TopHudManager::UpdateSupplies(int specificCount) { coinsCount->text = std::to_string(specificCount); }

void TopHudManager::ShowAbovePopups(bool above) {
    const bool isAbove = livesPanel->Parent() != &Object();
    if (above == isAbove || !PopupManager::Instance()) return;
    const std::pair<SceneObject&, Vec2&> counters[] = {{*livesPanel, livesPlace}, {*gemsPanel, gemsPlace}};
    for (const auto& [counter, place] : counters) {
        if (above) {
            place = counter.Position();
            counter.SetParent(&PopupManager::Instance()->Object());
        } else {  // the window may have changed its shape
            counter.SetParent(&Object(), false);
            counter.SetPosition(place);
        }
        counter.Get<Control>()->interactable = !above;
    }
}

void TopHudManager::SetButtons(bool on) {
    for (const Ref<Control>& button : actionBtns) button->interactable = on;
}

void TopHudManager::Bump(const SceneObject& panel) {
    if (auto* player = panel.Get<ClipPlayer>()) player->Play("GoldPanelAnimation");
}

// --- flights

int TopHudManager::GetNumberOfAnimatedIteration(int value) {
    return value < 5 ? value : value <= 50 ? 5 : value <= 500 ? 8 : 10;
}

void TopHudManager::PlayCoinsAnimation(const SceneObject& coinPackPanel, std::function<void()> cb, int value,
                                       SceneObject* parent) {
    Fly({gemsPanel, gemPrefab, &SoundBase::gemCollected, Player().CoinsCount, &TopHudManager::UpdateGems, true},
        coinPackPanel.WorldPosition(), std::move(cb), value, parent);
}

void TopHudManager::PlaySuppliesAnimation(const SceneObject& packPanel, std::function<void()> cb, int value,
                                          SceneObject* parent) {
    Fly({coinsPanel, coinPrefab, &SoundBase::coinCollected, Player().SuppliesCount, &TopHudManager::UpdateSupplies,
         false},
        packPanel.WorldPosition(), std::move(cb), value, parent);
}

void TopHudManager::Fly(const Currency& currency, Vec2 from, std::function<void()> cb, int value, SceneObject* parent) {
    const auto show = currency.show;
    // The last landing also shows what the division left over.
    const Flights flights([self = Ref(this), show, owned = currency.owned, flies = value > 0, cb = std::move(cb)] {
        if (self && flies) (self.Get()->*show)(owned);
        if (cb) cb();
    });
    const int icons = GetNumberOfAnimatedIteration(value);
    if (icons <= 0) return;

    const CubicPath path = Util::GetBezierPath(from, IconOf(*currency.panel).WorldPosition(), coinSwing);
    const int before = currency.owned - value;
    for (int i = 0; i < icons; ++i) {
        const Ref<SceneObject> icon = currency.icon.Create(parent ? parent : currency.panel.Get());
        if (!icon) return;
        icon->SetWorldPosition(from);
        icon->SetScale(coinScale);
        icon->SetActive(i == 0);
        const float delay = secondsBetween * static_cast<float>(i);
        const auto landed = [self = Ref(this), icon, panel = currency.panel, sound = currency.landing, show,
                             shown = before + (i + 1) * (value / icons)] {
            SoundBase::PlayOneShot(sound, 1);
            icon->Destroy();
            if (self) (self.Get()->*show)(shown);
            if (panel) Bump(*panel);
        };
        if (i > 0)
            Tween::Call(
                *icon, delay, [icon] { icon->SetActive(true); }, currency.unscaled);
        Tween::Scale(*icon, {1, 1}, coinSeconds, {.delay = delay, .unscaled = currency.unscaled});
        Tween::FollowWorld(
            *icon, path, coinSeconds,
            {.ease = Ease::InOutQuad, .delay = delay, .unscaled = currency.unscaled, .end = flights.Add(landed)});
    }
}

void TopHudManager::PlayGenericCollectItem(const SceneObject& obj, std::function<void()> cb, SceneObject& parent,
                                           Vec2 startPos, Vec2 endpos, int itemCount, std::function<void()> each) {
    const Flights flights(std::move(cb));
    const CubicPath path = Util::GetBezierPathOnesideCurve(startPos, endpos, itemSwing, true);
    for (int i = 0; i < itemCount; ++i) {
        SceneObject& copy = CopyObject(obj, &parent);
        copy.SetWorldPosition(startPos);
        copy.SetScale(1);
        copy.SetActive(i == 0);
        const float delay = secondsBetween * static_cast<float>(i);
        const float shrink = landingSize / std::max(landingSize, copy.LocalRect().size.x);
        Tween::Scale(copy, {shrink, shrink}, itemSeconds, {.delay = delay});
        if (i > 0) Tween::Call(copy, delay, [copy = Ref(&copy)] { copy->SetActive(true); });
        Tween::FollowWorld(copy, path, itemSeconds,
                           {.ease = Ease::InOutQuad, .delay = delay, .end = flights.Add([copy = Ref(&copy), each] {
                                SoundBase::PlayOneShot(&SoundBase::cardsCollected);
                                if (each) each();
                                copy->Destroy();
                            })});
    }
}

// --- buttons

void TopHudManager::OnAddGemsButton() {
    SoundBase::PlayOneShot(&SoundBase::click);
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
