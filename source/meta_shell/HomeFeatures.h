// How the features of higher rooms join the home screen, which knows none of them.
//
// - An icon beside the Play button is a template content/templates/home_icons/NAME.xml; templates/home/hub.xml lists
//   the names and thereby the order. "common/home_icon" is what they look like. Its component derives from HomeIcon;
//   one that only opens a popup needs none but a PopupDoor.
// - What belongs to the area that the player builds (its tasks, its bar) is the template
//   content/templates/home/area.xml.
// - The screen of a tab is a template content/templates/home_screens/NAME.xml (shop, map, clan, leaderboard) with a
//   component derived from BaseScreen. It wakes with the home scene and is hidden until its tab is chosen.
// - Popups that are due when the player comes home are opened by a HomePopups, at the turn that home/ReturnHome.cpp
//   gives it:
//
//     class QuestIcon : public SceneInstance<QuestIcon, Duplicate::Replaces, HomeIcon>, HomePopups<HomeTurn::Quests> {
//         void Initialize() override { Register(); }
//         bool OpenDue(const HomeArrival& arrival) override;
//     };
#pragma once

#include "engine/core/ServiceInterface.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// How the player came to the home screen.
struct HomeArrival {
    bool isLaunch = false;  // by starting the game, not from a level
    bool levelWon = false;
};

class HomeIcon : public Component {
public:
    // The home scene stands, perhaps still behind the curtain. What the level handed over can be read until the end of
    // the arrival.
    virtual void Prepare() {}
    // The player has arrived: time to read the feature's state, and to show or hide the icon by it.
    virtual void Init() {}
};
BOOST_DESCRIBE_STRUCT(HomeIcon, (Component), ())

// The turns of the higher rooms.
enum class HomeTurn { SeasonPass, StarTournament, Quests, Offers };

template <HomeTurn turn>
class HomePopups : public ServiceInterface<HomePopups<turn>> {
public:
    // Opens what is due, unforced: each waits until those before it are closed. True keeps back all later turns, since
    // a lesson has begun.
    virtual bool OpenDue(const HomeArrival&) { return false; }
};

}  // namespace brisklane
