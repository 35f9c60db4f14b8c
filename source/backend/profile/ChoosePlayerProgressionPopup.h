#pragma once

#include "backend/profile/ProfileMerge.h"
#include "engine/core/Task.h"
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
    // `owner` is the owner of the progress on this device. The player can only decline to sign in to another account.
    static Task<ProgressionType> Ask(const DataContainer& server, const DataContainer& local, ProgressOwner owner,
                                     bool canDecline);

    WeakRef<TextBrisklane> title, message;
    WeakRef<ProgressionCard> server, local;
    WeakRef<SceneObject> continueButton, disabledButton, notNowButton;

    void OnToggled();
    // If the choice deletes the higher level, or the saved game of a player who signs in on somebody else's device,
    // only warns the player at first.
    void OnContinue();
    void OnNotNow() { CloseWith(ProgressionType::Undecided); }

private:
    void CloseWith(ProgressionType choice);

    TaskSource<ProgressionType> chosen;
    int serverLevel = 0, localLevel = 0;
    bool isServerNew = false;
    bool isLocalForeign = false;  // the progress on this device belongs to another account, which keeps it
    std::string question;         // the id of the message that the warning has replaced
};
BOOST_DESCRIBE_STRUCT(ChoosePlayerProgressionPopup, (Component),
                      (title, message, server, local, continueButton, disabledButton, notNowButton, OnToggled,
                       OnContinue, OnNotNow))

}  // namespace brisklane
