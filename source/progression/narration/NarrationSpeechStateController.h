#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/motion/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "game/config/records/TaskSet.h"
#include "game/screen_parts/TypingTextEffect.h"

namespace brisklane {

enum class eSpeechState { None, StartSpeech, NextSpeech, EndSpeech };

// Stages a talk: who stands on the left and on the right, with which face, and what the one who speaks says. The
// other one is dimmed.
class NarrationSpeechStateController : public Component {
public:
    // Who can appear; each is the template narration/NAME.
    void InstantiateNPC(const std::vector<std::string>& names);
    void SetState(eSpeechState state, const NarrationSpeechInfo* info);
    // The next talk begins with a look at this place.
    void Announce(const std::string& place);
    // Everybody stands still and the text is written.
    bool IsAnimStateCompleted() const;
    // Called once, when the end of the talk has been shown.
    std::function<void()> Callback;

    WeakRef<SceneObject> leftNPC, rightNPC;
    WeakRef<Label> leftNCPName, rightNCPName;
    WeakRef<Label> placeName;
    WeakRef<TypingTextEffect> leftSpeechTxt, rightSpeechTxt;
    WeakRef<ClipPlayer> leftPanelAnim, rightPanelAnim;

    void Wake() override;

private:
    // What belongs to one half of the screen.
    struct Side {
        SceneObject& people;
        Label& name;
        TypingTextEffect& text;
        ClipPlayer& panel;
    };
    // A character with an expression; none when either is missing.
    struct Look {
        std::string name, expression;
        explicit operator bool() const { return !name.empty() && !expression.empty(); }
        bool operator==(const Look&) const = default;
    };
    Side SideOf(eSpeechAlignment side) const;
    static Look LookOf(const std::optional<NarrationSpeechInfo>& speech, eSpeechAlignment side);

    void StartSpeech(const NarrationSpeechInfo& info);
    void NextSpeech(const NarrationSpeechInfo& info);
    void EndSpeech();
    // After `staged` seconds a tap may go on.
    void SetTextLater(float delay, float staged);
    void SetText();
    void ClearTexts();

    // These answer after how many seconds, counted from now, the change is over.
    float Enter(eSpeechAlignment side, const Look& look, float delay, const Color& tint);
    float Leave(eSpeechAlignment side, const Look& look, float delay);
    float ChangeLook(eSpeechAlignment side, const Look& from, const Look& to, float delay, const Color& tint);
    void Speak(eSpeechAlignment side, const Look& look, float delay, float entered);
    void Tint(eSpeechAlignment side, const Look& look, float delay, const Color& tint);

    // Unless the talk goes on or ends before.
    void Later(float delay, std::function<void()> call);
    void PlayAnimation(ClipPlayer& player, const std::string& clip, float delay);
    void Begin(ClipPlayer& player, const std::string& clip);
    SceneObject* Person(eSpeechAlignment side, const std::string& name) const;
    SceneObject* Face(eSpeechAlignment side, const Look& look) const;

    std::optional<NarrationSpeechInfo> info;  // on the screen
    eSpeechState speechState = eSpeechState::None;
    bool isStaged = true;
    bool isAnnounced = false;
    int changes = 0;
    std::set<const ClipPlayer*> inSight;  // people and panels
};
BOOST_DESCRIBE_STRUCT(NarrationSpeechStateController, (Component),
                      (leftNPC, rightNPC, leftNCPName, rightNCPName, placeName, leftSpeechTxt, rightSpeechTxt,
                       leftPanelAnim, rightPanelAnim))

}  // namespace brisklane
