/*
 * Settles the rewards of a won level, then plays them out as a show that can be skipped.
 * ComputeRewards must run before Start, because it picks the pieces to convert and fixes the final
 * coin count. The show turns leftover moves or seconds into power-ups, fires everything on the
 * board, and lets coins raise the counter. Whether the show ends, fails or is skipped, OnPreWinEnd
 * sets the counter to the fixed total, so the animation never decides what the player gets.
 */
#include "board/goals/BonusPhase.h"

#include <fmt/ranges.h>

#include "board/Areas.h"
#include "board/BoardActivity.h"
#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/cascade/Cascade.h"
#include "board/features/SpecialItems.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/PlayerState.h"
#include "board/matching/Matches.h"
#include "board/panel/LevelPanel.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/ui/ScreenShape.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/rewards/GenericRewardData.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// In a timed level, each power-up costs this number of leftover seconds.
constexpr int bonusGameSecsToPowerup = 5;

// The maximum number of coins for the win itself, whatever the published documents say. The bonus phase adds more.
constexpr int maxCoins = 1'000'000'000;

// In seconds.
constexpr double bonusGameLevelCompletedTextDelay = 0.1;
constexpr float afterLastGoalSound = 0.25f;
constexpr double labelArrives = 0.45;
constexpr double bonusGamePowerpFormationStartDelay = 0.9;
constexpr double bonusTrailDelay = 0.1;
constexpr double pauseAfterConversion = 0.1;
constexpr double bonusGameNextPowerupDetonationDelay = 0.1;
constexpr double pauseBeforeFall = 0.1;
constexpr double pauseAtEnd = 0.1;
constexpr float shortestCoinFlight = 0.83f;
constexpr float longestCoinFlight = 1.25f;

// In world units per second. Without a visible counter, trails start from its usual place.
constexpr float bonusTrailSpeed = 14;
// Used by ConvertLeftovers when there is no panel to ask for the place of the counter.
constexpr Vec2 usualCounterPlace{0, 6};

// Go on after this number of seconds, even if the board hasn't settled. No normal cascade takes that long, but levels
// with one or two colours would fire and match forever.
constexpr double maxSettleTime = 90;
constexpr double maxDetonationTime = 60;

int ScoreOf(ItemsTypes powerup) {
    const PowerupKind* kind = FindPowerup(powerup);
    return kind ? kind->bonusScore : 0;
}

}  // namespace

void BonusPhase::InitTargetsAndBonus() {
    canSkip = false;
    level.goals->InitTargets();
    PlayerState& player = PlayerState::Get();
    const GenericRewardData* reward = player.LevelEndReward(level.LC.levelDifficulty);
    // Multiplied in 64 bits, so that a large reward can't overflow before the clamp below. A
    // missing reward counts as 0 coins.
    const std::int64_t coins = reward ? std::int64_t{reward->CoinReward} * player.DifficultyMultiplier() : 0;
    bonusCount = static_cast<int>(std::clamp<std::int64_t>(coins, 0, maxCoins));
}

// Fixes in advance all that the show will play out. InitTargetsAndBonus must have set bonusCount
// by then.
WonLevel BonusPhase::ComputeRewards() {
    PlayerState& player = PlayerState::Get();
    isSkipped = false;
    picked = PickForConversion();
    // Counts the pieces really picked, which may be fewer than the leftover moves.
    conversionsLeft = static_cast<int>(picked.size());
    const std::vector<Item*> powerups = level.ItemsOn(GetAllExtaItems(level.Board()));
    coinsToThrow = conversionsLeft + static_cast<int>(powerups.size());
    // With 100 coins for the win, 3 conversions, 2 power-ups on the board and a multiplier of 2,
    // this is 100 + 5 * 2 = 110.
    totalBonusCountOnSkip = bonusCount + coinsToThrow * player.DifficultyMultiplier();
    UpdateLevelItemsDestroyedForRemainingMoves(conversionsLeft * player.DifficultyMultiplier());
    // Mirrors the points of the show: Convert adds scoreForLeftoverLimit for each leftover, and
    // PayFor adds the bonusScore of a power-up.
    int rest = conversionsLeft * scoreForLeftoverLimit;
    for (const Leftover& leftover : picked) rest += ScoreOf(leftover.becomes);
    for (const Item* powerup : powerups) rest += ScoreOf(powerup->currentType);
    const int score = level.score->Close(rest);

    const bool isLeague = MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION;
    const GenericRewardData* reward = isLeague ? nullptr : player.LevelEndReward(level.LC.levelDifficulty);
    return {.score = score,
            .stars = level.score->StarsFor(score),
            .coins = totalBonusCountOnSkip,
            .supplies = reward ? reward->SuppliesReward : 0};
}

