#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Warns of what is lost with the level: a picture for each thing, and a sentence for all.
class StakesPanel : public Component {
public:
    void Start() override;

    Ref<TextBrisklane> message;
    Ref<Image> tier;
    // May be missing where the quest has been warned of already.
    Ref<Image> quest;
    Ref<Label> questCount;
    Ref<Image> tickets;
    Ref<Label> ticketCount;
};
BOOST_DESCRIBE_STRUCT(StakesPanel, (Component), (message, tier, quest, questCount, tickets, ticketCount))

}  // namespace brisklane
