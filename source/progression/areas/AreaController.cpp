/*
 * Brings a mural into the saved state of its area, and animates changes to it. `Wake` loads the
 * status and sets the decorations that the area knows to built or not built.
 * `StartDecoraionPlacement` remembers one decoration in `building`, starts its clips and effects,
 * and schedules `DecorationBuildCompleted`, which sets the final state. The effects for arrival,
 * completion and replay act on the whole mural and run as routines or delayed calls; `isLit` is
 * the flag that stops the completion effect.
 */
#include "progression/areas/AreaController.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Image.h"
#include "engine/motion/Particles.h"
#include "engine/scene/Describe.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/DecorationMotion.h"
#include "progression/areas/DecorativeController.h"
#include "progression/areas/MuralManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaController);

namespace {

constexpr float settleSeconds = 0.5f;  // seconds after each animation
constexpr float timeForAPart = 0.2f;   // seconds that each part adds to the animation
constexpr float betweenParts = 0.1f;
constexpr float maxSpringSeconds = 1;  // until the last part of a decoration springs up, such as that of a long fence
constexpr float untilSparkles = 1;
constexpr const char* builtEffect = "effects/built";
constexpr const char* paintedEffect = "effects/graffiti_built";
constexpr const char* sparkle = "effects/sparkle";
constexpr const char* revealEffect = "effects/reveal";
// When many objects rise, those in the middle start first, and those at the edge of the screen last.
constexpr const char* riseClip = "rise";
constexpr float untilFirstRises = 0.4f;
constexpr float riseSeconds = 1.3f;
constexpr float maxGroundPivot = 0.06f;  // objects with a higher pivot don't stand on the ground

// For `PlaceWithOption`, only the unbuilt state is set here, by hiding every option. With `built`
// true the children stay as they are, because the type doesn't tell which option was chosen;
// `ShowDecoraion` picks it.
void SetBuilt(SceneObject& decoration, eTaskType type, bool built) {
    const auto showChild = [&decoration](std::size_t index, bool shown) {
        if (index < decoration.ChildCount()) decoration.Child(index).SetActive(shown);
    };
    switch (type) {
        case eTaskType::Place:
            return decoration.SetActive(built);
        case eTaskType::Remove:
            return decoration.SetActive(!built);
        case eTaskType::Replace:
            showChild(0, !built);
            showChild(1, built);
            return;
        case eTaskType::PlaceWithOption:
            for (std::size_t option = 0; !built && option < decoration.ChildCount(); ++option) showChild(option, false);
    }
}

}  // namespace

WeakRef<AreaController> AreaController::Instance() {
    return MuralManager::Instance() ? MuralManager::Instance()->Area() : nullptr;
}

void AreaController::Wake() {
    completedVfx = Object().FindDescendant("world_sprakle_vfx");
    if (completedVfx) completedVfx->SetActive(false);
    const WeakRef area = AreaManager::Instance().FindArea(areaName);
    if (!area) return;
    area->LoadStatus();
    for (const WeakRef<SceneObject>& decoration : decorations)
        if (const DecorationInfo* info = area->DecorationOfAsset(decoration->name))
            SetBuilt(*decoration, info->DecorationType, info->IsPlaced);
}

void AreaController::Start() {
    const WeakRef area = AreaManager::Instance().FindArea(areaName);
    // Only the mural at the hub sparkles, not the small pictures of areas.
    if (!area || Instance() != this) return;
    for (const DecorationInfo& info : area->DecorationList())
        if (info.IsPlaced && info.Sparkles() && info.DecorationType == eTaskType::Place) Sparkle(info.AssetName);
}

SceneObject* AreaController::GetDecoration(std::string_view assetName) const {
    const auto found = std::ranges::find_if(
        decorations, [assetName](const WeakRef<SceneObject>& one) { return one && one->name == assetName; });
    return found == decorations.end() ? nullptr : found->Get();
}

void AreaController::ShowDecoraion(std::string_view assetName, std::size_t option) {
    const SceneObject* decoration = GetDecoration(assetName);
    for (std::size_t index = 0; decoration && index < decoration->ChildCount(); ++index)
        decoration->Child(index).SetActive(index == option);
}

// --- building

