/*
 * Adapts the refills to how the player is doing, on two time scales. Across levels, skill points
 * are kept in the player's state, fall after long absences, and set the skill level that selects
 * the chances and thresholds here. Within a level, `UpdateDynamiDifficultyParams` compares the
 * used part of the limit with the completed part of the goals and plans whether refills help or
 * hinder. `ChooseGenFrom` then decides by chance whether a planned help is really given, and less
 * often the more pieces have been generated.
 */
#include "board/new_pieces/DynamicDifficulty.h"

#include <cmath>

#include "board/BoardRules.h"
#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/interfaces/PlayerState.h"
#include "board/new_pieces/NewPieces.h"
#include "engine/core/Clock.h"
#include "engine/data/Preferences.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

constexpr const char* lastPlayedKey = "APLastPlayedTime";
constexpr const char* lossDeltaKey = "offlineConsecutiveLossSPDelta";

constexpr float percentLimitUsedToConsiderAbortAsLoss = 50;

// By skill level: how far the goals can be behind the limit before refills help, and how far ahead before refills
// hinder. Better players get help later.
constexpr std::array<float, skillLevels> makeEasyThresholds{5, 10, 15, 22, 30};
constexpr std::array<float, skillLevels> makeHardThresholds{-60, -50, -40, -32, -25};

// Refills don't help or hinder at the end of a level or in deep cascades.
constexpr int dynamicDifficultyStopForLastN = 3;  // moves or seconds
constexpr int dynamicDifficultyOperatesOverNCombos = 1;

// For the cosine and sine curves the first value is the angle in radians per generated piece. For
// the exponential curve it divides the number of pieces, and the second value is the base.
constexpr float makeEasyProbDropP1 = 0.4f;
constexpr float makeEasyProbDropP2 = 3;

// Writes a UTC time like "12-25-2026 1:05:09 PM".
std::string WriteTime(UtcTime moment) {
    const auto day = std::chrono::floor<std::chrono::days>(moment);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss time(std::chrono::floor<std::chrono::seconds>(moment - day));
    return fmt::format("{:02}-{:02}-{:04} {}:{:02}:{:02} {}", static_cast<unsigned>(date.month()),
                       static_cast<unsigned>(date.day()), static_cast<int>(date.year()),
                       std::chrono::make12(time.hours()).count(), time.minutes().count(), time.seconds().count(),
                       std::chrono::is_pm(time.hours()) ? "PM" : "AM");
}

std::optional<UtcTime> ReadTime(const std::string& text) {
    unsigned month = 0, day = 0, hour = 0, minute = 0, second = 0;
    int year = 0;
    char half = 0;
    // The seven values end before the final `M`, so `sscanf` doesn't report whether it is there.
    // The comparison with the rewritten text at the end does.
    if (std::sscanf(text.c_str(), "%2u-%2u-%4d %2u:%2u:%2u %cM", &month, &day, &year, &hour, &minute, &second, &half) !=
        7)
        return {};
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok() || hour < 1 || hour > 12 || minute > 59 || second > 59) return {};
    // `hour % 12` makes 12 AM hour 0 and 12 PM hour 12, while 1 PM becomes 13.
    const UtcTime moment = std::chrono::sys_days(date) + std::chrono::hours(hour % 12 + (half == 'P' ? 12 : 0)) +
                           std::chrono::minutes(minute) + std::chrono::seconds(second);
    // A time in any other format is damaged.
    return WriteTime(moment) == text ? std::optional(moment) : std::nullopt;
}

}  // namespace

// --- skill

int DynamicDifficulty::GetSkillPoints() const { return PlayerState::Get().SkillPoints(); }

void DynamicDifficulty::AddSkillPoints(int delta) {
    PlayerState& player = PlayerState::Get();
    const std::int64_t points = std::int64_t{player.SkillPoints()} + delta;
    // The sum is made in 64 bits so that it can't overflow before it is limited. `std::clamp`
    // needs an upper bound that isn't below the lower one, hence the inner `max`. With 30 points,
    // a change of -50 leaves 0.
    player.SetSkillPoints(static_cast<int>(std::clamp<std::int64_t>(points, 0, std::max(0, player.MaxSkillPoints()))));
    UpdatePlayerSkill();
}

