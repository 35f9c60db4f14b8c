/*
 * Builds the list of topics once in Start and refills a single page view whenever a subtopic is
 * opened. Both take their texts by id from a copy of one language's contents, and an id without a
 * text adds no item. The frame's height at the start is the lower limit for all later heights, so
 * the popup only grows for long pages. Going back and closing are separate paths, because the
 * ClosePopup override leads to the back button.
 */
#include <algorithm>

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "foundation/network/BackendSettings.h"
#include "game/popups/BasePopup.h"
#include "game/sound/SoundBase.h"
#include "game/texts/InLanguage.h"
#include "meta_shell/help/HelpConfigData.h"

namespace brisklane {

class HelpTopicPanel : public Component {
public:
    void OnToggle(bool open);

    WeakRef<Label> text;
    WeakRef<SceneObject> subtopics;
};
BOOST_DESCRIBE_STRUCT(HelpTopicPanel, (Component), (text, subtopics, OnToggle))

// Explains the game. It has a list of topics, whose subtopics lead to pages of texts and images.
class HelpPopup : public BasePopup {
public:
    void Start() override;
    // Goes back from a page to the list of topics, and from the list to the game. A page that was opened by a level
    // leads directly back to the level.
    void OnBackButton();
    // Names the base class to get past the override below, so that this button leaves the help
    // even from a page.
    void OnCloseButton() { BasePopup::ClosePopup(true); }
    void ClosePopup(bool /*playSound*/) override { OnBackButton(); }

    WeakRef<SceneObject> frame;
    WeakRef<SceneObject> topicsPanel, infoPanel;
    WeakRef<SceneObject> topicsContents, infoContents;
    Template topicPrefab, subtopicPrefab, headingPrefab, paragraphPrefab, imgPrefab;

private:
    void AddTopic(const TopicInfo& topic);
    void InfoDetails(const SubtopicInfo& subtopic);
    void AddItem(const HelpItemInfo& item);
    void AddText(const Template& block, const std::string& text);
    void AddPicture(const HelpItemInfo& item);
    void ShowPage(bool page);
    void SetHeight(float height);
    // Returns `nullptr` if the language has no such text.
    const HelpItemInfo* Find(const std::string& textId) const;

