#pragma once

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "meta_shell/news/NewsManager.h"

namespace brisklane {

using namespace engine;

// A topic in the list of news. Its head opens and closes the article.
class NewsItemPanel : public Component {
public:
    void FillDetail(const NewsTopic& info);
    // Tells its age anew.
    void UpdatePanel();
    void OnToggle(bool open);
    void OnCollect();

    WeakRef<Label> headingTxt, descriptionTxt, timerTxt;
    WeakRef<SceneObject> newsContents;               // holds the article
    WeakRef<SceneObject> letterIconObj;              // in the head of one without a gift
    WeakRef<SceneObject> giftIconObj, giftTick;      // in the head
    WeakRef<SceneObject> rewardPanel, rewardsPanel;  // the gift below the article, and the rows in it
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
