#pragma once

#include <string>

#include "engine/core/Format.h"
#include "engine/draw/Label.h"
#include "engine/scene/Component.h"

namespace brisklane {

// Shows the text of an id in the label of its object, and updates it when the language changes. Formatted texts aren't
// updated: set them again.
class TextBrisklane : public engine::Component {
public:
    std::string stringID;

    void Wake() override { LoadText(); }

    void SetStringId(std::string id);
    engine::Label& TextObj();
    void LoadText();

    template <class... Args>
    void LoadFormattedString(const Args&... args) {
        const std::array<engine::FormatValue, sizeof...(Args)> values{engine::ToFormatValue(args)...};
        LoadFormatted(values);
    }

private:
    void LoadFormatted(std::span<const engine::FormatValue> values);
    // Returns false and shows the id if no texts are loaded.
    bool CanTranslate();

    engine::WeakRef<engine::Label> textObj;
    bool formattedStringLoaded = false;
};
BOOST_DESCRIBE_STRUCT(TextBrisklane, (engine::Component), (stringID))

}  // namespace brisklane
