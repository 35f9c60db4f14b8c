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

// Shows a dialogue: the characters on the left and right, their expressions, and the speaker's text. The other
// character is dimmed. Each speech begins with the speaker's voice, which is the sound voice_NAME.
class NarrationSpeechStateController : public Component {
public:
    // Creates the characters that can appear, from the templates narration/NAME.
    void InstantiateNPC(const std::vector<std::string>& names);
    void SetState(eSpeechState state, const NarrationSpeechInfo* info);
    void Announce(const std::string& place);
    // True when all animations have finished and the text is complete.
    bool IsAnimStateCompleted() const;
    // Called once, when the dialogue has left the screen.
    std::function<void()> Callback;

    WeakRef<SceneObject> leftNPC, rightNPC;
    WeakRef<Label> leftNCPName, rightNCPName;
    WeakRef<Label> placeName;
    WeakRef<TypingTextEffect> leftSpeechTxt, rightSpeechTxt;
    WeakRef<ClipPlayer> leftPanelAnim, rightPanelAnim;

    void Wake() override;

private:
    struct Side {
        SceneObject& people;
        Label& name;
        TypingTextEffect& text;
        ClipPlayer& panel;
    };
    // A character with an expression. False if either is missing.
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
    // Shows the text after `delay` seconds. After `staged` seconds, the voice is heard, and a tap may show the next
    // speech.
    void SetTextLater(float delay, float staged);
    void SetText();
    void ClearTexts();

    // `Enter`, `Leave` and `ChangeLook` return after how many seconds from now the next animation may start.
    float Enter(eSpeechAlignment side, const Look& look, float delay, const Color& tint);
    float Leave(eSpeechAlignment side, const Look& look, float delay);
    float ChangeLook(eSpeechAlignment side, const Look& from, const Look& to, float delay, const Color& tint);
    void Speak(eSpeechAlignment side, const Look& look, float delay, float entered);
    void Tint(eSpeechAlignment side, const Look& look, float delay, const Color& tint);

    // Doesn't call back if the dialogue continues or ends before that.
    void CallUnlessChanged(float delay, std::function<void()> call);
    void PlayAnimation(ClipPlayer& player, const std::string& clip, float delay);
    void Begin(ClipPlayer& player, const std::string& clip);
    SceneObject* Person(eSpeechAlignment side, const std::string& name) const;
    SceneObject* Face(eSpeechAlignment side, const Look& look) const;

    std::optional<NarrationSpeechInfo> info;
    eSpeechState speechState = eSpeechState::None;
    bool isStaged = true;
    bool isAnnounced = false;
    int changes = 0;
    std::set<const ClipPlayer*> visibleParts;  // visible characters and panels
};
BOOST_DESCRIBE_STRUCT(NarrationSpeechStateController, (Component),
                      (leftNPC, rightNPC, leftNCPName, rightNCPName, placeName, leftSpeechTxt, rightSpeechTxt,
                       leftPanelAnim, rightPanelAnim))

}  // namespace brisklane
