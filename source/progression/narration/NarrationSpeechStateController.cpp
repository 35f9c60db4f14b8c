/*
 * Stages speeches on a left and a right side, each with its people, name, text and panel.
 * StartSpeech brings the characters in, NextSpeech changes what differs from `info`, the speech on
 * stage, and EndSpeech sends away what is visible. They add up clip lengths to find when each step
 * is due. Each new state raises `changes`, which cancels the steps that CallUnlessChanged still
 * has waiting. The last steps set the text, allow taps, and at the end of a dialogue run
 * `Callback`.
 */
#include "progression/narration/NarrationSpeechStateController.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(NarrationSpeechStateController);

namespace {

constexpr Color speaking{1, 1, 1, 1};
constexpr Color listening{0.8f, 0.8f, 0.8f, 1};
constexpr float tintSeconds = 0.25f;
// At the end of the opening, the panel grows for this many seconds while its text appears.
constexpr float panelGrowSeconds = 0.16f;

eSpeechAlignment Other(eSpeechAlignment side) {
    return side == eSpeechAlignment::Left ? eSpeechAlignment::Right : eSpeechAlignment::Left;
}

// Begin relies on this to keep `visibleParts` right, so another clip that takes something off the
// screen has to be added here.
bool IsLeaving(std::string_view clip) { return clip == "out" || clip == "speech_panel_out"; }

// Shows only this face, and the one that it replaces.
void ShowOnly(SceneObject& face, const SceneObject* replaced = nullptr) {
    for (const auto& each : face.Parent()->Children()) each->SetActive(each.get() == &face || each.get() == replaced);
}

void FadeOut(SceneObject& face) {
    Tween::StopAll(face);
    Tween::Tint(face, {1, 1, 1, 0}, tintSeconds, {.end = [face = WeakRef(&face)] { face->SetActive(false); }});
}

}  // namespace

void NarrationSpeechStateController::Wake() {
    ClearTexts();
    for (const eSpeechAlignment side : {eSpeechAlignment::Left, eSpeechAlignment::Right})
        SideOf(side).panel.Sample("speech_panel_in");
}

void NarrationSpeechStateController::InstantiateNPC(const std::vector<std::string>& names) {
    for (const eSpeechAlignment side : {eSpeechAlignment::Left, eSpeechAlignment::Right}) {
        SceneObject& people = SideOf(side).people;
        // The players are about to be destroyed with their characters, and `visibleParts` would
        // otherwise keep entries for them.
        for (const auto& person : people.Children()) visibleParts.erase(person->Get<ClipPlayer>());
        while (people.ChildCount() > 0) people.Child(0).Destroy();
        // Creates each character on both sides, so that it can appear on either. A name without a
        // template is left out.
        for (const std::string& name : names) {
            const WeakRef<SceneObject> person = CreateFromTemplate("narration/" + name, &people);
            if (!person) continue;
            person->name = name;
            // Faces stay hidden until Enter or ChangeLook picks one.
            for (const auto& face : person->Child(0).Children()) face->SetActive(false);
        }
    }
}

bool NarrationSpeechStateController::IsAnimStateCompleted() const {
    return isStaged && leftSpeechTxt->IsTypingCompleted() && rightSpeechTxt->IsTypingCompleted();
}

void NarrationSpeechStateController::Announce(const std::string& place) {
    placeName->text = place;
    isAnnounced = true;
}

// --- the parts of the stage

NarrationSpeechStateController::Side NarrationSpeechStateController::SideOf(eSpeechAlignment side) const {
    return side == eSpeechAlignment::Left ? Side{*leftNPC, *leftNCPName, *leftSpeechTxt, *leftPanelAnim}
                                          : Side{*rightNPC, *rightNCPName, *rightSpeechTxt, *rightPanelAnim};
}

NarrationSpeechStateController::Look NarrationSpeechStateController::LookOf(
    const std::optional<NarrationSpeechInfo>& speech, eSpeechAlignment side) {
    if (!speech) return {};
    const Look look = side == eSpeechAlignment::Left ? Look{speech->LeftNPCName, speech->LeftNPCExpression}
                                                     : Look{speech->RightNPCName, speech->RightNPCExpression};
    // Turns any look that counts as empty into the same empty value, so that leftover fields can't
    // make two empty looks differ in ChangeLook.
    return look ? look : Look();
}

SceneObject* NarrationSpeechStateController::Person(eSpeechAlignment side, const std::string& name) const {
    return name.empty() ? nullptr : SideOf(side).people.Find(name);
}

// If the character doesn't have the expression, returns its first one.
SceneObject* NarrationSpeechStateController::Face(eSpeechAlignment side, const Look& look) const {
    const SceneObject* person = Person(side, look.name);
    if (!person || person->Child(0).ChildCount() == 0) return nullptr;
    SceneObject* face = person->Child(0).Find(look.expression);
    return face ? face : &person->Child(0).Child(0);
}

// --- movements

