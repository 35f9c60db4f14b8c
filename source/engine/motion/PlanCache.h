#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/core/Log.h"
#include "engine/device/MemoryWarning.h"
#include "engine/scene/Markup.h"

namespace engine {

// Caches the contents of all files of one kind: "animator" stands for the files of content/animators. Each file is read
// once. Use it only as a static object.
template <class Plan>
class PlanCache {
public:
    explicit PlanCache(std::string kind) : kind(std::move(kind)) {}

    // `read` converts the name and markup of a file to a plan. `makeEmpty` creates a plan if the file can't be used.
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
