/*
 * Keeps the structure of the help apart from its wording. Topics form a tree of ids, while
 * Contents has a flat list of items for each language. TopicId, SubtopicId and the entries of
 * Items are all looked up as a TextId in the list of one language.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/config/OwnDocument.h"

namespace brisklane {

struct SubtopicInfo {
    std::string SubtopicId;
    std::vector<std::string> Items;
};
BOOST_DESCRIBE_STRUCT(SubtopicInfo, (), (SubtopicId, Items))

struct TopicInfo {
    std::string TopicId;
    std::vector<SubtopicInfo> Subtopics;
};
BOOST_DESCRIBE_STRUCT(TopicInfo, (), (TopicId, Subtopics))

struct HelpItemInfo {
    std::string TextId;
    std::string Category;  // "heading", "paragraph" or "imageURL"
    std::string Text;
    // Multiplies the sprite's own size: 0.5 shows 400 by 300 as 200 by 150.
    float Scale = 0;  // of an image
};
BOOST_DESCRIBE_STRUCT(HelpItemInfo, (), (TextId, Category, Text, Scale))

struct HelpContents {
    std::string Langauge;
    std::vector<HelpItemInfo> Keys;
};
BOOST_DESCRIBE_STRUCT(HelpContents, (), (Langauge, Keys))

struct HelpConfigData {
    std::vector<TopicInfo> Topics;
    std::vector<HelpContents> Contents;
};
BOOST_DESCRIBE_STRUCT(HelpConfigData, (), (Topics, Contents))

extern OwnDocument<HelpConfigData> helpConfig;

}  // namespace brisklane