void NarrationSpeechStateController::CallUnlessChanged(float delay, std::function<void()> call) {
    // Remembers `changes` as it is now. If it is 5 here and SetState raises it to 6 before the
    // delay is over, the call is dropped.
    CallLater(delay, [this, call = std::move(call), change = changes] {
        if (change == changes) call();
    });
}

void NarrationSpeechStateController::PlayAnimation(ClipPlayer& player, const std::string& clip, float delay) {
    // Begins within this call, so `visibleParts` is already up to date when it returns.
    if (delay <= 0) return Begin(player, clip);
    CallUnlessChanged(delay, [this, player = WeakRef(&player), clip] {
        if (player) Begin(*player, clip);
    });
}

// Updates `visibleParts` when a clip really begins, not when it is scheduled. EndSpeech depends on
// this to tell characters on the stage from those still waiting to enter.
void NarrationSpeechStateController::Begin(ClipPlayer& player, const std::string& clip) {
    if (IsLeaving(clip))
        visibleParts.erase(&player);
    else
        visibleParts.insert(&player);
    player.Play(clip);
}

// Returns the time at which the character has arrived, or `delay` if there is no face to show, so
// that callers can chain movements. A listener comes in brightly lit and darkens only after
// arriving.
float NarrationSpeechStateController::Enter(eSpeechAlignment side, const Look& look, float delay, const Color& tint) {
    SceneObject* person = Person(side, look.name);
    SceneObject* face = Face(side, look);
    if (!face) return delay;
    ClipPlayer& player = person->Need<ClipPlayer>();
    ShowOnly(*face);
    Tween::StopAll(*face);
    Tween::Tint(*face, speaking, 0);
    player.Sample("in");  // still off the screen
    PlayAnimation(player, "in", delay);
    const float end = delay + player.Length("in");
    if (tint != speaking) Tint(side, look, end, tint);
    return end;
}

float NarrationSpeechStateController::Leave(eSpeechAlignment side, const Look& look, float delay) {
    SceneObject* person = Person(side, look.name);
    if (!person) return delay;
    ClipPlayer& player = person->Need<ClipPlayer>();
    PlayAnimation(player, "out", delay);
    return delay + player.Length("out");
}

// Returns the time at which the new look is in place. If one character replaces another, both
// clips count: a delay of 0.5, an exit of 0.4 and an entrance of 0.6 seconds give 1.5. Returns 0
// if nothing changes or the side just becomes empty, so nothing waits for that.
float NarrationSpeechStateController::ChangeLook(eSpeechAlignment side, const Look& from, const Look& to, float delay,
                                                 const Color& tint) {
    if (from == to) return 0;
    if (!from) return Enter(side, to, delay, tint);
    if (!to) {
        Leave(side, from, delay);
        return 0;
    }
    if (from.name != to.name) return Enter(side, to, Leave(side, from, delay), tint);
    // Two different expressions can lead to the same face, because Face falls back to the first
    // one. Then there is nothing to fade.
    if (SceneObject* old = Face(side, from), *face = Face(side, to); face && old != face) {
        Tween::StopAll(*face);
        Tween::Tint(*face, tint, 0);
        // Keeps the old face active, or it would vanish at once instead of fading out over the new
        // one.
        ShowOnly(*face, old);
        if (old) FadeOut(*old);
    }
    return delay;
}

void NarrationSpeechStateController::Tint(eSpeechAlignment side, const Look& look, float delay, const Color& tint) {
    if (SceneObject* face = Face(side, look)) Tween::Tint(*face, tint, tintSeconds, {.delay = delay});
}

// The panel and the text come in at `delay`, and the character starts to speak at `entered`. Taps
// can't continue before `entered`.
void NarrationSpeechStateController::Speak(eSpeechAlignment side, const Look& look, float delay, float entered) {
    const Side stage = SideOf(side);
    stage.name.text = look.name;
    PlayAnimation(stage.panel, "speech_panel_in", delay);
    if (SceneObject* person = Person(side, look.name)) PlayAnimation(person->Need<ClipPlayer>(), "speak", entered);
    SetTextLater(delay, entered);
}

// --- the states

void NarrationSpeechStateController::SetState(eSpeechState state, const NarrationSpeechInfo* next) {
    isStaged = false;
    // Cancels what the previous state still had planned, such as a text that hasn't appeared yet.
    ++changes;
    speechState = state;
    if (state == eSpeechState::EndSpeech || !next) return EndSpeech();
    ClearTexts();
    if (!LookOf(*next, next->SpeechAlignment)) {
        isStaged = true;  // there is no speaker, so a tap may continue
    } else if (!info) {
        // Chosen by what is on the stage, not by `state`: after a first speech without a speaker,
        // `info` is still empty, and the next speech arrives here as well.
        StartSpeech(*next);
    } else {
        NextSpeech(*next);
    }
}

