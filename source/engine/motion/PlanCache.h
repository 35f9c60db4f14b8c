#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/core/Log.h"
#include "engine/device/MemoryWarning.h"
#include "engine/scene/Markup.h"

namespace engine {

// What the files of one kind say, each read once: "animator" stands for those of content/animators. A static object.
template <class Plan>
class PlanCache {
public:
    explicit PlanCache(std::string kind) : kind(std::move(kind)) {}

    // `read` makes a plan of a file's name and markup, `makeEmpty` one in place of a file that can't be used.
    template <class Read, class MakeEmpty>
    std::shared_ptr<const Plan> Find(const std::string& name, const Read& read, const MakeEmpty& makeEmpty) {
        auto& plan = plans[name];
        if (plan) return plan;
        try {
            if (const auto markup = ReadMarkup(kind + "s/" + name + ".xml"))
                plan = std::make_shared<const Plan>(read(name, *markup));
            else if (!name.empty())
                LogWarning("There is no {} \"{}\"", kind, name);
        } catch (const std::exception& error) {
            LogError("The {} \"{}\" can't be used: {}", kind, name, error.what());
        }
        if (!plan) plan = std::make_shared<const Plan>(makeEmpty());
        return plan;
    }

private:
    const std::string kind;
    std::map<std::string, std::shared_ptr<const Plan>> plans;
    const OnLowMemory forgetUnused{
        [this](Purgeable) { std::erase_if(plans, [](const auto& one) { return one.second.use_count() <= 1; }); }};
};

}  // namespace engine
