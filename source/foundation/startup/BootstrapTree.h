// A start-up as data: sequences run their children in order, stages side by side, items are the steps themselves.
//
//     const auto tree = BootstrapBuilder::BuildSequential([](BootstrapSequenceBuilder& root) {
//         root.AddStage("init", [](BootstrapStageBuilder& init) {
//             init.AddItem("profile", std::make_shared<ProfileStep>());
//         });
//     });
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <stop_token>
#include <string>
#include <vector>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// What a running step is told.
class IBootstrapContext {
public:
    virtual ~IBootstrapContext() = default;
    // Stopped when the step's stage has failed or the whole start-up is cancelled; a step may go on all the same.
    virtual std::stop_token Token() const = 0;
};

class IBootstrapExecutable {
public:
    virtual ~IBootstrapExecutable() = default;
    // The step ends with the task, which the context and the step itself outlive; it fails if the task or this call
    // does.
    virtual Task<> Execute(const IBootstrapContext& context) = 0;
};

// A built node. Ids serve reports only: they may repeat.
struct IBootstrapStage {
    using List = std::vector<std::unique_ptr<const IBootstrapStage>>;

    explicit IBootstrapStage(std::string id, List stages = {}) : ID(std::move(id)), Stages(std::move(stages)) {}
    virtual ~IBootstrapStage() = default;

    const std::string ID;
    const List Stages;
};

struct BootstrapSequence : IBootstrapStage {
    using IBootstrapStage::IBootstrapStage;
};
struct BootstrapStage : IBootstrapStage {
    using IBootstrapStage::IBootstrapStage;
};
struct BootstrapItem : IBootstrapStage {
    using Callable = std::function<Task<>(const IBootstrapContext&)>;

    explicit BootstrapItem(std::string id, Callable func, std::uint32_t contribution = 1, bool waitForUserInput = false)
        : IBootstrapStage(std::move(id)),
          Func(std::move(func)),
          Contribution(contribution),
          WaitForUserInput(waitForUserInput),
          OrderId(++CurrentOrderIndex) {}

    const Callable Func;
    const std::uint32_t Contribution;  // its share of the progress
    const bool WaitForUserInput;       // its time may include the player's
    const std::int32_t OrderId;

    // Counts on through all trees of the process.
    static inline std::int32_t CurrentOrderIndex = -1;
};

class IBootstrapBuilder {
public:
    virtual ~IBootstrapBuilder() = default;
    virtual std::unique_ptr<const IBootstrapStage> Build() const = 0;
};

struct BootstrapItemBuilder : IBootstrapBuilder {
    std::string ID;
    BootstrapItem::Callable Func;
    std::uint32_t Contribution = 1;
    bool WaitForUserInput = false;

    std::unique_ptr<const IBootstrapStage> Build() const override {
        return std::make_unique<BootstrapItem>(ID, Func, Contribution, WaitForUserInput);
    }
};

class BootstrapSequenceBuilder;
class BootstrapStageBuilder;

class BootstrapListBuilder : public IBootstrapBuilder {
public:
    explicit BootstrapListBuilder(std::string id) : ID(std::move(id)) {}
    const std::string ID;

    // These answer the new child, or with a function that fills it, this builder.
    BootstrapSequenceBuilder& AddSequence(std::string id);
    BootstrapListBuilder& AddSequence(std::string id, const std::function<void(BootstrapSequenceBuilder&)>& fill);
    BootstrapStageBuilder& AddStage(std::string id);
    BootstrapListBuilder& AddStage(std::string id, const std::function<void(BootstrapStageBuilder&)>& fill);

    BootstrapItemBuilder& AddItem(std::string id, std::shared_ptr<IBootstrapExecutable> step,
                                  std::uint32_t contribution = 1, bool waitForUserInput = false);

protected:
    IBootstrapStage::List BuildStages() const;

private:
    template <class Builder>
    Builder& Add(std::unique_ptr<Builder> builder);
    std::vector<std::unique_ptr<IBootstrapBuilder>> stages;
};

class BootstrapSequenceBuilder : public BootstrapListBuilder {
public:
    using BootstrapListBuilder::BootstrapListBuilder;
    std::unique_ptr<const IBootstrapStage> Build() const override { return BuildSequence(); }
    std::unique_ptr<const BootstrapSequence> BuildSequence() const {
        return std::make_unique<BootstrapSequence>(ID, BuildStages());
    }
};

class BootstrapStageBuilder : public BootstrapListBuilder {
public:
    using BootstrapListBuilder::BootstrapListBuilder;
    std::unique_ptr<const IBootstrapStage> Build() const override {
        return std::make_unique<BootstrapStage>(ID, BuildStages());
    }
};

class BootstrapBuilder {
public:
    // The root is a sequence named "ROOT".
    static std::unique_ptr<const BootstrapSequence> BuildSequential(
        const std::function<void(BootstrapSequenceBuilder&)>& fill);
};

}  // namespace brisklane
