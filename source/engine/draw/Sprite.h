#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/draw/Pixels.h"

namespace engine {

class Page;

// A picture that can be drawn: baked ("pieces/apple" is content/art/pieces/apple.svg) or made at run time.
// Copies share the same pixels.
class Sprite {
public:
    // The parts of a picture that keep their size when it is stretched.
    struct Border {
        float left = 0, top = 0, right = 0, bottom = 0;
    };

    Sprite() = default;
    // A name without a picture is logged once and shows a placeholder.
    Sprite(std::string_view name);
    Sprite(const char* name) : Sprite(std::string_view(name)) {}
    Sprite(const std::string& name) : Sprite(std::string_view(name)) {}
    // None when there is no such picture.
    static Sprite Find(std::string_view name);
    // From a PNG or JPEG file's bytes; none when they are neither.
    static Sprite FromImage(std::string_view bytes, std::string name = {});
    static Sprite FromPixels(const Pixels& pixels, std::string name = {});

    explicit operator bool() const { return data != nullptr; }
    // Empty for none.
    const std::string& Name() const;
    // In the units of its SVG file, or pixels. 100 of them are one unit of the world, one is a unit of the interface.
    Vec2 Size() const { return data ? data->size : Vec2(); }
    Vec2 Pivot() const { return data ? data->pivot : Vec2{0.5f, 0.5f}; }
    Border GetBorder() const { return data ? data->border : Border(); }

    // What there is to draw: the transparent rim of a picture is left out.
    const Page* GetPage() const { return data ? data->page.get() : nullptr; }
    Rect Source() const { return data->source; }  // in pixels of the page, y downwards
    Rect Part() const { return data->part; }      // in the sprite's units, from its upper left corner, y downwards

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
