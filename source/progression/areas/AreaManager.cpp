/*
 * Holds the areas built from the task document and the saved index of the current one, and logs
 * warnings about mistakes in that document. The index may be one past the last area, which means
 * that all are complete, so lookups go through `CurrentPlace`, which limits it. Only the current
 * area has its progress loaded, each time the list or the index changes.
 */
#include "progression/areas/AreaManager.h"

#include <algorithm>
#include <set>

#include "engine/core/Log.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/SceneFile.h"
#include "game/config/DocumentErrors.h"
#include "game/profile/CustomDataManager.h"

namespace brisklane {

using engine::WeakRef;

namespace {

// Players would pay for an unknown decoration, and see no change. Without an `AreaController`, they can't build at all.
void CheckDecorations(const Project& area) {
    std::vector<std::string> shown;
    const auto mural = engine::ReadMarkup("remote/" + area.Name + ".xml");  // `nullptr` if the area is downloaded
    if (mural) {
        const auto controller = std::ranges::find_if(mural->children, [&area](const engine::Markup& component) {
            const std::string* name = component.Find("areaName");
            return component.name == "AreaController" && name && *name == area.Name;
        });
        // Without the controller there is no list to compare with, so the remaining checks of this
        // area are skipped too.
        if (controller == mural->children.end())
            return engine::LogWarning("{0}: remote/{0}.xml needs an <AreaController areaName=\"{0}\">", area.Name);
        if (const std::string* names = controller->Find("decorations")) shown = engine::SplitList(*names);
    }
    std::set<std::string> names;
    for (const TaskSet& set : area.TaskSets)
        for (const AreaTask& task : set.Tasks) {
            // The name is part of the saved key and `AreaInfo::Decoration` returns the first
            // match, so two decorations of one name would share their saved state.
            if (!names.insert(task.Name).second) engine::LogWarning("two decorations have the name {}", task.Name);
            if (mural && std::ranges::count(shown, task.AssetName) == 0)
                engine::LogWarning("{}: there is no decoration {}; {}", area.Name, task.AssetName,
                                   engine::Suggest(task.AssetName, {shown.begin(), shown.end()}));
        }
}

// Players would read the text without seeing who says it.
void CheckSpeakers(const Project& area) {
    const std::vector<std::string>& characters = area.NPCCharacters;
    for (const std::string& name : characters)
        if (!engine::HasTemplate("narration/" + name))
            engine::LogWarning("{}: the character {} needs templates/narration/{}.xml", area.Name, name, name);
    for (const TaskSet& set : area.TaskSets)
        for (const auto& dialogue : {set.PreSpeech, set.PostSpeech})
            for (const NarrationSpeechInfo& speech : dialogue)
                for (const std::string& name : {speech.LeftNPCName, speech.RightNPCName})
                    if (!name.empty() && std::ranges::count(characters, name) == 0)
                        engine::LogWarning("{}: {} is not in NPCCharacters; {}", area.Name, name,
                                           engine::Suggest(name, {characters.begin(), characters.end()}));
}

// Goes through each project and only logs, so a faulty document is still usable afterwards.
const DocumentCheck check("TASK_CONFIG", [] {
    for (const Project& project : taskConfig->Projects) {
        CheckText(project.Name);
        CheckDecorations(project);
        CheckSpeakers(project);
        // Summed in 64 bits, so that large values can't overflow before the comparison.
        std::int64_t points = 0;
        for (const TaskSet& set : project.TaskSets) {
            if (set.Tasks.empty()) engine::LogWarning("{}: players can't get past an empty set of tasks", project.Name);
            for (const auto& task : set.Tasks) {
                points += task.PopularityPoints;
                // Without a path of its own, a thumbnail is expected under the area and the asset,
                // such as "Park/Bench".
                CheckImage(task.ThumbnailPath.empty() ? project.Name + "/" + task.AssetName : task.ThumbnailPath);
                if (task.Cost < 1)
                    engine::LogWarning("{}: players would get {} for nothing: Cost is {}", project.Name, task.Name,
                                       task.Cost);
            }
        }
        if (points == 0) engine::LogWarning("{}: the tasks give no points", project.Name);
        // `AreaInfo` limits the progress to this total. If it is 100 but the tasks give 90, a
        // finished area stays at "9/10"; if it is 80, the bar is full too early.
        if (points != project.TotalPopularityPoints)
            engine::LogWarning("{}: TotalPopularityPoints is {}, but the tasks give {}", project.Name,
                               project.TotalPopularityPoints, points);
    }
});

}  // namespace

void AreaManager::LoadConfig(const TaskData& data) {
    // Destroys all areas, so pointers to them or their decorations end here.
    areaList.clear();
    for (const Project& project : data.Projects) areaList.emplace_back(project);
    if (const WeakRef area = CurrentArea()) area->LoadStatus();
    additionalConfig.clear();
    // If a key occurs twice, the last value wins.
    for (const KeyPair& pair : data.AdditionalData) additionalConfig.insert_or_assign(pair.key, pair.value);
}

// Stores the index without checking its range; `CurrentArea` copes with any value.
void AreaManager::SetCurrentAreaIndex(int index) {
    currentAreaIndex = index;
    if (const WeakRef area = CurrentArea()) area->LoadStatus();
}

WeakRef<AreaInfo> AreaManager::CurrentArea() {
    if (areaList.empty()) return nullptr;
    return &areaList[static_cast<std::size_t>(CurrentPlace())];
}

int AreaManager::CurrentPlace() const {
    // With 5 areas, an index of 5 gives 4. An empty list gives 0, which is no valid place, so
    // `CurrentArea` checks for that first.
    return std::clamp(currentAreaIndex.Get(), 0, std::max(static_cast<int>(areaList.size()) - 1, 0));
}

WeakRef<AreaInfo> AreaManager::NextArea() {
    const int index = currentAreaIndex;
    // With 5 areas, index 3 leads to the last one and index 4 to none. `std::ssize` is signed, so
    // an empty list gives -1 here instead of a huge number.
    return index >= -1 && index < std::ssize(areaList) - 1 ? &areaList[static_cast<std::size_t>(index + 1)] : nullptr;
}

WeakRef<AreaInfo> AreaManager::FindArea(std::string_view areaName) {
    const auto found = std::ranges::find(areaList, areaName, &AreaInfo::AreaName);
    return found == areaList.end() ? nullptr : &*found;
}

void AreaManager::ChangeArea() {
    // Can step one past the end, from 4 to 5 with 5 areas, which marks the last one as complete.
    // Further calls do nothing.
    if (currentAreaIndex < std::ssize(areaList)) SetCurrentAreaIndex(currentAreaIndex + 1);
}

void AreaManager::ChangeArea(int index) {
    if (index < 0 || index >= std::ssize(areaList)) return;
    const SaveTransaction change;
    // The range check above has ruled out an empty list, so there is a current area. Only this one
    // is completed or reset; a jump from 1 to 4 doesn't touch 2 and 3.
    AreaInfo& left = *CurrentArea();
    if (currentAreaIndex < index)
        left.Complete();
    else
        left.Reset();
    // Must come before `SetCurrentAreaIndex`, which reads the progress back from the profile.
    areaList[static_cast<std::size_t>(index)].Reset();
    SetCurrentAreaIndex(index);
}

}  // namespace brisklane
