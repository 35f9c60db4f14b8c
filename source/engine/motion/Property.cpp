/*
 * Resolves a name to a property of an object, then reads and writes it as up to four floats or as
 * a text. The constructor settles the kind once, trying the object's own properties before the
 * fields of its components. Get, Set and Count switch on that kind, so a new kind must be handled
 * in all three. A field is reached through the raw address `place`, which may be used just while
 * `component` is alive.
 */
#include "engine/motion/Property.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/Keys.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Property::Property(SceneObject& object, std::string_view name) : object(&object) {
    static constexpr struct {
        std::string_view name;
        Kind kind;
    } own[] = {{"at", Kind::At},       {"scale", Kind::Scale}, {"rotation", Kind::Rotation},
               {"depth", Kind::Depth}, {"size", Kind::Size},   {"active", Kind::Active},
               {"shift", Kind::Shift}, {"turn", Kind::Turn},   {"stretch", Kind::Stretch}};
    // An own name wins over a field of the same name, which can still be reached with its type, as
    // in "Label.size". On an object without a rect, "size" is left to the components.
    for (const auto& one : own)
        if (one.name == name && (one.kind != Kind::Size || object.HasRect())) kind = one.kind;
    if (kind != Kind::None) return;

    // "Label.size" is split into "Label" and "size". Without a dot the type stays empty, and a
    // component of any type matches.
    const auto dot = name.find('.');
    const std::string_view type = dot == name.npos ? std::string_view() : name.substr(0, dot);
    const std::string_view fieldName = dot == name.npos ? name : name.substr(dot + 1);
    if (FindField(fieldName, type)) return;
    // A field that is itself called alpha comes first. Otherwise "alpha" means the last number of
    // a color; if the "color" field has another type, the property stays empty.
    if (fieldName == "alpha" && FindField("color", type)) kind = kind == Kind::Color ? Kind::Alpha : Kind::None;
}

bool Property::FindField(std::string_view name, std::string_view componentType) {
    for (const auto& one : object->Components()) {
        const ComponentType* type = one->Exists() ? ComponentType::Of(*one) : nullptr;
        if (!type || (!componentType.empty() && type->name != componentType)) continue;
        field = type->FindField(name);
        if (!field) continue;
        component = one.get();
        place = field->locate(*one);
        // A type without numbers, such as a sprite, becomes Text. Set ignores it, and SetText
        // writes it.
        kind = field->type == typeid(float)           ? Kind::Float
               : field->type == typeid(int)           ? Kind::Int
               : field->type == typeid(bool)          ? Kind::Bool
               : field->type == typeid(engine::Vec2)  ? Kind::Vec2
               : field->type == typeid(engine::Color) ? Kind::Color
                                                      : Kind::Text;
        return true;
    }
    return false;
}

std::vector<Property> Property::FindAll(SceneObject& object, std::string_view name) {
    // The search ends at an object that has the property, and nothing below it is added. Siblings
    // are searched separately.
    if (const Property own(object, name); own) return {own};
    std::vector<Property> found;
    for (const auto& child : object.Children())
        for (const Property& one : FindAll(*child, name)) found.push_back(one);
    return found;
}

int Property::Count() const {
    switch (kind) {
        case Kind::None:
        case Kind::Text:
            return 0;
        case Kind::At:
        case Kind::Scale:
        case Kind::Size:
        case Kind::Shift:
        case Kind::Stretch:
        case Kind::Vec2:
            return 2;
        case Kind::Color:
            return 4;
        default:
            return 1;
    }
}

// Stretch is neutral at 1, shift and turn at 0. For the other kinds the zeros have no meaning.
Numbers Property::NeutralValue() const { return kind == Kind::Stretch ? Numbers{1, 1} : Numbers{}; }

