#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/data/RemoteContent.h"
#include "engine/scene/SceneFile.h"
#include "game/GamePopups.h"

namespace brisklane {

using namespace engine;

struct PopupTemplateRow {
    eGamePopups Popup = eGamePopups::NONE;
    Template Prefab;
    std::string assetName;  // inside a bundle
};
BOOST_DESCRIBE_STRUCT(PopupTemplateRow, (), (Popup, Prefab, assetName))

// Finds the templates of popups. A popup's template is templates/popups/NAME.xml, where NAME is its name in
// eGamePopups, unless the scene lists a different one. Templates that the game doesn't contain are downloaded from the
// remote content.
class PopupTemplates {
public:
    explicit PopupTemplates(const std::vector<PopupTemplateRow>& list);
    ~PopupTemplates();

    // Creates the popup below `parent`. If that fails, throws or returns an empty reference.
    using Maker = std::function<WeakRef<SceneObject>(SceneObject& parent)>;

    // Returns an empty function if there is no template. If `bundle` is set, only searches the bundle.
    Maker Find(eGamePopups popup, const WeakRef<Bundle>& bundle) const;
    // Downloads a template for `Find`. Does nothing if that fails.
    Routine Load(eGamePopups popup);
    // Frees a downloaded template. Call this when no popup needs it any more.
    void Release(eGamePopups popup, std::string_view caller);
    void Clear();

private:
    const std::vector<PopupTemplateRow>& list;
    std::map<eGamePopups, ContentHandle<std::string>> opHandles;
};

}  // namespace brisklane
