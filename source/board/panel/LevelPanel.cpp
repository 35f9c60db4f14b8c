/*
 * Keeps the panel in step with the level and starts the effects around it. `ShowGoals` must come
 * first for each board: it builds one slot per goal in the order of the level's targets, so that
 * one index serves both lists. `ShowNumbers` then compares the current numbers with those last
 * shown and does nothing while there are no slots. Celebrations, flights and popups read the
 * positions of the slots and other panel objects, and run on by themselves.
 */
#include "board/panel/LevelPanel.h"

#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/PieceColors.h"
#include "board/goals/GoalKinds.h"
#include "board/panel/Flying.h"
#include "board/panel/GoalIcon.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Layout.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/NumberText.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelPanel);

namespace {

// The fewer goals there are, the larger they are. Up to `maxFewGoals` goals have their numbers next to them, more goals
// below them.
struct SlotForm {
    const char* slot;
    float across;  // this number of goals fills the panel at their normal size
    float largest;
};
constexpr SlotForm fewGoals{"level/goal_wide", 2.8f, 1.3f};
constexpr SlotForm manyGoals{"level/goal", 5.3f, 1.4f};
constexpr std::size_t maxFewGoals = 3;
// As a fraction of the score bar.
constexpr float betweenStars = 0.11f;
// The colour of the numbers in hard levels, as for the number of moves.
constexpr Color hardGoals{0.42f, 0.17f, 0.82f, 1};
// Fractions of the score bar per second.
constexpr float barSpeed = 0.8f;
constexpr float popupTime = 0.8f;
constexpr float popupRise = 90;
constexpr float coinScale = 0.5f;
// Degrees during the whole flight, so almost three turns.
constexpr float coinSpin = 1000;
// The positions of fireworks around the ribbon of a won level, in canvas units, and the seconds between them.
constexpr Vec2 fireworks[] = {{0, 80}, {-360, 160}, {340, 260}, {-200, -320}, {280, -200}, {0, 300}};
constexpr double betweenFireworks = 0.3;
constexpr double betweenCelebrations = 0.12;

// In the order of `eGratzWord`.
struct PraiseLook {
    const char* text;
    float size;
};
constexpr PraiseLook praiseLooks[] = {
    {"strPraiseGreat", 180}, {"strPraiseGood", 160}, {"strPraiseCascade", 170}, {"strPraiseBlast", 190}};

struct StarPlace {
    int points;
    float along;  // position on the score bar, from 0 to 1
};
// Puts each star at the position of its points, but never on top of its neighbour.
std::vector<StarPlace> StarPlaces(const LevelConfig& level) {
    // Without points for the third star there are no places at all, which also avoids a division
    // by zero below.
    if (level.star3 <= 0) return {};
    const auto place = [&level](int points, float latest) {
        // Calculated in 64 bits, because 100 times the points overflows an int above about 21
        // million. The division rounds down to whole percent, so 1 of 3 points gives 0.33.
        const std::int64_t percent = std::int64_t{100} * points / level.star3;
        return StarPlace{points, std::min(static_cast<float>(percent) / 100, latest)};
    };
    // The second star comes first, because it limits the first one. With stars at 5000, 9500 and
    // 10000 points, the second moves from 0.95 to 0.89, and the first may stay at 0.5, below its
    // limit of 0.78.
    const StarPlace second = place(level.star2, 1 - betweenStars);
    return {place(level.star1, second.along - betweenStars), second, {level.star3, 1}};
}

// Returns the length of the score bar for a number of points. It reaches each star exactly at that star's points.
float Along(const std::vector<StarPlace>& stars, int points) {
    StarPlace before{0, 0};
    // Finds the section that contains the points and interpolates inside it. Between stars at 5000
    // (0.5) and 9500 (0.89), 7250 points are halfway and give 0.695. Stars with equal points don't
    // divide by zero, because points from 0 up that are below the second would already have
    // returned at the first.
    for (const StarPlace& star : stars) {
        if (points < star.points)
            return std::lerp(
                before.along, star.along,
                static_cast<float>(points - before.points) / static_cast<float>(star.points - before.points));
        before = star;
    }
    // After the last star the bar is full. Without stars, the first point fills it.
    return stars.empty() ? std::min(points, 1) : 1;
}

void Play(SceneObject& object, const std::string& clip) {
    if (auto* player = object.Get<ClipPlayer>()) player->Play(clip);
}

}  // namespace

// --- the bar