// The handle is kept so that SkipPreWin can stop the routine.
void BonusPhase::Start() { corPreWin = level.StartOnBoard(PreWinAnimationsCor()); }

Routine BonusPhase::PreWinAnimationsCor() {
    try {
        co_await Show();
    } catch (...) {
        // Go on, because the level is won anyway.
        LogCurrentException("showing the bonus phase");
    }
    OnPreWinEnd();
}

// Reached from the end of the routine or from SkipPreWin, and makes both end in the same state.
void BonusPhase::OnPreWinEnd() {
    canSkip = false;
    isSkipped = true;  // coins that are still flying no longer change the count
    // Also covers coins that were never thrown or haven't landed yet.
    bonusCount = totalBonusCountOnSkip;
    level.score->ShowTotal();
    if (level.panel) level.panel->HideCompleteLabel();
    level.SetGameStatus(GameState::Win);
    LevelCharacter::Get().Interrupt(CharacterState::WinReaction);
}

// --- the animation

Routine BonusPhase::Show() {
    // The winning move may still be causing falls and matches.
    co_await UntilIdle();
    LevelCharacter::Get().Interrupt(CharacterState::BonusReaction);
    while (level.score->IsGratzWordActive()) co_await Seconds(0.1);
    co_await Seconds(bonusGameLevelCompletedTextDelay);

    if (MusicBase* player = MusicBase::Instance().Get(); player && player->music.size() > 1)
        player->Play(player->music[1], false);
    SoundBase::PlayOneShot(&SoundBase::levelCompleted, 0, afterLastGoalSound);
    // The ribbon would fall over her head. In a wide window, she is next to the board, and can stay.
    if (!Landscape::IsOn()) LevelCharacter::Get().Interrupt(CharacterState::DervoOut);
    if (level.panel) level.panel->ShowCompleteLabel();
    co_await Seconds(labelArrives);

    // From here on SkipPreWin works; earlier calls are ignored.
    canSkip = true;
    // The label's arrival has used up 0.45 of the 0.9 seconds, so 0.45 remain.
    co_await Seconds(bonusGamePowerpFormationStartDelay - labelArrives);

    if (level.panel) level.panel->HideCompleteLabel();
    // She comes back only if she was sent out above, which depends on the window's shape at that
    // time.
    if (LevelCharacter::Get().State() == CharacterState::DervoOut)
        LevelCharacter::Get().Interrupt(CharacterState::DervoIn);
    LevelCharacter::Get().SetPreviousState(CharacterState::BonusReaction);
    for (Item* item : level.GetItems()) level.specials->RemovePlusNOverlay(*item);
    if (level.panel) level.panel->SwapGoalsForCoins();
    co_await Seconds(LevelPanel::swapTime);

    co_await ConvertLeftovers();
    co_await DetonateAll();
    // Coins fly in routines of their own, so DetonateAll can return while some are still in the
    // air.
    co_await level.activity->EndOf(Work::Flight);  // the last coins

    SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::complete, 0));
}

// Returns normally on a timeout too, so callers can't assume that the board has settled.
Routine BonusPhase::UntilIdle() {
    const long latest = FixedTime::Now() + FixedTime::StepsIn(maxSettleTime);
    while (!level.activity->CanPlayerMove()) {
        if (FixedTime::Now() > latest) {
            LogError("Level {} hasn't settled in its bonus phase: {}", level.currentLevel,
                     fmt::join(level.activity->DescribeWork(), ", "));
            co_return;
        }
        co_await NextFrame();
    }
}

// --- leftover moves