Numbers Property::Get() const {
    // `place` is set for component fields, not for own properties. A component can be gone while
    // its object still lives, so both are checked.
    if (!object || (place && !component)) return {};
    const auto pair = [](engine::Vec2 value) { return Numbers{value.x, value.y}; };
    switch (kind) {
        case Kind::None:
        case Kind::Text:
            return {};
        case Kind::At:
            return pair(object->Position());
        case Kind::Scale:
            return pair(object->Scale());
        case Kind::Rotation:
            return {object->Rotation()};
        case Kind::Depth:
            return {object->Depth()};
        case Kind::Size:
            return pair(object->GetRect().size);
        case Kind::Active:
            return {object->IsActiveSelf() ? 1.0f : 0.0f};
        case Kind::Shift:
            return pair(object->GetPose().shift);
        case Kind::Turn:
            return {object->GetPose().turn};
        case Kind::Stretch:
            return pair(object->GetPose().stretch);
        case Kind::Float:
            return {*static_cast<float*>(place)};
        case Kind::Int:
            return {static_cast<float>(*static_cast<int*>(place))};
        case Kind::Bool:
            return {*static_cast<bool*>(place) ? 1.0f : 0.0f};
        case Kind::Vec2:
            return pair(*static_cast<engine::Vec2*>(place));
        case Kind::Alpha:
            return {static_cast<engine::Color*>(place)->a};
        case Kind::Color: {
            const auto& color = *static_cast<engine::Color*>(place);
            return {color.r, color.g, color.b, color.a};
        }
    }
    return {};
}

void Property::Set(const Numbers& to) const {
    if (!object || (place && !component)) return;
    switch (kind) {
        case Kind::None:
        case Kind::Text:
            return;
        case Kind::At:
            return object->SetPosition({to[0], to[1]});
        case Kind::Scale:
            return object->SetScale({to[0], to[1]});
        case Kind::Rotation:
            return object->SetRotation(to[0]);
        case Kind::Depth:
            return object->SetDepth(to[0]);
        case Kind::Size: {
            // Start from the present rect, because SetRect takes a whole one and the other values
            // must survive.
            AnchoredRect rect = object->GetRect();
            rect.size = {to[0], to[1]};
            return object->SetRect(rect);
        }
        case Kind::Active:
            // Animations write this again and again, so SetActive is called just on a change. A
            // blend from 0 to 1 switches on after its middle, since exactly 0.5 still counts as
            // off.
            if (object->IsActiveSelf() != (to[0] > 0.5f)) object->SetActive(to[0] > 0.5f);
            return;
        case Kind::Shift:
        case Kind::Turn:
        case Kind::Stretch: {
            // Three properties share one pose. Reading it whole lets a change of the turn keep the
            // shift and the stretch.
            Pose pose = object->GetPose();
            if (kind == Kind::Shift) pose.shift = {to[0], to[1]};
            if (kind == Kind::Turn) pose.turn = to[0];
            if (kind == Kind::Stretch) pose.stretch = {to[0], to[1]};
            return object->SetPose(pose);
        }
        case Kind::Float:
            *static_cast<float*>(place) = to[0];
            return;
        // Rounds to the nearest number, so 2.5 gives 3 and -2.5 gives -3. Get returns the rounded
        // value, so blend from a saved start and not from the last result, or small steps are
        // lost.
        case Kind::Int:
            *static_cast<int*>(place) = static_cast<int>(std::lround(to[0]));
            return;
        case Kind::Bool:
            *static_cast<bool*>(place) = to[0] > 0.5f;
            return;
        case Kind::Vec2:
            *static_cast<engine::Vec2*>(place) = {to[0], to[1]};
            return;
        case Kind::Alpha:
            static_cast<engine::Color*>(place)->a = to[0];
            return;
        case Kind::Color:
            *static_cast<engine::Color*>(place) = {to[0], to[1], to[2], to[3]};
            return;
    }
}

void Property::SetText(const std::string& text) const {
    if (Count() > 0) {
        // If the text has fewer numbers than the property, its last one is repeated: a single 2
        // for "scale" gives 2 and 2. Callers must expect an exception for a text that is not a
        // number.
        const auto key = ReadNumberKey(text);
        if (!key) throw FormatException("\"" + text + "\" is not a number");
        Numbers numbers{};
        for (int index = 0; index < Count(); ++index)
            numbers[index] = key->numbers[std::min<std::size_t>(index, key->numbers.size() - 1)];
        return Set(numbers);
    }
    if (!object || !component) return;
    // Reading may put off some work into `later`. It is done before returning, so that the field
    // is complete by then.
    std::vector<std::function<void()>> later;
    FieldReading reading{*object, later};
    field->read(*component, &text, nullptr, reading);
    for (const auto& set : later) set();
}

}  // namespace engine
