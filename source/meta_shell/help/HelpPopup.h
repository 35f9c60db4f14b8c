#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "meta_shell/help/HelpConfigData.h"

namespace engine {
class Label;
}

namespace brisklane {

// A topic in the list of the help. Its head opens and closes it.
class HelpTopicPanel : public Component {
public:
    void OnToggle(bool open);

    Ref<Label> text;
    Ref<SceneObject> subtopics;
};
BOOST_DESCRIBE_STRUCT(HelpTopicPanel, (Component), (text, subtopics, OnToggle))

// Explains the game: a list of topics whose subtopics lead to pages of texts and pictures.
class HelpPopup : public BasePopup {
public:
    void Start() override;
    // Leads from a page back to the list of topics, and from the list out of the help. From a page that a level has
    // asked for, it leads back to the level.
    void OnBackButton();
    void OnCloseButton() { BasePopup::ClosePopup(true); }
    void ClosePopup(bool /*playSound*/) override { OnBackButton(); }

    Ref<SceneObject> topicsPanel, infoPanel;        // the two views
    Ref<SceneObject> topicsContents, infoContents;  // what scrolls in them
    Template topicPrefab, subtopicPrefab, headingPrefab, paragraphPrefab, imgPrefab;

private:
    void AddTopic(const TopicInfo& topic);
    void InfoDetails(const SubtopicInfo& subtopic);
    void AddItem(const HelpItemInfo& item);
    void AddText(const Template& block, const std::string& text);
    void AddPicture(const HelpItemInfo& item);
    void ShowPage(bool page);
    // None when the language has no such text.
    const HelpItemInfo* Find(const std::string& textId) const;

    HelpContents helpContents;
    bool isForOnePage = false;
};
BOOST_DESCRIBE_STRUCT(HelpPopup, (BasePopup),
                      (topicsPanel, infoPanel, topicsContents, infoContents, topicPrefab, subtopicPrefab, headingPrefab,
                       paragraphPrefab, imgPrefab, OnBackButton, OnCloseButton))

}  // namespace brisklane
