/*
 * Makes sprites from names, pixels or encoded images, all as shared data that points to an area on
 * a page. Names go through one cache, which reads the XML list of a folder and its pages on
 * demand. The constructor replaces an unknown name with a chequered placeholder and a warning,
 * whereas Find returns a sprite without data. FromPixels builds a page of its own for each image
 * and also supplies the placeholder.
 */
#include "engine/draw/Sprite.h"

#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "engine/core/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Suggest.h"
#include "engine/core/WarningCollector.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Page.h"
#include "engine/scene/ParseLocation.h"

namespace engine {

namespace {

// Reads numbers separated by spaces. If the text ends early, the rest keep their usual values:
// "0.3" with a usual {0.5, 0.5} gives {0.3, 0.5}.
template <std::size_t count>
std::array<float, count> Numbers(pugi::xml_attribute text, std::array<float, count> usual = {}) {
    if (!text) return usual;
    std::istringstream in(text.value());
    for (float& number : usual) in >> number;
    return usual;
}

// The last two numbers are a width and a height, not a second corner.
Rect ToRect(const std::array<float, 4>& numbers) { return {{numbers[0], numbers[1]}, {numbers[2], numbers[3]}}; }

Pixels Placeholder() {
    Pixels pixels(100, 100);
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) pixels.Row(y)[x] = (x / 25 + y / 25) % 2 == 0 ? 0xFFFF00FF : 0xFF202020;
    return pixels;
}

}  // namespace

// The list of a folder is read when one of its images is first requested.
class Atlases {
public:
    static Atlases& Get() {
        static Atlases atlases;
        return atlases;
    }

    // The name must contain the folder, both here and in the list: "ui/button" is looked up in
    // full after "art/ui.atlas" has been read.
    std::shared_ptr<const Sprite::Data> Find(std::string_view name) {
        const auto slash = name.rfind('/');
        if (slash == name.npos) return nullptr;
        // Under another root, the same names may mean other images. Sprites that are still in use
        // keep their old data alive.
        if (root != Content::Root()) {
            root = Content::Root();
            folders.clear();
            sprites.clear();
        }
        const std::string folder(name.substr(0, slash));
        // The folder is noted before loading, so a list that is absent or broken isn't tried again
        // for each image.
        if (folders.insert(folder).second) Load("art/" + folder);
        const auto found = sprites.find(std::string(name));
        return found == sprites.end() ? nullptr : found->second;
    }

    // Warns once for each name, but every time while warnings are being collected, so that a later
    // collection doesn't miss it.
    std::shared_ptr<const Sprite::Data> Missing(std::string_view name) {
        auto& shown = missing[std::string(name)];
        if (!shown || WarningCollector::IsActive())
            LogWarning("{}There is no image \"{}\"; {}", ParseLocation::Text(), name, Suggest(name, KnownNames()));
        if (!shown) {
            static const Sprite placeholder = Sprite::FromPixels(Placeholder());
            // A copy for each name lets Name return what was asked for. The copies share the
            // placeholder's page.
            auto named = std::make_shared<Sprite::Data>(*placeholder.data);
            named->name = name;
            shown = std::move(named);
        }
        return shown;
    }

private:
    // The views point to the keys of `sprites`, so use them before it changes. Only folders read
    // so far contribute names.
    std::vector<std::string_view> KnownNames() const {
        std::vector<std::string_view> names;
        for (const auto& [name, data] : sprites) names.push_back(name);
        return names;
    }

    void Load(const std::string& path) {
        const auto index = Content::Locate(path + ".atlas");
        if (!index) return;
        pugi::xml_document document;
        if (const auto result = document.load_file(index->c_str()); !result) {
            LogError("{}: {}", index->string(), result.description());
            return;
        }
        try {
            const pugi::xml_node atlas = document.child("atlas");
            std::vector<std::shared_ptr<const Page>> pages;
            for (const pugi::xml_node page : atlas.children("page"))
                pages.push_back(std::make_shared<Page>(index->parent_path() / page.attribute("file").value()));
            for (const pugi::xml_node sprite : atlas.children("sprite")) {
                auto data = std::make_shared<Sprite::Data>();
                data->name = sprite.attribute("name").value();
                // The number counts the page elements from 0 in their order in the list. If it is
                // too high, at() throws and loading ends, but the sprites read before remain.
                data->page = pages.at(sprite.attribute("page").as_uint());
                data->source = ToRect(Numbers<4>(sprite.attribute("at")));
                data->part = ToRect(Numbers<4>(sprite.attribute("part")));
                const auto [width, height] = Numbers<2>(sprite.attribute("size"));
                data->size = {width, height};
                const auto [pivotX, pivotY] = Numbers<2>(sprite.attribute("pivot"), {0.5f, 0.5f});
                data->pivot = {pivotX, pivotY};
                const auto [left, top, right, bottom] = Numbers<4>(sprite.attribute("border"));
                data->border = {left, top, right, bottom};
                sprites[data->name] = std::move(data);
            }
        } catch (const std::exception& error) {
            LogError("{}: {}", index->string(), error.what());
        }
    }

    std::filesystem::path root;
    std::set<std::string> folders;
    std::map<std::string, std::shared_ptr<const Sprite::Data>> sprites;
    // Survives a change of root. The constructor asks Find first, so an image that exists by then
    // still replaces its placeholder.
    std::map<std::string, std::shared_ptr<const Sprite::Data>> missing;
};

Sprite::Sprite(std::string_view name) {
    if (name.empty()) return;
    data = Atlases::Get().Find(name);
    if (!data) data = Atlases::Get().Missing(name);
}

Sprite Sprite::Find(std::string_view name) { return Sprite(Atlases::Get().Find(name)); }

Sprite Sprite::FromPixels(const Pixels& pixels, std::string name) {
    // The image starts `pageGrid` pixels from the left and top of its page, and `source` must
    // start at the same point.
    Pixels page(LengthOnPage(pixels.width), LengthOnPage(pixels.height));
    PutOnPage(page, pageGrid, pageGrid, pixels, 0, 0, pixels.width, pixels.height);
    auto data = std::make_shared<Data>();
    data->name = std::move(name);
    data->page = std::make_shared<Page>(std::move(page));
    data->size = {static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
    data->source = {{pageGrid, pageGrid}, data->size};
    data->part = {{0, 0}, data->size};
    return Sprite(std::move(data));
}

Sprite Sprite::FromImage(std::string_view bytes, std::string name) {
    const Pixels pixels = DecodeImage(bytes);
    // A width of 0 means that decoding failed. The result is then an empty sprite, not the
    // placeholder.
    if (pixels.width == 0) {
        LogWarning("Can't read the image \"{}\"", name);
        return {};
    }
    return FromPixels(pixels, std::move(name));
}

const std::string& Sprite::Name() const {
    // Static, because the function returns a reference, which must outlive the call.
    static const std::string none;
    return data ? data->name : none;
}

}  // namespace engine
