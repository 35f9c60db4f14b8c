#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/draw/Pixels.h"

namespace engine {

class Page;

// An image that can be drawn. It is either baked ("pieces/apple" is content/art/pieces/apple.svg) or created at run
// time. Copies share the same pixels.
class Sprite {
public:
    // The parts of a sprite that keep their size when it is stretched.
    struct Border {
        float left = 0, top = 0, right = 0, bottom = 0;
    };

    Sprite() = default;
    // If there is no image with this name, logs this once and uses a placeholder.
    Sprite(std::string_view name);
    Sprite(const char* name) : Sprite(std::string_view(name)) {}
    Sprite(const std::string& name) : Sprite(std::string_view(name)) {}
    // Returns an empty sprite if there is no such image.
    static Sprite Find(std::string_view name);
    // Decodes a PNG or JPEG file. Returns an empty sprite if it can't be read.
    static Sprite FromImage(std::string_view bytes, std::string name = {});
    static Sprite FromPixels(const Pixels& pixels, std::string name = {});

    explicit operator bool() const { return data != nullptr; }
    const std::string& Name() const;
    // In units of its SVG file, or in pixels. In the world, 100 of them are one unit. In the user interface, each is
    // one unit.
    Vec2 Size() const { return data ? data->size : Vec2(); }
    Vec2 Pivot() const { return data ? data->pivot : Vec2{0.5f, 0.5f}; }
    Border GetBorder() const { return data ? data->border : Border(); }

    // The part of the page to draw. Transparent margins of the image are left out.
    const Page* GetPage() const { return data ? data->page.get() : nullptr; }
    Rect Source() const { return data->source; }  // in pixels of the page, y pointing down
    Rect Part() const { return data->part; }      // in units of the sprite from its upper left corner, y pointing down

    bool operator==(const Sprite&) const = default;

private:
    friend class Atlases;
    struct Data {
        std::string name;
        std::shared_ptr<const Page> page;
        Rect source;
        Rect part;
        Vec2 size;
        Vec2 pivot{0.5f, 0.5f};
        Border border;
    };
    explicit Sprite(std::shared_ptr<const Data> data) : data(std::move(data)) {}
    std::shared_ptr<const Data> data;
};
inline void ReadText(std::string_view text, Sprite& value) { value = Sprite(text); }

}  // namespace engine
