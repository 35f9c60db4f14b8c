#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/EventItems.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CollectBar;

// The icon of the season pass at the hub. Adds the tickets of a completed level, and announces the end of a season.
class BattlePassIcon : public SceneInstance<BattlePassIcon, Duplicate::DestroyOldObject, HomeIcon>,
                       public HomePopups<HomeTurn::SeasonPass>,
                       public EventItems<ItemEvent::SeasonPass> {
public:
    void Enabled() override { StartRoutine(FollowDoubler()); }
    void Init() override;
    bool OpenPending(const HomeArrival& arrival) override;
    // The number of tickets from a completed level.
    int Count() override;
    Sprite Picture() override;
    void Collect(SceneObject& start, std::function<void()> landed) override;

    // If `tierOpened` is true, a tap shows how the completed tier opens.
    void UpdateIcon(bool tierOpened);
    void OnTapped();

    WeakRef<SceneObject> picture;
    WeakRef<CollectBar> bar;  // tickets
    WeakRef<Label> stateText;
    WeakRef<SceneObject> countObj, tag2x;
    WeakRef<Label> countText;

private:
    void Initialize() override;
    void CheckPass();
    void OnRoundChanged();
    void CollectTickets();
    Routine FollowDoubler();
    void ShowImage(bool hasRewards);

    bool isNew = false;  // as returned by `CheckActivePass`
    bool showsOpen = false;
};
BOOST_DESCRIBE_STRUCT(BattlePassIcon, (HomeIcon), (picture, bar, stateText, countObj, tag2x, countText, OnTapped))

}  // namespace brisklane