std::vector<BonusPhase::Leftover> BonusPhase::PickForConversion() const {
    // With nothing picked, ConvertLeftovers returns at once, and only power-ups already on the
    // board pay out.
    if (level.currentLevel < bonusGameActivationLevel) return {};
    const bool timed = level.LC.limitType == LIMIT::TIME;
    // Seconds are rounded up to whole power-ups: 12 seconds give 12 / 5 = 2, plus 1 for the
    // remaining 2 seconds.
    const int count =
        timed ? level.Limit / bonusGameSecsToPowerup + (level.Limit % bonusGameSecsToPowerup > 0) : level.Limit;
    std::vector<Leftover> leftovers;
    // Random::Rules decides results, while Random::Effects is for looks only. This draw affects
    // the rewards.
    for (Item* item : level.ItemsOn(GetRandomItems(level.Board(), count, Random::Rules())))
        leftovers.push_back({item, GetBonusPowerType()});
    return leftovers;
}

Routine BonusPhase::ConvertLeftovers() {
    if (picked.empty()) co_return;
    const Vec2 start = level.panel ? level.panel->MovesPlace() : usualCounterPlace;
    const int price = level.LC.limitType == LIMIT::TIME ? bonusGameSecsToPowerup : 1;
    for (const auto& [item, becomes] : picked) {
        // The last power-up may cost less than the full price: 12 seconds go to 7, then 2, then 0.
        level.Limit = std::max(level.Limit - price, 0);
        // Trails curve outwards, away from the line to the middle of the board.
        const Vec2 line = level.GameField->WorldPosition() - start;
        const Vec2 direction = (item ? item->Object().WorldPosition() : Vec2()) - start;
        SoundBase::PlayOneShot(&SoundBase::coinVFXRay);
        // Each conversion runs on its own, so trails overlap and start 0.1 seconds apart. The sign
        // of the cross product tells on which side of the line the piece lies.
        level.StartOnBoard(Convert(item, becomes, start, direction.x * line.y - direction.y * line.x >= 0));
        co_await Seconds(bonusTrailDelay);
    }
    while (conversionsLeft > 0) co_await Seconds(0.1);
    co_await Seconds(pauseAfterConversion);
}

// Sends one trail to a piece and turns the piece into its power-up on arrival. If the piece is
// gone at the start, the trail has no length and the wait is zero.
Routine BonusPhase::Convert(WeakRef<Item> item, ItemsTypes type, Vec2 from, bool bendsRight) {
    const Vec2 to = item ? item->Object().WorldPosition() : from;
    const float seconds = Length(to - from) / bonusTrailSpeed;
    if (item && level.panel && level.IsRendered()) level.panel->FlyTrail(from, to, bendsRight, seconds);
    co_await Seconds(seconds);
    // After a skip the totals are already final, so points added now would come on top of them.
    if (isSkipped) co_return;
    // Counted before the piece is checked. Otherwise a piece destroyed on the way would keep
    // ConvertLeftovers waiting forever.
    --conversionsLeft;
    if (item && !item->destroying) {
        item->nextType = type;
        item->ChangeType(true);
        if (level.panel && level.IsRendered()) level.panel->ShowConversion(to);
        level.score->AddBonusPoints(scoreForLeftoverLimit, to);
    }
    // Only shows the number, because ComputeRewards has already credited the quest.
    if (const auto quest = WeeklyQuest::Get().Current())
        level.score->PopupQuestCount(quest->BonusPerMoveLeft * PlayerState::Get().DifficultyMultiplier(), to);
}

// Draws a type in proportion to its weight. With weights 1, 0 and 3 and a draw of 2.5, the sum
// reaches 1, skips the second kind, then reaches 4 and picks the third.
ItemsTypes BonusPhase::GetBonusPowerType() const {
    float sum = 0;
    for (const PowerupKind& power : powerupKinds) sum += power.bonusWeight;
    const float drawn = Random::Rules().Range(0.0f, sum);
    ItemsTypes type = powerupKinds.front().type;
    float reached = 0;
    for (const PowerupKind& power : powerupKinds) {
        // Without this, a draw of exactly 0 could pick a leading kind of weight 0.
        if (power.bonusWeight <= 0) continue;
        // Set before the comparison, so that the last weighted kind wins if rounding keeps the sum
        // just below the draw.
        type = power.type;
        reached += power.bonusWeight;
        if (reached >= drawn) break;
    }
    const auto quest = WeeklyQuest::Get().Current();
    // A quest for a power-up overrides the draw. The random number is used up either way.
    return quest && quest->PowerType != ItemsTypes::NONE ? quest->PowerType : type;
}

