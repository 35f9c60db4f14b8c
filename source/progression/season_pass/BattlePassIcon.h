#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/LevelFinds.h"

namespace brisklane {

class CollectBar;

// The season pass on the home screen: takes in the tickets of a won level, and tells of a season that has ended.
class BattlePassIcon : public SceneInstance<BattlePassIcon, Duplicate::Replaces, HomeIcon>,
                       public HomePopups<HomeTurn::SeasonPass>,
                       public LevelFinds<FindsOf::SeasonPass> {
public:
    void Enabled() override { StartRoutine(FollowDoubler()); }
    void Init() override;
    bool OpenDue(const HomeArrival& arrival) override;
    // The tickets of a won level.
    int Count() override;
    Sprite Picture() override;
    void Collect(SceneObject& start, std::function<void()> landed) override;

    // With `tierOpened` a tap opens the tier that was just completed.
    void UpdateIcon(bool tierOpened);
    void OnTapped();

    WeakRef<SceneObject> picture;  // holds what the season's bundle brings
    WeakRef<CollectBar> bar;       // tickets
    WeakRef<Label> stateText;      // in place of the bar
    WeakRef<SceneObject> countObj, tag2x;
    WeakRef<Label> countText;

private:
    void Initialize() override;
    void CheckPass();
    void Turn();
    void TakeTickets();
    Routine FollowDoubler();
    void ShowPicture();

    bool isNew = false;  // nothing has happened in the pass yet
    bool showsOpen = false;
};
BOOST_DESCRIBE_STRUCT(BattlePassIcon, (HomeIcon), (picture, bar, stateText, countObj, tag2x, countText, OnTapped))

}  // namespace brisklane
