#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Hands a message to another app of the phone, which the player chooses: simulated, so it only notes what would be
// sent, and tells it to whoever can send it.
class ShareSheet : public Simulation, public Singleton<ShareSheet> {
public:
    struct Message {
        std::string title;  // also the subject, where the other app has one
        std::string text;
        std::string link;
    };

    ShareSheet() : Simulation("share") {}
    void Open(const Message& message) {
        Note("open", {{"title", message.title}, {"text", message.text}, {"link", message.link}});
        opened(message);
    }

    Event<const Message&> opened;
};

}  // namespace brisklane