    HelpContents helpContents;
    // Set when Start opens a requested page; the back button then closes the popup instead of
    // showing the list.
    bool isForOnePage = false;
    float usualHeight = 0;
};
BOOST_DESCRIBE_STRUCT(HelpPopup, (BasePopup),
                      (frame, topicsPanel, infoPanel, topicsContents, infoContents, topicPrefab, subtopicPrefab,
                       headingPrefab, paragraphPrefab, imgPrefab, OnBackButton, OnCloseButton))

constexpr float maxHeight = 1640;  // in canvas units, so that the popup fits on all screens
// Explains how to continue on another phone, which needs a server that both phones can reach.
constexpr const char* newPhonePage = "new_phone";

DESCRIBE_COMPONENT(HelpPopup);
DESCRIBE_COMPONENT(HelpTopicPanel);

void HelpPopup::Start() {
    // Measure before ShowPage, which sets the frame to this height. With the initial 0 the frame
    // would collapse.
    usualHeight = frame->GetRect().size.y;
    ShowPage(false);
    const HelpConfigData& help = *helpConfig;
    const HelpContents* contents = InLanguage(help.Contents, &HelpContents::Langauge);
    if (!contents) return;
    // The pointers that Find returns lead into this copy, so it must be filled before AddTopic and
    // must not change while they are in use.
    helpContents = *contents;
    for (const TopicInfo& topic : help.Topics) AddTopic(topic);
    // A level can ask for a page.
    const auto asked = Argument<std::string>();
    // Searches the configuration and not the buttons, so a page can be opened even if AddTopic has
    // left out its button.
    for (const TopicInfo& topic : help.Topics)
        for (const SubtopicInfo& page : topic.Subtopics)
            if (page.SubtopicId == asked) {
                isForOnePage = true;
                return InfoDetails(page);
            }
}

// If an id occurs twice, the first item wins.
const HelpItemInfo* HelpPopup::Find(const std::string& textId) const {
    const auto found = std::ranges::find(helpContents.Keys, textId, &HelpItemInfo::TextId);
    return found == helpContents.Keys.end() ? nullptr : &*found;
}

// Also takes back the extra height of a long page, so that the list never inherits it.
void HelpPopup::ShowPage(bool page) {
    infoPanel->SetActive(page);
    topicsPanel->SetActive(!page);
    SetHeight(usualHeight);
}

void HelpPopup::SetHeight(float height) {
    AnchoredRect place = frame->GetRect();
    // With a usual height of 1200, a request for 1000 gives 1200, 1500 stays, and 2000 gives 1640.
    // The clamp needs a usual height that is not above maxHeight.
    place.size.y = std::clamp(height, usualHeight, maxHeight);
    frame->SetRect(place);
}

void HelpPopup::OnBackButton() {
    // The call must name BasePopup: the override of ClosePopup calls this method, and would do so
    // without end.
    if (isForOnePage || !infoPanel->IsActiveSelf()) return BasePopup::ClosePopup(true);
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    ShowPage(false);
}

// --- the list

void HelpTopicPanel::OnToggle(bool open) {
    subtopics->SetActive(open);
    // Scrolls after the subtopics have been activated, and only on opening. A panel without a
    // scroll view around it just opens.
    if (auto* list = Object().GetInParents<ScrollView>(); list && open) list->Reveal(Object());
}

void HelpPopup::AddTopic(const TopicInfo& topic) {
    auto& panel = topicPrefab.Create(topicsContents.Get())->Need<HelpTopicPanel>();
    if (const HelpItemInfo* title = Find(topic.TopicId)) panel.text->text = title->Text;
    for (const SubtopicInfo& subtopic : topic.Subtopics) {
        if (subtopic.SubtopicId == newPhonePage && BackendSettings::IsOnThisDevice()) continue;
        SceneObject& button = *subtopicPrefab.Create(panel.subtopics.Get());
        if (const HelpItemInfo* title = Find(subtopic.SubtopicId))
            button.NeedInChildren<Label>(true).text = title->Text;
        // The handler keeps its own copy of the subtopic, since the loop variable is only a
        // reference into the configuration.
        button.Need<Button>().pressed.Add(this, [this, subtopic] { InfoDetails(subtopic); });
    }
}

// --- a page

void HelpPopup::InfoDetails(const SubtopicInfo& subtopic) {
    // Must come before the measuring below, because it sets the frame back to its usual height.
    // Otherwise the room for the previous page would count as well.
    ShowPage(true);
    while (infoContents->ChildCount() > 0) infoContents->Child(0).Destroy();
    if (const HelpItemInfo* title = Find(subtopic.SubtopicId)) AddText(headingPrefab, title->Text);
    for (const std::string& id : subtopic.Items)
        if (const HelpItemInfo* item = Find(id)) AddItem(*item);
    // Make room for a long page.
    Layout::UpdateAll();
    // Adds what the content lacks in the panel. With a usual height of 1200, a panel of 900 and
    // content of 1500, this asks for 1800 and gets 1640. Content of 700 asks for 1000 and gets
    // 1200. The layout has to be up to date, or the content would still have its old size.
    SetHeight(usualHeight + infoContents->LocalRect().size.y - infoPanel->LocalRect().size.y);
}

// The category must match exactly; an item with another one adds nothing to the page.
void HelpPopup::AddItem(const HelpItemInfo& item) {
    if (item.Category == "heading") AddText(headingPrefab, item.Text);
    if (item.Category == "paragraph") AddText(paragraphPrefab, item.Text);
    if (item.Category == "imageURL") AddPicture(item);
}

void HelpPopup::AddText(const Template& block, const std::string& text) {
    block.Create(infoContents.Get())->NeedInChildren<Label>().text = text;
}

void HelpPopup::AddPicture(const HelpItemInfo& item) {
    SceneObject& block = *imgPrefab.Create(infoContents.Get());
    auto& image = block.NeedInChildren<Image>();
    // For an image, Text is not shown but names the sprite in the help's folder.
    image.sprite = Sprite::Find("Images/Help/" + item.Text);
    AnchoredRect place = block.GetRect();
    // The block gets the size of the scaled image, so the page's height includes it. An item that
    // leaves Scale at 0 gets a block without any size.
    place.size = image.sprite.Size() * item.Scale;
    block.SetRect(place);
}

}  // namespace brisklane
