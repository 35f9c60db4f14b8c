#pragma once

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "meta_shell/news/NewsManager.h"

namespace brisklane {

using namespace engine;

class NewsItemPanel : public Component {
public:
    void FillDetail(const NewsTopic& info);
    // Updates the article's age.
    void UpdatePanel();
    void OnToggle(bool open);
    void OnCollect();

    WeakRef<Label> headingTxt, descriptionTxt, timerTxt;
    WeakRef<SceneObject> newsContents;
    WeakRef<SceneObject> letterIconObj;              // in the heading, if there is no gift
    WeakRef<SceneObject> giftIconObj, giftTick;      // in the heading
    WeakRef<SceneObject> rewardPanel, rewardsPanel;  // the gift below the article, and its rows
    WeakRef<SceneObject> collectBtn, rewardsCollectedPanel;
    Template heading, paragraph, picture, row;

private:
    void AddItem(const NewsItem& item);
    void ShowCollected(bool collected);

    NewsTopic topic;
};
BOOST_DESCRIBE_STRUCT(NewsItemPanel, (Component),
                      (headingTxt, descriptionTxt, timerTxt, newsContents, letterIconObj, giftIconObj, giftTick,
                       rewardPanel, rewardsPanel, collectBtn, rewardsCollectedPanel, heading, paragraph, picture, row,
                       OnToggle, OnCollect))

}  // namespace brisklane
