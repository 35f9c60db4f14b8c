#include "foundation/startup/BootstrapTree.h"

namespace brisklane {

template <class Builder>
Builder& BootstrapListBuilder::Add(std::unique_ptr<Builder> builder) {
    Builder& added = *builder;
    stages.push_back(std::move(builder));
    return added;
}

BootstrapSequenceBuilder& BootstrapListBuilder::AddSequence(std::string id) {
    return Add(std::make_unique<BootstrapSequenceBuilder>(std::move(id)));
}
BootstrapListBuilder& BootstrapListBuilder::AddSequence(std::string id,
                                                        const std::function<void(BootstrapSequenceBuilder&)>& fill) {
    fill(AddSequence(std::move(id)));
    return *this;
}

BootstrapStageBuilder& BootstrapListBuilder::AddStage(std::string id) {
    return Add(std::make_unique<BootstrapStageBuilder>(std::move(id)));
}
BootstrapListBuilder& BootstrapListBuilder::AddStage(std::string id,
                                                     const std::function<void(BootstrapStageBuilder&)>& fill) {
    fill(AddStage(std::move(id)));
    return *this;
}

BootstrapItemBuilder& BootstrapListBuilder::AddItem(std::string id, std::shared_ptr<IBootstrapExecutable> step,
                                                    std::uint32_t contribution, bool waitForUserInput) {
    BootstrapItemBuilder& item = Add(std::make_unique<BootstrapItemBuilder>());
    item.ID = std::move(id);
    item.Func = [step = std::move(step)](const IBootstrapContext& context) { return step->Execute(context); };
    item.Contribution = contribution;
    item.WaitForUserInput = waitForUserInput;
    return item;
}

IBootstrapStage::List BootstrapListBuilder::BuildStages() const {
    IBootstrapStage::List built;
    for (const auto& stage : stages) built.push_back(stage->Build());
    return built;
}

std::unique_ptr<const BootstrapSequence> BootstrapBuilder::BuildSequential(
    const std::function<void(BootstrapSequenceBuilder&)>& fill) {
    BootstrapSequenceBuilder root("ROOT");
    fill(root);
    return root.BuildSequence();
}

}  // namespace brisklane