void LevelPanel::ShowGoals() {
    for (const Slot& slot : slots)
        if (slot.object) slot.object->Destroy();
    slots.clear();
    // Together with the -1 in each new slot, this makes the next `ShowCounts` write the numbers
    // again, even if they are the same as on the last board.
    coinsShown = -1;
    const auto& targets = Level().LC.targets;
    const SlotForm& form = targets.size() > maxFewGoals ? manyGoals : fewGoals;
    // One or two goals get the largest scale of 1.3, three get 2.8 / 3 = 0.93, and four switch to
    // the other form with 5.3 / 4 = 1.325. The maximum with 1 prevents a division by zero in a
    // level without goals.
    const float scale =
        std::min(form.largest, form.across / static_cast<float>(std::max<std::size_t>(targets.size(), 1)));
    for (const TargetData& target : targets) {
        const WeakRef<SceneObject> slot = CreateFromTemplate(form.slot, goals.Get());
        // Stops instead of skipping this goal, because a gap would shift the index of every later
        // slot against its target.
        if (!slot) break;
        slot->SetRect({.size = slot->GetRect().size * scale});
        slot->Need("Icon").Need<Image>().sprite = GetTargetSprite(target.type, Level().LC);
        slots.push_back({slot, slot->Need("Count").Get<Label>(), slot->Find("Tick")});
        if (Level().LC.levelDifficulty >= LevelDifficulty::HARD) slots.back().count->color = hardGoals;
    }
    goals->Need<ClipPlayer>().Stop();  // playtests stay in this scene after a win, which has hidden the goals
    goals->SetActive(true);
    coins->Object().SetActive(false);
    completeLabel->SetActive(false);
    HidePraise();
    // `ShowNumbers` only ever lengthens the bar, so a new board has to empty it here.
    scoreBar->ResetBar();
    PlaceStars();

    const bool timed = Level().LC.limitType == LIMIT::TIME;
    movesName->text = LanguageManager::Instance().GetTextFromID(timed ? "strTimeLeft" : "strMoves");
}

void LevelPanel::PlaceStars() {
    const std::vector<StarPlace> places = StarPlaces(Level().LC);
    for (std::size_t star = 0; star < std::min(stars.size(), places.size()); ++star) {
        // Moves the parent, because the star itself is switched on and off by `ShowNumbers`. Equal
        // anchors tie it to a fraction of the width instead of a fixed distance.
        SceneObject& mark = *stars[star]->Parent();
        AnchoredRect place = mark.GetRect();
        place.anchorMin.x = place.anchorMax.x = places[star].along;
        mark.SetRect(place);
    }
}

void LevelPanel::ShowNumbers(const Numbers& now) {
    if (slots.empty()) return;
    ShowCounts(now);
    // The step depends on the frame time, so this should run once per frame. Missing 0.4 of the
    // bar takes half a second, and the last step is cut so that the bar doesn't overshoot.
    if (const float missing = Along(StarPlaces(Level().LC), now.points) - scoreBar->Value(); missing > 0)
        scoreBar->AddValue(std::min(barSpeed * Clock::FrameTime(), missing));
    for (std::size_t star = 0; star < stars.size(); ++star) stars[star]->SetActive(static_cast<int>(star) < now.stars);
    skipHint->SetActive(now.canSkip);
}

void LevelPanel::ShowCounts(const Numbers& now) {
    const auto& targets = Level().LC.targets;
    for (std::size_t index = 0; index < std::min(slots.size(), targets.size()); ++index) {
        Slot& slot = slots[index];
        const int left = targets[index].Shown();
        // Stores the new number and compares the old one in a single step, so that the text and
        // the tick only change when the goal does.
        if (std::exchange(slot.shown, left) == left) continue;
        slot.count->text = std::to_string(left);
        slot.count->Object().SetActive(left > 0);
        slot.tick->SetActive(left == 0);
    }
    // The text is updated even while the icon is inactive, so that the amount is right when the
    // coins appear. Only the animation needs an active icon.
    if (std::exchange(coinsShown, now.coins) != now.coins) {
        coinCount->text = NumberText(now.coins);
        if (coinIcon->IsActive()) Play(*coinIcon, "GoldPanelAnimation");
    }
}

Vec2 LevelPanel::MovesPlace() const { return movesCount->WorldPosition(); }

// --- celebrations

void LevelPanel::CelebrateGoal(int targetIndx) {
    Slot& slot = slots.at(targetIndx);
    // Skip some celebrations, because a blast can bring many pieces at once.
    if (Clock::GameTime() < slot.celebratedUntil) return;
    // Skipped calls don't extend this time. After a celebration at 0 s, a piece at 0.05 s is
    // ignored and one at 0.15 s celebrates again.
    slot.celebratedUntil = Clock::GameTime() + betweenCelebrations;
    Play(*slot.object, "GoldPanelAnimation");
    Burst("collected", slot.object->Need("Icon").WorldPosition());
}

