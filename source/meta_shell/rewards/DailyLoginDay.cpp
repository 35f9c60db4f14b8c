/*
 * Draws one day of the login calendar: days before the current one show a tick, later ones a gift,
 * and the current one a highlighted gift that shakes.
 */
#include "meta_shell/rewards/DailyLoginDay.h"

#include "engine/draw/Image.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(DailyLoginDay);

void DailyLoginDay::Show(int day, int currentDay, bool isChest) {
    label->LoadFormattedString(day);
    highlight->SetActive(day == currentDay);
    if (isChest) gift->Get<engine::Image>()->sprite = "rewards/silver";
    gift->SetActive(day >= currentDay);
    tick->SetActive(day < currentDay);
    if (day == currentDay) gift->Get<engine::ClipPlayer>()->Play("gift_shakes");
}

}  // namespace brisklane
