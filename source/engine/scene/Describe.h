/*
 * Builds the functions through which scene files, copies and clips reach the members of a
 * component class. A static Registration walks the members that Boost.Describe knows and hands one
 * ComponentType to ComponentType::Register. MakeField wraps a field in functions that cast the
 * Component back to its class. Reading goes through ReadField, which picks a branch by type and
 * calls itself for list items and, by way of ReadRecord, for nested structs. References wait in
 * `later` until the tree is complete, and CopyField redirects them with the table of copies.
 */
#pragma once

// Makes a component class known to scene files by its name. Include this file in the source file of the class, and use
// the macro once:
//
//     // Timer.h, after the class
//     BOOST_DESCRIBE_STRUCT(Timer, (Component), (seconds, target, OnStopClicked))
//     // Timer.cpp
//     DESCRIBE_COMPONENT(Timer);
//
// Never include it in headers, because it takes long to compile.

#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <charconv>
#include <type_traits>

#include "engine/scene/ComponentType.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/SceneObject.h"

namespace engine::describe {

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<WeakRef<T>> : std::true_type {
    using Target = T;
};
template <class T>
struct IsVector : std::false_type {};
template <class T, class A>
struct IsVector<std::vector<T, A>> : std::true_type {
    using Item = T;
};

using namespace boost::describe;

// Includes private fields and those of base classes, as far as each class lists its own for
// Boost.Describe.
template <class T>
using FieldsOf = describe_members<T, mod_any_access | mod_inherited>;

// Components are described too, but they derive from WeakRefTarget and are referred to, not read
// or copied as values.
template <class T>
constexpr bool IsRecord = std::is_class_v<T>&& has_describe_members<T>::value && !std::is_base_of_v<WeakRefTarget, T>;

// Declared early because ReadRecord and ReadField call each other.
template <class T>
void ReadField(T& field, const std::string* text, const Markup* element, FieldReading& reading);

// Reads a struct from an element such as <clip name="pop" volume="0.5"/>. Attributes and child elements are its fields.
template <class T>
void ReadRecord(T& record, const Markup& element, FieldReading& reading) {
    const auto read = [&](std::string_view name, const std::string* text, const Markup* child) {
        bool found = false;
        std::vector<std::string_view> names;
        // mp_for_each can't stop early, so `names` is complete when the error below needs a
        // suggestion.
        boost::mp11::mp_for_each<FieldsOf<T>>([&](auto field) {
            names.push_back(field.name);
            if (name != field.name) return;
            found = true;
            ReadField(record.*field.pointer, text, child, reading);
        });
        if (!found) throw MarkupError(element, "no field \"" + std::string(name) + "\"; " + Suggest(name, names));
    };
    // Attributes come first: a list given as an attribute replaces the old content, and child
    // elements of the same name then append to it.
    for (const auto& [name, value] : element.attributes) read(name, &value, nullptr);
    for (const Markup& child : element.children) read(child.name, nullptr, &child);
}

template <class T>
void ReadField(T& field, const std::string* text, const Markup* element, FieldReading& reading) {
    if constexpr (IsRef<T>::value) {
        using Target = typename IsRef<T>::Target;
        if (!text) throw FormatException("expected a path");
        // `field` can be captured by reference, because the component lives until the tree is built.
        reading.later.push_back([&field, path = *text, object = &reading.object] {
            // Paths start at the object that holds the component, even for a reference inside a
            // nested struct.
            SceneObject* found = path == "." ? object : object->Find(path);
            if (!found) throw FormatException("there is no object at \"" + path + "\"");
            if constexpr (std::is_same_v<Target, SceneObject>) {
                field = found;
            } else {
                field = found->Get<Target>();
                if (!field) throw FormatException("\"" + path + "\" has no component of the right type");
            }
        });
    } else if constexpr (IsVector<T>::value) {
        if (element) {  // each element is one item
            field.emplace_back();
            if constexpr (IsRecord<typename IsVector<T>::Item>) {
                // Kept apart from `later`, because these functions hold addresses inside an item
                // that may still move. They are never run and only show whether the item has
                // references.
                std::vector<std::function<void()>> references;
                FieldReading first{reading.object, references};
                ReadRecord(field.back(), *element, first);
                if (references.empty()) return;
                // Items move in memory as the list grows. So read items with references again when the list is
                // complete.
                reading.later.push_back([&field, index = field.size() - 1, item = *element, object = &reading.object] {
                    // Runs when the list has its final size. It finds its item by index and has
                    // its own copy of the element, so it needs no address from the first reading.
                    std::vector<std::function<void()>> now;
                    FieldReading again{*object, now};
                    // Starts from a blank item. Otherwise a list inside it that is made of child
                    // elements would get them twice, once from each reading.
                    field[index] = {};
                    ReadRecord(field[index], item, again);
                    // There is no need to wait again, since the tree exists by now.
                    for (const auto& set : now) set();
                });
            } else if (const std::string* value = element->Find("value"))
                ReadField(field.back(), value, nullptr, reading);
        } else {
            field.clear();
            const std::vector<std::string> items = SplitList(*text);
            // Sets the full size before reading, because a reference keeps the address of its item
            // until later.
            field.resize(items.size());
            for (std::size_t index = 0; index < items.size(); ++index) {
                // std::vector<bool> packs its values into bits, so there is no bool that ReadField
                // could take by reference.
                if constexpr (std::is_same_v<typename IsVector<T>::Item, bool>) {
                    bool item = false;
                    ReadText(items[index], item);
                    field[index] = item;
                } else {
                    ReadField(field[index], &items[index], nullptr, reading);
                }
            }
        }
    } else if constexpr (IsRecord<T> && !requires(T & value) { ReadText(std::string_view(), value); }) {
        // A struct that has a ReadText doesn't get here. It is read from an attribute, in the last
        // branch.
        if (!element) throw FormatException("expected a child element");
        ReadRecord(field, *element, reading);
    } else {
        if (!text) throw FormatException("expected an attribute, not an element");
        ReadText(*text, field);
    }
}

template <class T>
void CopyField(const T& from, T& to, const Copies& copies) {
    if constexpr (IsRef<T>::value) {
        using Target = typename IsRef<T>::Target;
        Target* target = from.Get();
        const auto copy = target ? copies.find(target) : copies.end();
        // A reference to something inside the copied tree leads to its copy. One that leads
        // outside keeps its target, and an empty one stays empty.
        to = copy == copies.end() ? target : static_cast<Target*>(dynamic_cast<Target*>(copy->second));
    } else if constexpr (IsVector<T>::value && !std::is_same_v<T, std::vector<bool>>) {
        // Goes item by item, so that references inside the items are redirected as well.
        to.resize(from.size());
        for (std::size_t index = 0; index < from.size(); ++index) CopyField(from[index], to[index], copies);
    } else if constexpr (std::is_copy_assignable_v<T>) {
        // The assignment also carries over members that aren't described. The described fields are
        // then copied again to redirect their references. A type that can't be assigned is
        // skipped, so the copy keeps its own value.
        to = from;
        if constexpr (IsRecord<T>)
            boost::mp11::mp_for_each<FieldsOf<T>>(
                [&](auto field) { CopyField(from.*field.pointer, to.*field.pointer, copies); });
    }
}

template <class Member>
struct MemberField;
// Takes the type of a field from a pointer to it: for `float Timer::*`, Type is float.
template <class Owner, class T>
struct MemberField<T Owner::*> {
    using Type = T;
};

// The lambdas capture nothing, since T and Descriptor tell them everything, and so they convert to
// the plain function pointers of FieldType. The component passed to them must be a T, because the
// casts don't check it.
template <class T, class Descriptor>
FieldType MakeField() {
    return {Descriptor::name,
            [](Component& component, const std::string* text, const Markup* element, FieldReading& reading) {
                ReadField(static_cast<T&>(component).*Descriptor::pointer, text, element, reading);
            },
            [](const Component& from, Component& to, const Copies& copies) {
                CopyField(static_cast<const T&>(from).*Descriptor::pointer, static_cast<T&>(to).*Descriptor::pointer,
                          copies);
            },
            [](Component& component) -> void* { return &(static_cast<T&>(component).*Descriptor::pointer); },
            typeid(typename MemberField<std::remove_cv_t<decltype(Descriptor::pointer)>>::Type)};
}

// Has no definition of its own, so describing a function that is const or has two parameters stops
// the build.
template <class T, class Operation>
struct Caller;
template <class T, class Result, class Owner>
struct Caller<T, Result (Owner::*)()> {
    // Ignores the text, so a default argument does no harm here.
    template <class Descriptor>
    static void Call(Component& component, std::string_view) {
        // Calling a coroutine only returns its Routine, which would be dropped without
        // StartRoutine.
        if constexpr (std::is_same_v<Result, Routine>)
            component.StartRoutine((static_cast<T&>(component).*Descriptor::pointer)());
        else
            (static_cast<T&>(component).*Descriptor::pointer)();
    }
};
template <class T, class Result, class Owner, class Argument>
struct Caller<T, Result (Owner::*)(Argument)> {
    template <class Descriptor>
    static void Call(Component& component, std::string_view text) {
        // A parameter such as `const std::string&` needs a value to read into, so the reference
        // and const are removed.
        std::decay_t<Argument> argument{};
        ReadText(text, argument);
        if constexpr (std::is_same_v<Result, Routine>)
            component.StartRoutine((static_cast<T&>(component).*Descriptor::pointer)(std::move(argument)));
        else
            (static_cast<T&>(component).*Descriptor::pointer)(std::move(argument));
    }
};

template <class T>
struct Registration {
    explicit Registration(const char* name) {
        ComponentType type{name, Component::StepsOf<T>(), [] { return std::unique_ptr<Component>(new T); }, {}, {}};
        boost::mp11::mp_for_each<FieldsOf<T>>(
            [&](auto field) { type.fields.push_back(MakeField<T, decltype(field)>()); });
        boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited | mod_function>>(
            [&](auto function) {
                using Descriptor = decltype(function);
                // Each function gets its own instance of Call, whose address fits the plain
                // pointer in FunctionType.
                type.functions.push_back(
                    {Descriptor::name,
                     &Caller<T, std::remove_cv_t<decltype(Descriptor::pointer)>>::template Call<Descriptor>});
            });
        ComponentType::Register(typeid(T), std::move(type));
    }
};

}  // namespace engine::describe

// The constructor of the static object registers the class. The name is also pasted into that of
// the variable, so Type must be a plain identifier without a namespace.
#define DESCRIBE_COMPONENT(Type) static const ::engine::describe::Registration<Type> register##Type(#Type)
