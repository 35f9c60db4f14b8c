/*
 * Presents the reward and final rank of a finished league and lets the player collect it. Open
 * packs both values into one record, which InitData unpacks. The rows are built once the popup has
 * opened, and the button for collecting appears only when they are complete.
 */
#include "social/league/LeagueRewardPopup.h"

#include <sstream>

#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(LeagueRewardPopup);

namespace {

struct Contents {
    GrantedReward reward;
    int rank = 1;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (reward, rank))

}  // namespace

std::string Ordinal(int rank) {
    // The text lists the ordinals in order, separated by spaces. Rank 3 reads three words and
    // returns the third; a rank beyond the list returns "".
    std::istringstream ordinals(LanguageManager::Instance().GetTextFromID("strOrdinals"));
    std::string ordinal;
    for (int each = 0; each < rank; ++each)
        if (!(ordinals >> ordinal)) return {};
    return ordinal;
}

void LeagueRewardPopup::Open(const GrantedReward& reward, int rank) {
    PopupManager::Open(eGamePopups::LEAGUE_REWARD_POPUP, PackArguments(Contents{reward, rank}), {.forceOpen = true});
}

const PopupSample sample({eGamePopups::LEAGUE_REWARD_POPUP},
                         [](auto) { LeagueRewardPopup::Open(RewardPopup::Sample(), 1); });

void LeagueRewardPopup::InitData() {
    const auto [reward, rank] = UnpackArguments<Contents>();
    medal->Show(rank);
    // Either the medal or the laurel is visible: the medal up to rank 3, the laurel from rank 4.
    medal->Object().SetActive(rank <= 3);
    laurel->SetActive(rank > 3);
    msgTxt->text = LanguageManager::Instance().GetFormattedText("strLeagueRankMsg", Ordinal(rank));
    SetReward(reward, {});
    nextBtn->Object().SetActive(false);
    SoundBase::PlayOneShot(&SoundBase::LevelRewardBg);
}

void LeagueRewardPopup::OnPopupOpenComplete() { StartRoutine(Build()); }

Routine LeagueRewardPopup::Build() {
    co_await BuildRows();
    nextBtn->Object().SetActive(true);
}

void LeagueRewardPopup::OnNext() {
    // Disable the button first, so that a second press can't start the collection again.
    nextBtn->interactable = false;
    Object().Need<Animator>().SetTrigger("Exit");
    StartRoutine(CollectRows());
}

}  // namespace brisklane