void BonusPhase::UpdateLevelItemsDestroyedForRemainingMoves(int remaining) const {
    const auto quest = WeeklyQuest::Get().Current();
    if (!quest) return;
    // `remaining` already includes the difficulty multiplier: 3 conversions at a multiplier of 2
    // arrive as 6, and with a BonusPerMoveLeft of 5 they count 30.
    const int count = remaining * quest->BonusPerMoveLeft;
    if (quest->PowerType != ItemsTypes::NONE)
        PlayerState::Get().UpdateOnPowerupGenerated(quest->PowerType, count);
    else
        PlayerState::Get().UpdateLevelItemsDestroyed(quest->ColorIndex, ItemsTypes::NONE, count);
}

// --- everything fires

Routine BonusPhase::DetonateAll() {
    constexpr int firstCombo = 1000;
    const long latest = FixedTime::Now() + FixedTime::StepsIn(maxDetonationTime);
    // The time is checked only between rounds, so a round that has begun is finished even after
    // the limit.
    for (int round = 0; FixedTime::Now() < latest; ++round) {
        std::vector<WeakRef<Item>> powerups;
        for (Item* item : level.ItemsOn(GetAllExtaItems(level.Board()))) powerups.emplace_back(item);
        // Matches alone also keep the loop going, so that the board ends without them.
        const bool matches = !GetMatches(level.Board()).empty();
        if (powerups.empty() && !matches) break;
        // Unless all should fire at once, a rainbow on the board gets a round to itself, and the
        // others wait for a later round.
        if (!level.bPreWinAnimDetonateAllAtOnce) {
            const auto rainbow = std::ranges::find(powerups, ItemsTypes::RAINBOW, &Item::currentType);
            if (rainbow != powerups.end()) powerups = {*rainbow};
        }
        // Count each round as a new step, so that cells can be hit again.
        level.turn.combo = firstCombo + round;
        for (const WeakRef<Item>& item : powerups) {
            // An earlier power-up of the same round may have destroyed or set off this one.
            if (!item || item->destroying) continue;
            level.hits->DestroyItem(*item);
            co_await Seconds(bonusGameNextPowerupDetonationDelay);
        }
        {
            // The block limits this work to the pause and the search, and ends it before UntilIdle
            // waits for the board.
            const Busy busy(*level.activity, Work::Move, "the last power-ups fire");
            co_await Seconds(pauseBeforeFall);
            level.cascade->FindMatches();
        }
        co_await UntilIdle();
    }
    co_await Seconds(pauseAtEnd);
}

// --- coins

void BonusPhase::PayFor(ItemsTypes type, const Square& square) {
    const PowerupKind* power = FindPowerup(type);
    if (!power) return;
    level.score->AddBonusPoints(power->bonusScore, square.Position());
    // coinsToThrow caps the coins of the whole phase: a power-up worth 3 coins throws only 2 if 2
    // are left. Thus the counter can't climb past the total from ComputeRewards.
    for (int coin = 0; coin < power->bonusReward && coinsToThrow > 0; ++coin, --coinsToThrow)
        level.StartOnBoard(CollectBonus(square.Position()));
}

Routine BonusPhase::CollectBonus(Vec2 from) {
    // Without the effect, the coin counts at once and there is no flight to wait for.
    if (!BoardRules::Now().bonusCollectEffect) {
        if (!isSkipped) bonusCount += PlayerState::Get().DifficultyMultiplier();
        co_return;
    }
    const float seconds = Random::Effects().Range(shortestCoinFlight, longestCoinFlight);
    // Lets Show wait for this coin before the phase ends.
    const Busy busy(*level.activity, Work::Flight, "a coin flies to the counter");
    if (level.panel && level.IsRendered()) level.panel->FlyCoin(from, seconds);
    co_await Seconds(seconds);
    SoundBase::PlayOneShot(&SoundBase::collectCoin, 1);
    // The skip may have come during the flight, and bonusCount then already includes this coin.
    if (!isSkipped) bonusCount += PlayerState::Get().DifficultyMultiplier();
}

// --- the skip

void BonusPhase::SkipPreWin() {
    if (!canSkip) return;
    // Stopped first, so that the routine can't go on to call OnPreWinEnd a second time.
    corPreWin.Stop();
    // The skip may come before Show has done this itself.
    LevelCharacter::Get().SetPreviousState(CharacterState::BonusReaction);
    OnPreWinEnd();
}

}  // namespace brisklane
