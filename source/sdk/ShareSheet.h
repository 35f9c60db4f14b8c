#pragma once

#include <string>

#include "engine/core/Singleton.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Hands a message to another app of the phone, which the player chooses: simulated, so it only notes what would be
// sent.
class ShareSheet : public Simulation, public Singleton<ShareSheet> {
public:
    struct Message {
        std::string title;  // also the subject, where the other app has one
        std::string text;
        std::string link;
    };

    ShareSheet() : Simulation("share") {}
    void Open(const Message& message) const {
        Note("open", {{"title", message.title}, {"text", message.text}, {"link", message.link}});
    }
};

}  // namespace brisklane
