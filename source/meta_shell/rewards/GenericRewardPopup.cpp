#include "meta_shell/rewards/GenericRewardPopup.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(GenericRewardPopup);

// The reward, the title, the mood, the callback, the bonus and its advert's placement.
void GenericRewardPopup::Open(Content content, PopupOptions options) {
    GrantReward(content.reward);
    PopupManager::Open(content.popup,
                       {content.reward, content.title, static_cast<int>(content.mood), std::move(content.closed),
                        content.bonus.reward, content.bonus.placement},
                       options);
}

void GenericRewardPopup::InitData() {
    bannerTxt->text = Given<std::string>(1);
    dervoCharacter->Play(characterAnimNames.at(static_cast<std::size_t>(Given<int>(2))), true);
    Take(Given<GenericRewardData>(0), {Given<GenericRewardData>(4), Given<std::string>(5)});
    nextBtn->interactable = false;
    SoundBase::PlayOneShot(&SoundBase::LevelRewardBg);
}

void GenericRewardPopup::OnPopupOpenComplete() { StartRoutine(Build()); }

Routine GenericRewardPopup::Build() {
    co_await BuildRows();
    nextBtn->interactable = true;
}

void GenericRewardPopup::OnNext() {
    nextBtn->interactable = false;
    DropBonus();
    Object().Get<Animator>()->SetTrigger("Exit");
    StartRoutine(CollectRows());
}

void GenericRewardPopup::Collected() { CloseOnceOnTop(true, Given<std::function<void()>>(3)); }

}  // namespace brisklane