float AreaController::StartDecoraionPlacement(const DecorationInfo& info) {
    // Kept for `DecorationBuildCompleted`, which runs later and takes no arguments; until then
    // `IsBuilding` is true.
    building = info;
    float time = settleSeconds;
    const char* effect = info.Sparkles() ? paintedEffect : builtEffect;
    if (SceneObject* decoration = GetDecoration(info.AssetName)) {
        ClipPlayer& player = PlayerOf(*decoration);
        switch (info.DecorationType) {
            case eTaskType::Remove:
                time += player.Length(removeClip);
                player.Play(removeClip);
                PlayEffectOn(*decoration, "effects/" + removeClip, Object());
                break;
            case eTaskType::Replace:
                for (const auto& look : decoration->Children()) look->SetActive(true);
                time += player.Length(replaceClip);
                // Do this before the clip starts, because the new look is flat on the ground at first.
                if (decoration->ChildCount() > 1) {
                    PlayEffectOn(decoration->Child(1), effect, Object());
                    Rise(decoration->Child(1), revealEffect);
                }
                player.Play(replaceClip);
                break;
            case eTaskType::Place:
                // A clip of 1 second and 5 parts give 0.5 + 1 + 5 * 0.2 = 2.5 seconds. `Appear`
                // starts the parts only 0.1 seconds apart, so the last clip runs from about 0.4 to
                // 1.4 and ends well before that.
                time += player.Length(spawnClip) + timeForAPart * static_cast<float>(PartsOf(*decoration).size());
                StartRoutine(Appear(decoration, effect));
                break;
            case eTaskType::PlaceWithOption:
                // Options count from 1 and children from 0; an option of 0 also leads to the first
                // child.
                ShowDecoraion(info.AssetName, static_cast<std::size_t>(std::max(info.Option - 1, 0)));
                break;
        }
    }
    // Scheduled even if the mural has no such decoration, so that `building` is cleared in that
    // case too.
    CallLater(time, [this] { DecorationBuildCompleted(); });
    // The player waits one second longer than the build takes, which is when sparkles start on
    // decorations that have them.
    return time + 1;
}

void AreaController::Rise(const SceneObject& whole, const char* effect) {
    std::vector<Image*> pictures;
    for (const auto& child : whole.Children()) child->CollectInChildren(pictures);
    std::erase_if(pictures, [](const Image* one) { return one->Object().GetRect().pivot.y > maxGroundPivot; });
    if (pictures.empty()) return;
    const auto away = [&whole](const Image* one) { return std::abs(whole.ToLocal(one->Object().WorldPosition()).x); };
    const float nearest = away(*std::ranges::min_element(pictures, {}, away));
    // With half a width of 500 and the nearest object 20 from the middle, an object at 260 starts
    // after 0.4 + 1.3 * 240 / 480 = 1.05 seconds. The lower limit of 1 prevents a division by zero
    // and negative delays.
    const float seconds =
        riseSeconds / std::max(Object().LocalRect().size.x / 2 - nearest, 1.0f);  // per unit of distance
    for (const Image* picture : pictures) {
        SceneObject& part = picture->Object();
        // The clip's pose is applied now, because objects far from the middle can wait more than a
        // second until the clip plays.
        PlayerOf(part).Sample(riseClip);
        CallLater(untilFirstRises + seconds * (away(picture) - nearest), [this, part = WeakRef(&part), effect] {
            if (!part) return;
            PlayerOf(*part).Play(riseClip);
            if (effect) PlayEffectOn(*part, effect, Object());
        });
    }
}

Routine AreaController::Appear(WeakRef<SceneObject> decoration, const char* effect) {
    const std::vector<WeakRef<SceneObject>> parts = PartsOf(*decoration);
    // The parts are hidden before the decoration is activated, so that they don't all show at
    // once. If the first part is the decoration itself, there are no separate parts to hide.
    if (parts.front() != decoration)
        for (const WeakRef<SceneObject>& part : parts) part->SetActive(false);
    decoration->SetActive(true);
    for (const WeakRef<SceneObject>& part : parts) {
        part->SetActive(true);
        PlayEffectOn(*part, effect, Object());
        PlayerOf(*part).Play(spawnClip);
        co_await Seconds(betweenParts);
    }
}

void AreaController::DecorationBuildCompleted() {
    // If this is called before the timer ends, the timer's own call finds `building` empty and
    // does nothing.
    if (!building) return;
    const DecorationInfo built = *std::exchange(building, {});
    if (SceneObject* decoration = GetDecoration(built.AssetName)) {
        // The clip is stopped first, so that it can't change the object after the final state is
        // set.
        PlayerOf(*decoration).Stop();
        SetBuilt(*decoration, built.DecorationType, true);
    }
    if (built.Sparkles()) CallLater(untilSparkles, [this, name = built.AssetName] { Sparkle(name); });
}

