// Describes a start-up as a tree. Sequences run their children one after the other, stages run them in parallel, and
// items are the steps themselves:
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

class IBootstrapContext {
public:
    virtual ~IBootstrapContext() = default;
    // Requests a stop if the step's stage has failed or the start-up was cancelled. Steps may ignore this.
    virtual std::stop_token Token() const = 0;
};

class IBootstrapExecutable {
public:
    virtual ~IBootstrapExecutable() = default;
    // The step ends with the returned task. It fails if the task fails or if this function throws. The context and the
    // step exist until the task has ended.
    virtual Task<> Execute(const IBootstrapContext& context) = 0;
};

// A node of the tree. Ids are only used in reports, so they don't need to be unique.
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
    const std::uint32_t Contribution;  // its weight in the progress
    const bool WaitForUserInput;       // its duration may include waiting for the player
    const std::int32_t OrderId;

    // Never reset, so that the numbers are unique in this process.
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

    // These functions return the new child. With a `fill` function, they return this builder.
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
    // Returns a sequence with the id "ROOT".
    static std::unique_ptr<const BootstrapSequence> BuildSequential(
        const std::function<void(BootstrapSequenceBuilder&)>& fill);
};

}  // namespace brisklane
