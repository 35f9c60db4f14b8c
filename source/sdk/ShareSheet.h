#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Shares a message through another app that the player chooses. This simulation only records the message and raises
// `opened`.
class ShareSheet : public Simulation, public Singleton<ShareSheet> {
public:
    struct Message {
        std::string title;  // also the subject, if the other app has one
        std::string text;
        std::string link;
    };

    ShareSheet() : Simulation("share") {}
    void Open(const Message& message) {
        RecordCall("open", {{"title", message.title}, {"text", message.text}, {"link", message.link}});
        opened(message);
    }

    Event<const Message&> opened;
};

}  // namespace brisklane