void AreaController::Sparkle(std::string assetName) {
    SceneObject* decoration = GetDecoration(assetName);
    if (!decoration) return;
    for (const WeakRef<SceneObject>& part : PartsOf(*decoration))
        if (part->IsActive()) PlayEffectOn(*part, sparkle, Object());
}

// --- the whole area

void AreaController::PlayArrival() { Rise(Object()); }

void AreaController::ShowFinished() {
    const WeakRef area = AreaManager::Instance().FindArea(areaName);
    for (const WeakRef<SceneObject>& decoration : decorations) {
        const DecorationInfo* info = area ? area->DecorationOfAsset(decoration->name) : nullptr;
        if (!info) continue;
        // The chosen option has to be shown by its number, because `SetBuilt` leaves the options
        // alone when `built` is true.
        if (info->DecorationType == eTaskType::PlaceWithOption)
            ShowDecoraion(info->AssetName, static_cast<std::size_t>(std::max(info->Option - 1, 0)));
        else
            SetBuilt(*decoration, info->DecorationType, true);
    }
}

void AreaController::AreaCompletionEffectStart() {
    SoundBase::PlayLoopContinuous(&SoundBase::AreaCompletionShimmer);
    // Set before the routine starts, because the routine ends as soon as it finds this false.
    isLit = true;
    if (completedVfx) completedVfx->SetActive(true);
    StartRoutine(LightUp());
}

Routine AreaController::LightUp() {
    while (isLit && !decorations.empty()) {
        for (const WeakRef<SceneObject>& decoration : decorations) {
            for (const WeakRef<SceneObject>& part : PartsOf(*decoration)) {
                // Checked again for each part, because the effect can be ended during a wait in
                // the middle of a round.
                if (!isLit) co_return;
                if (!part->IsActive()) continue;
                PlayEffectOn(*part, builtEffect, Object());
                co_await Seconds(betweenParts);
            }
            // Without this wait, a round in which no part is active would never pause, and the
            // loop would block the game. The check for an empty list above prevents the same.
            co_await EndOfFrame();
        }
    }
}

void AreaController::AreaCompletionEffectEnd() {
    isLit = false;
    if (completedVfx) completedVfx->SetActive(false);
    SoundBase::StopLoopContinuous();
    if (MusicBase* music = MusicBase::Instance().Get()) music->Play(music->ExternalBg, true);
}

void AreaController::LoadCompletedProject() { StartRoutine(SpringUp()); }

Routine AreaController::SpringUp() {
    const WeakRef area = AreaManager::Instance().FindArea(areaName);
    if (!area) co_return;
    std::vector<WeakRef<SceneObject>> inOrder;
    for (const DecorationInfo& info : area->DecorationList()) {
        SceneObject* decoration = GetDecoration(info.AssetName);
        // Decorations of type `Remove` are gone in a completed area, so there is nothing to spring
        // up.
        if (!decoration || info.DecorationType == eTaskType::Remove) continue;
        // Flat things stay, such as the deck of the pier, on which the gardener already stands.
        if (!decoration->GetInChildren<DecorativeController>()) continue;
        // All are hidden first, and then return in the order of the area's list, not in that of
        // `decorations`.
        decoration->SetActive(false);
        inOrder.push_back(decoration);
    }
    co_await Seconds(untilFirstRises);
    for (const WeakRef<SceneObject>& decoration : inOrder) {
        decoration->SetActive(true);
        std::vector<DecorativeController*> parts;
        decoration->CollectInChildren(parts);
        // With 4 parts the step is 0.2 seconds, with 20 parts it is 0.05, so the last part starts
        // less than a second after the first.
        const float step = std::min(timeForAPart, maxSpringSeconds / static_cast<float>(parts.size()));
        float delay = 0;
        for (DecorativeController* part : parts) part->Activate(std::exchange(delay, delay + step));
        // The next decoration follows after 0.1 seconds, even if parts of this one are still
        // waiting for their delay.
        co_await Seconds(betweenParts);
    }
    co_await Seconds(2);
    if (completedVfx) completedVfx->SetActive(true);
}

}  // namespace brisklane
