/*
 * Reads a figure into a shared plan, builds a private object tree from it, and animates, dresses
 * and draws that tree. The tree must exist before a track or skin touches it, so Wake, Begin and
 * SetSkin call Build, which returns at once if the plan is the same. Move advances the tracks from
 * low to high, so that higher ones write last, and starts queued animations. Draw goes through
 * `parts`, which point to the renderers in the tree.
 */
#include "engine/motion/Skeleton.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/PlanCache.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"

namespace engine {

// The content of a figure file. It is constant and shared, so skeletons with the same figure use
// the same clips.
struct SkeletonPlan {
    std::string file;
    struct Setting {
        std::string object, property, value;
    };
    // An added element around the top objects of the file, so that they are built below one common
    // root.
    Markup joints;
    std::map<std::string, std::vector<Setting>> skins;
    std::map<std::string, std::shared_ptr<const AnimationClip>> animations;
};

namespace {

// If this throws, the cache logs the error and uses an empty plan, so a file is taken as a whole
// or not at all.
SkeletonPlan ReadPlan(const std::string& file, const Markup& markup) {
    SkeletonPlan plan{file, {"object", {}, {}, markup.file, markup.line}, {}, {}};
    for (const Markup& child : markup.children) {
        const std::string* name = child.Find("name");
        if (child.name == "object") {
            plan.joints.children.push_back(child);
        } else if (child.name == "animation") {
            auto clip = std::make_shared<const AnimationClip>(AnimationClip::Read(child));
            // The same clip is stored under each of its names. If a name occurs again, the later
            // clip replaces the earlier one.
            for (const std::string& each : SplitList(clip->name)) plan.animations[each] = clip;
        } else if (child.name == "skin" && name) {
            // Skins of the same name are joined into one list, in the order of the file.
            auto& skin = plan.skins[*name];
            for (const Markup& set : child.children) {
                const std::string* object = set.Find("object");
                for (const auto& [property, value] : set.attributes)
                    if (property != "object") skin.push_back({object ? *object : std::string(), property, value});
            }
        } else {
            throw MarkupError(
                child, "no \"" + child.name + "\" here; " + Suggest(child.name, {"object", "skin", "animation"}));
        }
    }
    return plan;
}

PlanCache<SkeletonPlan> plans("figure");

std::shared_ptr<const SkeletonPlan> FindPlan(const std::string& name) {
    // The empty plan needs the name too. Otherwise Plan would see a difference at each access and
    // search again.
    return plans.Find(name, ReadPlan, [&name] { return SkeletonPlan{name, {"object", {}, {}, nullptr, 0}, {}, {}}; });
}

}  // namespace

const SkeletonPlan& Skeleton::Plan() const {
    // `figure` is a public field and may change at any time, so it is compared at each access.
    if (!plan || plan->file != figure) plan = FindPlan(figure);
    return *plan;
}

void Skeleton::Build() {
    const SkeletonPlan* current = &Plan();
    if (built == current) return;
    // Set this before building, so that a figure that fails is not built again at every call.
    built = current;
    // `parts` points into `joints`, so both must be replaced together.
    parts.clear();
    joints = std::make_unique<SceneObject>("figure " + figure, nullptr);
    try {
        BuildObject(Plan().joints, joints.get());
    } catch (const std::exception& error) {
        LogError("The figure \"{}\" can't be built: {}", figure, error.what());
        // Begin and SetSkin use the first child of `joints`, so there must be one even after a
        // failure.
        if (joints->ChildCount() == 0) SceneObject::Create("nothing", joints.get());
    }
    std::vector<SpriteRenderer*> renderers;
    joints->CollectInChildren(renderers, true);
    // Parts of equal order stay as they were collected. An arm of order -1 comes before a body of
    // order 0, and is drawn behind it.
    std::ranges::stable_sort(renderers, {}, &SpriteRenderer::order);
    for (SpriteRenderer* renderer : renderers) parts.push_back({renderer, LookOf(*renderer), LookOf(*renderer)});
}

void Skeleton::Wake() {
    AnimatedGraphic::Wake();
    Build();
    if (!skin.empty()) SetSkin(std::string(skin));
}

void Skeleton::Enabled() {
    AnimatedGraphic::Enabled();
    if (!animation.empty()) Play(animation, true);
}

// --- animations

std::shared_ptr<const AnimationClip> Skeleton::Find(const std::string& name) const {
    const auto found = Plan().animations.find(name);
    return found == Plan().animations.end() ? AnimationClip::Missing(figure + ": " + name) : found->second;
}

bool Skeleton::Has(const std::string& name) const { return Plan().animations.contains(name); }
float Skeleton::Length(const std::string& name) const { return Find(name)->Length(); }

void Skeleton::Begin(Track& track, const std::string& name, bool loop) {
    Build();
    // Stopping a clip takes back just its pose. Sprites, colors and hidden parts are reset here,
    // before Start reads them as the beginning of the blend. Higher tracks don't reset them,
    // because track 0 may be using them.
    if (&track == &tracks[0])
        for (const Part& part : parts) Show(*part.renderer, part.dressed);
    track.name = name;
    track.waited = 0;
    // If time stands still, don't fade, but show the first pose at once.
    track.playback.Start(Find(name), *joints->Children().front(), timeScale > 0 ? mix : 0, &Object());
    // Start takes the looping from the clip, so this must come after it.
    track.playback.SetLooping(loop);
}

float Skeleton::Play(const std::string& name, bool loop, int track) {
    // `at` throws if the track is not between 0 and 3.
    Track& one = tracks.at(track);
    one.next.clear();
    Begin(one, name, loop);
    return Length(name);
}

float Skeleton::Queue(const std::string& name, bool loop, float delay, int track) {
    Track& one = tracks.at(track);
    if (!one.playback.Current()) {
        // Without an animation, there is no end to wait for.
        Begin(one, name, loop);
    } else {
        one.next.push_back({name, loop, delay});
        one.playback.SetLooping(false);
    }
    return Length(name);
}

void Skeleton::Clear(int track) {
    Track& one = tracks.at(track);
    one.next.clear();
    // Sprites and colors that the track has changed remain until track 0 starts an animation or a
    // skin is set.
    one.playback.Clear();
    one.name.clear();
}

const std::string& Skeleton::Current(int track) const { return tracks.at(track).name; }
float Skeleton::Time(int track) const { return tracks.at(track).playback.Time(); }
bool Skeleton::IsLooping(int track) const { return tracks.at(track).playback.IsLooping(); }
bool Skeleton::IsComplete(int track) const {
    const Playback& playback = tracks.at(track).playback;
    return playback.Current() && !playback.IsPlaying();
}

void Skeleton::Move(float seconds) {
    // Fades, calls and the delays in the queue all follow the scaled time.
    seconds *= timeScale;
    for (Track& track : tracks) {
        if (!track.playback.Current()) continue;
        track.playback.Advance(seconds);
        if (track.playback.IsPlaying() || track.next.empty()) continue;
        // This is a copy, because pop_front destroys the entry before its name is used.
        const Next next = track.next.front();
        if (track.waited >= next.delay) {
            track.next.pop_front();
            // A loop would never let the queue go on, so an entry loops just if it is the last. If
            // a loop is queued and another animation after it, the loop plays once.
            Begin(track, next.name, next.loop && track.next.empty());
        }
        track.waited += seconds;
    }
}

// --- sprites

Skeleton::Look Skeleton::LookOf(const SpriteRenderer& renderer) {
    return {renderer.sprite, renderer.color, renderer.Object().IsActiveSelf()};
}

void Skeleton::Show(SpriteRenderer& renderer, const Look& look) {
    renderer.sprite = look.sprite;
    renderer.color = look.color;
    renderer.Object().SetActive(look.active);
}

bool Skeleton::SetSkin(const std::string& name) {
    Build();
    const auto found = Plan().skins.find(name);
    if (found == Plan().skins.end()) {
        LogWarning("The figure \"{}\" has no skin \"{}\"", figure, name);
        return false;
    }
    skin = name;
    // Go back to the look without a skin first, or sprites that the new skin doesn't mention would
    // stay from the last one.
    for (const Part& part : parts) Show(*part.renderer, part.own);
    SceneObject& root = *joints->Children().front();
    for (const SkeletonPlan::Setting& setting : found->second) {
        SceneObject* object = root.FindDescendant(setting.object);
        const Property property = object ? Property(*object, setting.property) : Property();
        if (property)
            property.SetText(setting.value);
        else
            LogWarning("The skin \"{}\" can't set \"{}\" of {}", name, setting.property, setting.object);
    }
    // Begin returns to this look whenever track 0 starts an animation.
    for (Part& part : parts) part.dressed = LookOf(*part.renderer);
    return true;
}

void Skeleton::Draw(Painter& painter, const Affine& toWorld, float alpha) {
    for (const Part& part : parts) {
        const SpriteRenderer& renderer = *part.renderer;
        bool isShown = true;
        // One hidden object hides everything below it. The walk stops at `joints`, which has no
        // parent and is not asked itself.
        for (const SceneObject* at = &renderer.Object(); at->Parent() && isShown; at = at->Parent())
            isShown = at->IsActiveSelf();
        if (!isShown) continue;
        // The alphas are multiplied: 0.8 of the sprite, 0.5 of the skeleton and 0.5 from the
        // caller give 0.2.
        const Color shown{renderer.color.r * color.r, renderer.color.g * color.g, renderer.color.b * color.b,
                          renderer.color.a * color.a * alpha};
        if (shown.a > 0)
            painter.Add(renderer.sprite, toWorld * renderer.Object().WorldTransform(), ToPaint(shown),
                        renderer.additive ? Blend::Additive : Blend::Normal);
    }
}

DESCRIBE_COMPONENT(Skeleton);

}  // namespace engine