// Stars count from 1 here but from 0 in the list. A number outside the list throws.
void LevelPanel::CelebrateStar(int star) { Burst("collected", stars.at(star - 1)->Parent()->WorldPosition()); }

void LevelPanel::ShowPraise(eGratzWord word) {
    const PraiseLook& look = praiseLooks[static_cast<int>(word)];
    praiseText->text = LanguageManager::Instance().GetTextFromID(look.text);
    praiseText->size = look.size;
    praise->Object().SetActive(true);
    praise->Play("praise");
    Burst("praise", praise->Object().WorldPosition());
}

// The fireworks are left out when the level isn't rendered, but the label is still activated.
void LevelPanel::ShowCompleteLabel() {
    completeLabel->SetActive(true);
    if (Level().IsRendered()) StartRoutine(Fireworks());
}
void LevelPanel::HideCompleteLabel() {
    if (completeLabel->IsActive()) Play(*completeLabel, "complete_leaves");
}

// Waits before each burst, so the six bursts come from about 0.3 to 1.8 seconds. Each place is
// converted just before its burst and therefore follows the label if it moves.
Routine LevelPanel::Fireworks() {
    for (const Vec2 place : fireworks) {
        co_await Seconds(betweenFireworks);
        Burst("confetti", completeLabel->ToWorld(place));
    }
}

// Both clips start together, so the goals leave while the coins come in. `ShowGoals` reverses this
// for the next board.
void LevelPanel::SwapGoalsForCoins() {
    Play(*goals, "goals_leave");
    coins->Object().SetActive(true);
    coins->Play("coins_come");
}

// --- flying images

void LevelPanel::FlyToGoal(const Collectable& what, float startDelay, float seconds) {
    // `at` throws if the goal has no slot. This also covers the unchecked access to the targets
    // below, because there are never more slots than targets.
    const SceneObject& icon = slots.at(what.targetIndx).object->Need("Icon");
    const TargetData& target = Level().LC.targets[what.targetIndx];
    const TakeOff& takeOff = KindOf(target.type).takeOff;
    Throw({.sprite = what.sprite ? what.sprite : GetTargetSprite(target.type, Level().LC),
           .from = what.from,
           .scale = what.scale * Level().GameField->Scale().x,
           .to = icon.WorldRect(),
           .turn = Random::Effects().Range(-takeOff.turn, takeOff.turn),
           .clip = takeOff.clip,
           .clipDelay = takeOff.collectionStartDelay,
           .startDelay = startDelay},
          seconds);
}

void LevelPanel::FlyCoin(Vec2 from, float seconds) {
    const float turn = BoardRules::Now().bonusCollectRotate ? coinSpin : 0;
    Throw({.sprite = "ui/coin", .from = from, .scale = coinScale, .to = coinIcon->WorldRect(), .turn = turn}, seconds);
}

void LevelPanel::FlyTrail(Vec2 from, Vec2 to, bool bendsRight, float seconds) {
    Play(*movesCount, "press");
    SendSpark(from, to, bendsRight, seconds);
}

void LevelPanel::ShowConversion(Vec2 place) { Burst("collected", place); }

// Returns null if the template can't be created, so callers must check. The popup destroys itself
// after `popupTime`, so they should only use the pointer immediately. `form` is a format string:
// "+{}" turns 3 into "+3".
SceneObject* LevelPanel::PopUp(int value, Vec2 place, const char* form) {
    const WeakRef<SceneObject> popup = CreateFromTemplate("level/popup_score", &Object());
    if (!popup) return nullptr;
    popup->SetWorldPosition(place);
    popup->Need<Label>().text = fmt::format(fmt::runtime(form), value);
    Tween::Move(*popup, popup->Position() + Vec2{0, popupRise}, popupTime,
                {.ease = Ease::OutQuad, .end = [popup] { popup->Destroy(); }});
    return popup.Get();
}

void LevelPanel::PopupScore(int value, Vec2 place, int color) {
    SceneObject* popup = PopUp(value, place, "{}");
    // A colour that isn't in the table gives the default text colour.
    const PieceColor* of = FindColor(color);
    if (popup) popup->Need<Label>().color = of ? of->points : Color();
}

// Uses the same template as the score, but also fills and activates its icon.
void LevelPanel::PopupQuestCount(int value, Vec2 place, TargetType kind) {
    SceneObject* popup = PopUp(value, place, "+{}");
    if (!popup) return;
    SceneObject& image = popup->Need("Icon");
    image.Need<Image>().sprite = GetTargetSprite(kind);
    image.SetActive(true);
}

}  // namespace brisklane
