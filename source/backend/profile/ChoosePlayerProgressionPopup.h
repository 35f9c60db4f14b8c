#pragma once

#include <functional>

#include "backend/profile/ProfileMerge.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

enum class ProgressionType {
    Server,
    Local,
    Undecided,  // "Not now"
};

class ProgressionCard : public Component {
public:
    WeakRef<TextBrisklane> place, level;
    WeakRef<Label> coins, supplies;
    WeakRef<Toggle> toggle;

    void Show(const PlayerProgress& progress);
};
BOOST_DESCRIBE_STRUCT(ProgressionCard, (Component), (place, level, coins, supplies, toggle))

// Asks the player which progress to keep: the one on the server or the one on this device. Stays above all screens,
// even if the scene changes, until the player has chosen.
class ChoosePlayerProgressionPopup : public SceneInstance<ChoosePlayerProgressionPopup, Duplicate::DestroyOldObject> {
public:
    using Callback = std::function<void(ProgressionType)>;
    static void Show(const PlayerProgress& server, const PlayerProgress& local, Callback callback);
    // Call it after `Show` if the account is new, and the progress on this device belongs to another one.
    void OfferNewGame();

    WeakRef<TextBrisklane> title, message;
    WeakRef<ProgressionCard> server, local;
    WeakRef<SceneObject> continueButton, disabledButton, notNowButton;
    // True if the progress on this device belongs to another account. That account keeps it as far as it was uploaded.
    bool isLocalForeign = false;
    bool isLocalUploaded = false;

    void OnToggled();
    // If the choice deletes the higher level, or what somebody else has played, only warns the player at first.
    void OnContinue();
    void OnNotNow() { CloseWith(ProgressionType::Undecided); }

private:
    void CloseWith(ProgressionType choice);

    Callback chosen;
    int serverLevel = 0, localLevel = 0;
    std::string question;  // the id of the message that the warning has replaced
};
BOOST_DESCRIBE_STRUCT(ChoosePlayerProgressionPopup, (Component),
                      (title, message, server, local, continueButton, disabledButton, notNowButton, OnToggled,
                       OnContinue, OnNotNow))

}  // namespace brisklane