void DynamicDifficulty::SetSkillLevel(int sl) {
    const std::vector<int> bands = PlayerState::Get().SkillPointBands();
    if (sl < 1 || sl > std::ssize(bands)) return;
    // Levels count from 1, and the points end up one below the band's entry: an entry of 200
    // stores 199.
    PlayerState::Get().SetSkillPoints(bands[sl - 1] - 1);
    UpdatePlayerSkill();
}

void DynamicDifficulty::UpdatePlayerSkill() { level.playerSkillLevel = PlayerState::Get().SkillLevel(); }

void DynamicDifficulty::NoteStart() {
    UpdatePlayerSkill();
    playerSkillLevelAtStart = level.playerSkillLevel;
    skillPointsAtStart = GetSkillPoints();
}

void DynamicDifficulty::CountLostLevel() {
    // Exactly half of the limit doesn't count yet: with 20 moves, at least 11 must be used.
    if (GetPercentLimitUsed() <= percentLimitUsedToConsiderAbortAsLoss || level.score->GetCurrLevelScore() > 0) return;
    AddSkillPoints(level.LC.spDeltaLoss);
    // Added separately, so each of the two changes is limited to the valid range on its own. This
    // one was stored by `ProcessLastUnplayedTime` after a long absence.
    AddSkillPoints(GetOfflineConsecutiveLossSPDelta());
}

int DynamicDifficulty::GetOfflineConsecutiveLossSPDelta() const { return Preferences::GetInt(lossDeltaKey); }
void DynamicDifficulty::SetOfflineConsecutiveLossSPDelta(int delta) { Preferences::SetInt(lossDeltaKey, delta); }

void DynamicDifficulty::SaveLastPlayedTime() { Preferences::SetText(lastPlayedKey, WriteTime(Clock::UtcNow())); }

void DynamicDifficulty::ProcessLastUnplayedTime() {
    const std::string stored = Preferences::GetText(lastPlayedKey);
    const LevelConfig& text = level.LC;
    // If this level doesn't punish absences, keep the time for the next one that does.
    if (stored.empty() || !level.levelLoaded || text.offlineSkillPtReduction_XHrs == 0 || level.nCurrLevelStarts == 0)
        return;
    if (const auto left = ReadTime(stored)) {
        const double hours = std::chrono::duration<double, std::ratio<3600>>(Clock::UtcNow() - *left).count();
        if (hours > text.offlineSkillPtReduction_XHrs) {
            // The loss grows with the whole absence, not in full steps: at 10 points per 24 hours,
            // 60 hours cost 25 points, unless the maximum is lower.
            const double loss = hours * text.offlineSkillPtReduction_AmtPerXHrs / text.offlineSkillPtReduction_XHrs;
            AddSkillPoints(-static_cast<int>(std::min<double>(loss, text.offlineSkillPtReduction_AmtMax)));
            SetOfflineConsecutiveLossSPDelta(text.offlineSkillPtReduction_PostLoss);
        }
    }
    // Also reached when the time was unreadable or the absence too short, so one stored time is
    // judged at most once.
    Preferences::Delete(lastPlayedKey);
}

// --- refills

float DynamicDifficulty::GetPercentLimitUsed() const {
    // `level.Limit` is what is left: 5 of 20 gives 75. A level without a limit gives 0, which also
    // avoids a division by zero.
    return level.LC.limit > 0 ? (level.LC.limit - level.Limit) * 100.0f / level.LC.limit : 0;
}

void DynamicDifficulty::UpdatePrelevelPowerupPLUODelta(ItemsTypes type) {
    if (const PowerupKind* powerup = FindPowerup(type)) powerupAdvantage += powerup->advantage;
}

float DynamicDifficulty::GetLag() const {
    // Above 0 the goals are behind the limit. With an offset of 0, 60 percent of the limit used
    // and 40 percent of the goals done, the lag is 20, which is over a threshold of 15 but not
    // over one of 22.
    const int offset = level.LC.percentLimitUsedOffset[static_cast<int>(level.playerSkillLevel)] + powerupAdvantage;
    return static_cast<float>(offset) + GetPercentLimitUsed() - level.goals->GetPercentTargetsCompleted(false);
}

