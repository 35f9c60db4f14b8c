/*
 * Declares the help document and checks its contents, with warnings in the log for mistakes. The
 * check first gathers the ids that topics, subtopics and their items use, and then tests the texts
 * of each language against them.
 */
#include "meta_shell/help/HelpConfigData.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "game/config/DocumentErrors.h"

RECORD_JSON(brisklane::HelpConfigData)

namespace brisklane {

OwnDocument<HelpConfigData> helpConfig("HELP_CONFIG", engine::JsonRules::FieldNames);

namespace {

void CheckItem(const std::string& language, const HelpItemInfo& item) {
    if (item.Category != "heading" && item.Category != "paragraph" && item.Category != "imageURL")
        engine::LogWarning("{} in {}: Category must be heading, paragraph or imageURL, not {}", item.TextId, language,
                           item.Category);
    if (item.Category != "imageURL") return;
    // For an image, Text is a path below Images/Help: "map" is looked up as "Images/Help/map".
    CheckImage("Images/Help/" + item.Text);
    if (item.Scale <= 0) engine::LogWarning("{} in {}: an image needs a Scale, such as 1.3", item.TextId, language);
}

const DocumentCheck check("HELP_CONFIG", [] {
    std::vector<std::string> ids;
    for (const TopicInfo& topic : helpConfig->Topics) {
        ids.push_back(topic.TopicId);
        for (const SubtopicInfo& page : topic.Subtopics) {
            ids.push_back(page.SubtopicId);
            // A subtopic's items are only ids. Their category and text are in the Keys of each
            // language.
            ids.insert(ids.end(), page.Items.begin(), page.Items.end());
        }
    }
    for (const HelpContents& contents : helpConfig->Contents) {
        for (const HelpItemInfo& item : contents.Keys) CheckItem(contents.Langauge, item);
        // A count of 0 means a missing text and 2 a duplicate, and both are reported. Keys that no
        // topic uses pass without a warning.
        for (const std::string& id : ids)
            if (std::ranges::count(contents.Keys, id, &HelpItemInfo::TextId) != 1)
                engine::LogWarning("{} must be in the Keys of {} once", id, contents.Langauge);
    }
});

}  // namespace

}  // namespace brisklane
