// How features of higher layers add something to the home screen, which doesn't know them:
//
// - An icon in the upper corners: add a template content/templates/home_icons/NAME.xml, based on "common/home_icon".
//   Add its name to one of the rows in content/templates/home/hub.xml, in the order of the icons. Derive its component
//   from HomeIcon. An icon that only opens a popup just needs a PopupOpener.
// - The current area's tasks and progress: edit the template content/templates/home/area.xml.
// - The screen of a tab: add a template content/templates/home_screens/NAME.xml (shop, map, clan or leaderboard) with a
//   component derived from BaseScreen. It is created with the home scene, and hidden until the player chooses its tab.
// - Popups for players who come home: derive a class from HomePopups. home/OnHomeArrival.cpp calls it when it's its
//   turn:
//
//     class QuestIcon : public SceneInstance<QuestIcon, Duplicate::DestroyOldObject, HomeIcon>,
//                       public HomePopups<HomeTurn::Quests> {
//         void Initialize() override { Register(); }
//         bool OpenPending(const HomeArrival& arrival) override;
//     };
#pragma once

#include "engine/core/ServiceInterface.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

struct HomeArrival {
    bool isLaunch = false;  // false after a level
    bool levelWon = false;
};

class HomeIcon : public Component {
public:
    // Called when the home scene is loaded, perhaps still behind the transition. The level's results are available
    // until `OnHomeArrival` has finished.
    virtual void Prepare() {}
    // Called when the player has arrived, and again if a league starts or ends or the clock is changed. Read the
    // feature's state here, and show or hide the icon.
    virtual void Init() {}
};
BOOST_DESCRIBE_STRUCT(HomeIcon, (Component), ())

// The order in which `OnHomeArrival` asks the features of higher layers for popups.
enum class HomeTurn { SeasonPass, StarTournament, Quests, Offers };

template <HomeTurn turn>
class HomePopups : public ServiceInterface<HomePopups<turn>> {
public:
    // Opens the popups that are due. Don't force them open, so that each waits for the previous ones. The season pass,
    // which comes first, returns true to skip all later turns, because a tutorial has started. Other features' results
    // are ignored.
    virtual bool OpenPending(const HomeArrival&) { return false; }
};

}  // namespace brisklane