bool DynamicDifficulty::IsLastPhase() const {
    // Moves are compared with the limit of the level text, not with what is left.
    return level.LC.limitType == LIMIT::TIME ? level.Limit < 2 : level.turn.moveID >= level.LC.limit;
}

RefillPlan DynamicDifficulty::UpdateDynamiDifficultyParams() {
    RefillPlan plan;
    if (level.Limit > dynamicDifficultyStopForLastN) {
        const int color = level.goals->GetItemColorPendingCollection();
        // A colour that the weights can't produce is never planned, even if a goal still needs it.
        if (color >= 0 && color < level.LC.colorLimit && level.newPieces->GetColProbBasedOnItemGenConfig(color) != 0)
            plan.colPendingCollection = color;
        if (level.turn.combo <= dynamicDifficultyOperatesOverNCombos) {
            const int skill = static_cast<int>(level.playerSkillLevel);
            const float lag = GetLag();
            if (lag > makeEasyThresholds[skill])
                plan.genFrom = plan.colPendingCollection < 0 ? GenFrom::MakeEasy : GenFrom::Specified;
            else if (lag < makeHardThresholds[skill])
                plan.genFrom = GenFrom::MakeHard;
        }
    }

    const auto maybeEnable = [&](PowerupSeeds& seeds, const SeedingLimits& limits) {
        // The order matters: the last phase overrides the plan. `Specified` has no chance of its
        // own and shares the one of `MakeEasy`.
        const float chance = IsLastPhase()                            ? limits.genProbLastMoveOrTime
                             : plan.genFrom == GenFrom::MakeHard      ? limits.genProbMakeHard
                             : plan.genFrom == GenFrom::ItemGenConfig ? limits.genProbMakeNeutral
                                                                      : limits.genProbMakeEasy;
        // Set anew for both kinds of seeds on each call, so no permission carries over from an
        // earlier plan. The chance is tried only if the limits allow a seed.
        seeds.currFallGen =
            seeds.CheckLimits(level.Board()) && Util::IsEventProbable(chance) && !level.goals->AllTargetsAchieved();
    };
    maybeEnable(level.newPieces->generator.powerups, level.LC.powup);
    maybeEnable(level.newPieces->generator.patterns, level.LC.powupPattern);
    return plan;
}

// Help is tried in steps: first the colour that a goal needs, then an easy colour, and at last the
// plain weights. If the first try fails, the second is a separate one with its own chance. Other
// plans pass through without a try.
GenFrom DynamicDifficulty::ChooseGenFrom(GenFrom planned, int nItemsGenerated) const {
    const auto helps = [&](const PerSkill& chances) {
        const auto chance = static_cast<float>(chances[static_cast<int>(level.playerSkillLevel)]);
        return Util::IsEventProbable(
            MakeEasyProbProcessDrop(chance, nItemsGenerated, BoardRules::Now().makeEasyDropFunc));
    };
    if (planned != GenFrom::Specified && planned != GenFrom::MakeEasy) return planned;
    if (planned == GenFrom::Specified && helps(level.LC.makeEasyTargetColorProb)) return planned;
    return helps(level.LC.makeEasyProb) ? GenFrom::MakeEasy : GenFrom::ItemGenConfig;
}

// Without generated pieces, the chance is unchanged on each curve. From 60, one piece leaves about
// 3.8 on the exponential curve, 55 on the cosine and 58 on the sine curve. The cosine first
// reaches 0 at 4 pieces, the sine at 8.
float MakeEasyProbProcessDrop(float prob, int nItemsGenerated, eMakeEasyProbDropFunc makeEasyDropFunc) {
    const float made = static_cast<float>(nItemsGenerated);
    if (makeEasyDropFunc == eMakeEasyProbDropFunc::Exponential)
        return std::max(prob / std::pow(makeEasyProbDropP2, made / makeEasyProbDropP1), 0.0f);
    const float angle = makeEasyProbDropP1 * made;
    // Without this, the sine curve would divide 0 by 0.
    if (angle == 0) return prob;
    return std::max(prob * (makeEasyDropFunc == eMakeEasyProbDropFunc::Cos ? std::cos(angle) : std::sin(angle) / angle),
                    0.0f);
}

}  // namespace brisklane