void NarrationSpeechStateController::StartSpeech(const NarrationSpeechInfo& next) {
    const eSpeechAlignment side = next.SpeechAlignment, other = Other(side);
    const Look speaker = LookOf(next, side), listener = LookOf(next, other);
    ClipPlayer& own = Object().Need<ClipPlayer>();
    float time = 0;
    // Other states get here without the opening clip, so the characters enter at time 0.
    if (speechState == eSpeechState::StartSpeech) {
        // Uses up the announcement, so only one opening shows the place.
        const std::string opening = std::exchange(isAnnounced, false) ? "arrive" : "start_speech";
        own.Play(opening);
        time = own.Length(opening);
    }
    if (listener) Enter(other, listener, time, listening);
    const float entered = Enter(side, speaker, time, speaking);
    // With an opening of 1 second, the panel starts at 1 - 0.16 = 0.84 while the characters enter
    // at 1. Without an opening, `max` prevents a start at -0.16.
    Speak(side, speaker, std::max(time - panelGrowSeconds, 0.0f), entered);
    info = next;
}

void NarrationSpeechStateController::NextSpeech(const NarrationSpeechInfo& next) {
    const eSpeechAlignment side = next.SpeechAlignment, other = Other(side);
    const Look speaker = LookOf(next, side), listener = LookOf(next, other), before = LookOf(info, side);
    const float listenerTime = ChangeLook(other, LookOf(info, other), listener, 0, listening);
    const bool sideChanges = info->SpeechAlignment != side;

    float time;
    if (sideChanges) {
        ClipPlayer& oldPanel = SideOf(other).panel;
        PlayAnimation(oldPanel, "speech_panel_out", 0);
        // The new panel waits for both lengths: 0.6 seconds for the change and 0.3 for the old
        // panel give 0.9. If the speaker is already there with the same expression, the change
        // counts as 0 and 0.3 remains.
        time = ChangeLook(side, before, speaker, 0, speaking) + oldPanel.Length("speech_panel_out");
        Speak(side, speaker, time, time);
        // ChangeLook doesn't touch a character whose look stays the same, so the roles are swapped
        // here: the former listener lights up as the former speaker darkens.
        Tint(side, speaker, time, speaking);
        if (listener) Tint(other, listener, time, listening);
    } else {
        // Only a speaker on the right waits for the changes on the other side.
        time = side == eSpeechAlignment::Right ? listenerTime : 0;
        const bool personChanges = before.name != speaker.name;
        if (personChanges) PlayAnimation(SideOf(side).panel, "speech_panel_out", time);
        // ChangeLook returns 0 for an unchanged speaker; without `max`, the text would no longer
        // wait for the listener.
        time = std::max(time, ChangeLook(side, before, speaker, time, speaking));
        // The same person keeps the panel and the name, and only the text is replaced.
        if (personChanges)
            Speak(side, speaker, time, time);
        else
            SetTextLater(time, time);
    }
    // Replaced last, because the comparisons above need the speech that was on the stage before.
    info = next;
}

void NarrationSpeechStateController::EndSpeech() {
    // Include characters that were about to be replaced. Characters that haven't appeared yet don't need to leave.
    ClipPlayer& own = Object().Need<ClipPlayer>();
    float time = own.Length("end_speech");
    for (const eSpeechAlignment side : {eSpeechAlignment::Left, eSpeechAlignment::Right}) {
        const Side stage = SideOf(side);
        // A panel that is already on its way out is no longer in `visibleParts`, so it isn't sent
        // out twice.
        if (visibleParts.contains(&stage.panel)) PlayAnimation(stage.panel, "speech_panel_out", 0);
        for (const auto& person : stage.people.Children())
            if (visibleParts.contains(person->Get<ClipPlayer>()))
                time = std::max(time, Leave(side, {person->name, ""}, 0));
    }
    own.Play("end_speech");
    // Without `info`, the steps scheduled below set no text and play no voice, and the next
    // dialogue begins with StartSpeech again.
    info.reset();
    // Waits for the slowest part: with 0.5 seconds for the closing clip and 0.7 for an exit, the
    // callback runs at 0.7.
    SetTextLater(time, time);
}

// --- dialogue

void NarrationSpeechStateController::ClearTexts() {
    leftSpeechTxt->SetText("");
    rightSpeechTxt->SetText("");
}

void NarrationSpeechStateController::SetTextLater(float delay, float staged) {
    CallUnlessChanged(delay, [this] { SetText(); });
    CallUnlessChanged(staged, [this] {
        isStaged = true;
        if (info) SoundBase::PlayOneShot(AudioClip("voice_" + LookOf(info, info->SpeechAlignment).name));
    });
}

void NarrationSpeechStateController::SetText() {
    ClearTexts();
    if (info) SideOf(info->SpeechAlignment).text.SetText(LanguageManager::Instance().GetTextFromID(info->SpeechTextId));
    if (speechState != eSpeechState::EndSpeech) return;
    // Emptied before the call, because the callback may start the next dialogue, and
    // NarrationController ignores that while `Callback` is set.
    if (const auto callback = std::exchange(Callback, {})) callback();
}

}  // namespace brisklane
