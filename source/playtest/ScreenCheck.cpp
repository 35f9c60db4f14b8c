/*
 * Finds mistakes in the XML content by building it and gathering the warnings that this causes.
 * Each check runs in Collect, which provides an inactive parent, turns an exception into one more
 * message and destroys the parent afterwards. CheckScreens walks through the content folders with
 * a suitable check for each kind of file. For objects, CheckObject builds the markup and then
 * looks up the names in it.
 */
#include "playtest/ScreenCheck.h"

#include <algorithm>
#include <filesystem>
#include <fmt/core.h>
#include <functional>
#include <set>

#include "engine/core/Content.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Suggest.h"
#include "engine/core/WarningCollector.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/AnimationClip.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "game/GamePopups.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/TextErrors.h"

namespace brisklane {

using namespace engine;

namespace {

std::string SuggestAnimator(const std::string& wrong) {
    // The order of a directory listing is unspecified. The set sorts the names, so the suggestion
    // doesn't depend on it.
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(Content::Root() / "animators"))
        if (file.path().extension() == ".xml") names.insert(file.path().stem());
    return Suggest(wrong, {names.begin(), names.end()});
}

// Finds unknown texts, sounds, popups and animators, which the game only looks for when it needs them.
void CheckNames(const Markup& element) {
    for (const auto& [name, value] : element.attributes) {
        // Each attribute has its own try block, so a wrong value doesn't keep the others from
        // being checked.
        try {
            // A stringID is always looked up, even if it doesn't look like a text id. Other
            // attributes are looked up only if their value does.
            const bool isText = LooksLikeTextId(value) || (name == "stringID" && !value.empty());
            if (const std::string error = isText ? FindUnknownText(value) : ""; !error.empty())
                throw FormatException(error);
            // The clip is thrown away. It is read only to get the exception for an unknown sound.
            if (AudioClip sound; name == "sound" && value != ".") ReadText(value, sound);
            if (element.name == "PopupOpener" && name == "popup") ReadPopupName(value);
            if (element.name == "Animator" && name == "states" && !Content::Exists("animators/" + value + ".xml"))
                throw FormatException(fmt::format("there is no animator {}; {}", value, SuggestAnimator(value)));
        } catch (const FormatException& error) {
            LogWarning("{}", MarkupError(element, error.what()).what());
        }
    }
    for (const Markup& child : element.children) CheckNames(child);
}

// Finds missing images in animations, such as "0: board/chick, 0.5: board/egg". They are only loaded when shown.
void CheckSprites(const Markup& element) {
    if (const std::string* sprites = element.Find("sprite"))
        for (const std::string& frame : SplitList(*sprites)) {
            // The name follows the last space, so "0.5: board/egg" gives "board/egg". Without a
            // space, rfind returns npos, and npos + 1 wraps around to 0, which keeps the whole
            // text.
            const std::string name = frame.substr(frame.rfind(' ') + 1);
            if (!name.empty() && !Sprite::Find(name))
                LogWarning("{}", MarkupError(element, "there is no image " + name).what());
        }
    for (const Markup& child : element.children) CheckSprites(child);
}

// Finds parts of the user interface that are never drawn, because there is no canvas above them.
void CheckCanvases(const Markup& markup, const SceneObject& object) {
    if (object.Get<Canvas>()) return;
    // Stop at the topmost object that isn't drawn, so that a missing canvas doesn't cause another
    // warning for everything below it.
    if (object.HasRect())
        return LogWarning("{}", MarkupError(markup, object.name + " is never drawn: no <Canvas> is above it").what());
    for (const auto& child : object.Children()) {
        // Find the child's own markup by its name, so that the warning points to the right place.
        // A child without a match, such as one that comes from a template, is reported at the
        // nearest markup above it.
        const auto own = std::ranges::find_if(markup.children, [&child](const Markup& one) {
            const std::string* name = one.Find("name");
            return name && *name == child->name;
        });
        CheckCanvases(own == markup.children.end() ? markup : *own, *child);
    }
}

SceneObject& CheckObject(const Markup& markup, SceneObject& parent) {
    // If building throws, the names are not checked, so further errors may appear once the first
    // is corrected.
    SceneObject& object = BuildObject(markup, &parent);
    CheckNames(markup);
    return object;
}

// Calls `check` with an object that is not shown. Returns all warnings and errors.
std::vector<std::string> Collect(const std::function<void(SceneObject&)>& check) {
    WarningCollector warnings;
    SceneObject& hidden = SceneObject::Create("Hidden");
    hidden.SetActive(false);
    try {
        check(hidden);
    } catch (const Exception& error) {
        // An exception ends only this check. The warnings before it are kept, and CheckScreens
        // goes on with the next file.
        warnings.messages.emplace_back(error.what());
    }
    hidden.Destroy();
    return warnings.messages;
}

}  // namespace

std::vector<std::string> CheckTemplate(const std::string& text, const std::string& name) {
    return Collect([&](SceneObject& hidden) { CheckObject(ParseMarkup(text, name), hidden); });
}

std::vector<std::string> CheckScreens() {
    // CheckNames looks up texts, so they must be there before the first folder is checked.
    LanguageManager::Instance().LoadBuiltInTexts();
    std::vector<std::string> errors;
    const auto checkFolder = [&errors](const char* folder, const auto& check) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(Content::Root() / folder)) {
            if (file.path().extension() != ".xml") continue;
            const std::string path = file.path().lexically_relative(Content::Root());
            for (std::string& error : Collect([&](SceneObject& hidden) { check(path, hidden); }))
                AddOnce(errors, std::move(error));  // an error in a template affects all screens that use it
        }
    };
    // Drops the folder and the extension: "animators/chick.xml" becomes "chick".
    const auto nameOf = [](const std::string& path) { return std::filesystem::path(path).stem().string(); };
    // These are read when they are first used.
    checkFolder("clips", [&](const std::string& path, SceneObject&) {
        AnimationClip::Find(nameOf(path) + "/");
        CheckSprites(*ReadMarkup(path));
    });
    checkFolder("animators", [&](const std::string& path, SceneObject& hidden) {
        Animator& animator = hidden.Add<Animator>();
        animator.states = nameOf(path);
        // The answer isn't used. The question only makes the animator read its states.
        animator.HasParameter("");
    });
    checkFolder("figures", [&](const std::string& path, SceneObject& hidden) {
        Skeleton& skeleton = hidden.Add<Skeleton>();
        skeleton.figure = nameOf(path);
        // The figure must be set before this call.
        skeleton.Wake();
        CheckSprites(*ReadMarkup(path));
    });
    for (const char* folder : {"templates", "remote"})
        checkFolder(folder,
                    [](const std::string& path, SceneObject& hidden) { CheckObject(*ReadMarkup(path), hidden); });
    // Canvases are checked only in scenes, because a template may get its canvas from the screen
    // that uses it.
    checkFolder("scenes", [](const std::string& path, SceneObject& hidden) {
        const auto scene = ReadMarkup(path);
        for (const Markup& object : scene->children) CheckCanvases(object, CheckObject(object, hidden));
    });
    return errors;
}

}  // namespace brisklane
