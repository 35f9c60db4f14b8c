#include "app/GameCheck.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <fmt/core.h>
#include <fstream>
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <sys/wait.h>
#include <system_error>
#include <unistd.h>
#include <utility>

#include "app/App.h"
#include "app/CommandConsole.h"
#include "app/ErrorPlaces.h"
#include "engine/core/Content.h"
#include "engine/core/DateTime.h"
#include "engine/core/Json.h"
#include "engine/core/WarningCollector.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Touch.h"
#include "game/GamePopups.h"
#include "game/config/records/MiscellaneousData.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/AreaStory.h"
#include "progression/areas/TaskData.h"
#include "progression/narration/NarrationController.h"
#include "social/tournament/StarTournamentDataConfig.h"

namespace brisklane {

using namespace engine;

namespace {

using Errors = std::vector<std::string>;

// --- what is played

// Popups that need more than a player at home or in a level.
const std::vector<std::string> ofTeam{"MY_CLAN_INFO_POPUP", "EDIT_CLAN_INFO_POPUP"};
const std::vector<std::string> ofTournament{"STAR_TOURNAMENT_POPUP"};
const std::vector<std::string> ofLeague{"LEAGUE_POPUP", "LEVEL_GOALS_LEAGUE"};
const std::vector<std::string> ofDebugBuild{"CHEAT_POPUP", "ENGINEER_POPUP"};

std::vector<std::string> OtherPopups(bool inLevel) {
    std::vector<std::string> popups = PopupNames();
    std::erase_if(popups, [inLevel](const std::string& name) { return NeedsLevel(name) != inLevel; });
    for (const auto& others : {ofTeam, ofTournament, ofLeague, ofDebugBuild})
        std::erase_if(popups, [&others](const std::string& name) { return std::ranges::count(others, name) > 0; });
    return popups;
}

// Script commands, and the functions below. The game goes on if a step that begins with "?" fails, because that can
// happen with correct content.
using Steps = std::vector<std::string>;

void AwaitDialogue(CommandConsole& console) {
    try {
        console.Execute("until GoOn 10");
    } catch (const Exception&) {
        throw Exception("there is no dialogue in Mural/Front/Narration");  // the path leads to its file
    }
}

// Taps until the dialogue has ended. The first tap on a text shows the rest of it.
void ReadDialogue(CommandConsole& console) {
    constexpr int maxTaps = 100;
    for (int taps = 0; AreaStory::Instance()->IsRunning(); ++taps) {
        if (taps == maxTaps) {
            const SceneObject& dialogue = NarrationController::Instance()->Object();
            const SceneObject* touched = Touch::At(Touch::WorldPoint());
            throw Exception(touched && !touched->IsBelow(dialogue)
                                ? fmt::format("{} keeps taps from {}", touched->Path(), dialogue.Path())
                                : "no tap ends the dialogue of " + dialogue.Path());
        }
        console.Execute("tap 540,960");
        console.Execute("wait 1");
    }
}

void BuildDecoration(CommandConsole& console) {
    const auto countBuilt = [] {
        return std::ranges::count_if(AreaManager::Instance().CurrentArea()->DecorationList(),
                                     &DecorationInfo::IsPlaced);
    };
    const auto before = countBuilt();
    console.Execute("tap Areas/Build");
    if (countBuilt() == before) throw Exception("the player can't build anything");
    console.Execute("wait 10");
}

const std::map<std::string, void (*)(CommandConsole& console), std::less<>> longSteps{
    {"await a dialogue", AwaitDialogue}, {"read the dialogue", ReadDialogue}, {"build a decoration", BuildDecoration}};

struct Visit {
    const char* name;
    int level;
    Steps steps;
};

void AddPopups(Steps& steps, const std::vector<std::string>& popups) {
    for (const std::string& popup : popups) {
        steps.insert(steps.end(), {"popup " + popup, "wait 1"});
        if (popup == "AREA_COMPLETED_POPUP") steps.insert(steps.end(), {"tap AreaCompleted/Tap", "wait 2"});
        if (popup == "MULTIPLE_AD_VIEW") steps.insert(steps.end(), {"wait 10", "tap Close"});
    }
    steps.insert(steps.end(), {"popup", "wait 1"});
}

// Closes everything that opens for a returning player.
const Steps arrival{"until TabBar/Home/Text", "wait 3", "popup", "wait 3",
                    "?tap CrossPromo/Close",  "wait 1", "popup", "wait 1"};

template <class Document>
Document Read(const char* name, JsonRules rules = JsonRules::General) {
    return FromJson<Document>(Content::Text(fmt::format("configs/{}", name)).value_or(""), rules);
}

std::vector<Project> ReadAreas() { return Read<TaskData>("TASK_CONFIG").Projects; }

MiscellaneousData ReadGeneral() { return Read<MiscellaneousData>("MISCELLANEOUS_CONFIG", JsonRules::FieldNames); }

Visit AtHome() {
    const std::vector<Project> areas = ReadAreas();
    // Games without areas or without a map are allowed, too: see `OptionalParts`.
    const bool hasAreas = Content::Exists("templates/home/area.xml"), hasNextArea = hasAreas && areas.size() > 1;
    Steps steps = arrival;
    if (hasNextArea) steps.insert(steps.end(), {"tap NewArea", "wait 1", "tap Unlock", "wait 5"});
    if (hasNextArea && !areas[1].TaskSets[0].PreSpeech.empty()) steps.push_back("await a dialogue");
    if (hasAreas)
        steps.insert(steps.end(), {"read the dialogue", "wait 2", "build a decoration", "?tap Skip", "wait 3",
                                   "read the dialogue", "wait 2"});
    for (const auto& [tab, screen] :
         {std::pair("Shop", "Shop"), {"Ranking", "Leaderboard"}, {"Map", "Map"}, {"Home", "Home"}})
        steps.insert(steps.end(), {fmt::format("tap TabBar/{}", tab), fmt::format("until Screens/{}/ 5", screen)});
    if (hasNextArea && Content::Exists("templates/home_screens/map.xml"))  // also visit the completed area
        steps.insert(steps.end(),
                     {"tap TabBar/Map", "tap Area/Completed", "wait 3", "tap View/Back", "until Screens/Home/ 5"});
    steps.push_back("wait 1");
    AddPopups(steps, OtherPopups(false));
    return {"at home", ReadGeneral().MaxLevels, steps};
}

// The tournament needs a player who has won a level. So replace the last one, which may be hard, by the first one.
Visit InLevel() {
    const int last = ReadGeneral().MaxLevels;
    Steps steps = arrival;
    steps.insert(steps.end(), {"edit " + (Content::Root() / "levels/1.txt").string(), "tap PlayButtons/", "wait 1",
                               "tap Play", "until state Playing", "until settled"});
    AddPopups(steps, OtherPopups(true));
    steps.insert(steps.end(), {"gift 20", "play", "until state Win 30", "wait 3", "tap Collect",
                               "until TabBar/Home/Text", "wait 5"});
    if (Read<StarTournamentDataConfig>("STAR_TOURNAMENT_CONFIG").UnlockLevel <= last) AddPopups(steps, ofTournament);
    return {"a level", last, steps};
}

// Also joins a team, because some games only open teams in the league.
Visit InLeague() {
    const MiscellaneousData general = ReadGeneral();
    const int level = general.MaxLevels + 1;
    Steps steps = arrival;
    if (general.FeatureSwitchConfig.ClanEnabled && general.ClanConfigsData.UnlockLevel <= level) {
        steps.insert(steps.end(), {"tap TabBar/Team", "until Team/View", "wait 2", "tap Team/View", "until Frame/Join",
                                   "wait 1", "tap Frame/Join", "until Head/Invite"});
        AddPopups(steps, ofTeam);
        steps.insert(steps.end(), {"tap TabBar/Home", "wait 1"});
    }
    steps.insert(steps.end(), {"tap EnterLeague", "wait 2", "tap Enter", "wait 4"});
    AddPopups(steps, ofLeague);
    return {"the league", level, steps};
}

// Returns a player who knows all tutorials. If there is a second area, the first one is complete.
std::vector<DataItem> ProfileAt(int level) {
    std::vector<DataItem> profile{{"PlayerName", "Wren"},
                                  {"CurrentMatchThreeLevel", std::to_string(level)},
                                  {"SuppliesCount", "1000000"},
                                  {"FtueStagesCompleted", "5"},
                                  {"UnforcedFtueData",
                                   "OnPreBoosterIntro,OnThemeCompleted,OnMapVisit,OnTrashFill,OnQuestScreenVisit,"
                                   "OnBattlePassIntro1,OnBattlePassIntro2"}};
    if (const auto areas = ReadAreas(); areas.size() > 1) {
        profile.push_back({"CurrentTaskSetIndex", std::to_string(areas[0].TaskSets.size())});
        profile.push_back({areas[0].Name + "reward_given", "1"});
    }
    return profile;
}

// --- playing

// Requests may fail for reasons that have nothing to do with the content.
bool IsAboutServices(const std::string& message) {
    constexpr std::string_view beginnings[] = {
        "analytics: ", "pylon: ", "starting the game server: ", "LoadUserIdentity ", "GetLeagueScore "};
    return std::ranges::any_of(beginnings, [&message](auto beginning) { return message.starts_with(beginning); });
}

using Report = std::function<void(const std::string& line)>;

// Begins the line that names the next step. All other lines are errors.
constexpr char stepMark = '>';

// Finds buttons without a function. If there is no other one on the screen, players can't go on.
void CheckButtons() {
    std::vector<Button*> buttons;
    for (const SceneObject* root : Scenes::Roots()) root->CollectInChildren(buttons);
    for (const Button* button : buttons) {
        if (!button->press.IsEmpty() || !button->pressed.IsEmpty() || !button->CanBeTouched()) continue;
        const SceneObject* touched = Touch::At(button->Object().WorldRect().Center());
        if (touched && touched->IsBelow(button->Object()))
            LogWarning("nothing happens after a tap on {}", button->Object().Path());
    }
}

// Follows the steps until one of them fails. If a popup doesn't open, the others are still tried.
void Play(const Visit& visit, const Report& report) {
    Options options{.headless = true, .script = "-", .profile = ProfileAt(visit.level)};
    options.seed = 7;
    options.now = DateTime::Read("2026-03-07T20:00:00Z").at;
    std::optional<App> app;
    std::optional<CommandConsole> console;
    std::string popup;
    // Returns false if the step fails.
    const auto follow = [&](const std::string& name, const std::function<void()>& step) {
        report(fmt::format("{}playing {}: \"{}\"", stepMark, visit.name, name));
        WarningCollector warnings;
        std::string failure;
        try {
            step();
            CheckButtons();
        } catch (const std::exception& error) {
            failure = error.what();
        }
        std::erase_if(warnings.messages, IsAboutServices);
        // The sample data of a popup may refuse to show it to this player, such as an offer when there is none.
        const bool mayFail =
            name.starts_with('?') || (name.starts_with("popup") && !failure.starts_with("waiting for"));
        if (!failure.empty() && warnings.messages.empty() && !mayFail)
            warnings.messages.push_back(fmt::format("\"{}\" fails: {}", name, failure));
        for (const std::string& warning : warnings.messages) {
            const std::string error = ErrorPlaces::Locate(warning, popup);
            report(error.find(".xml:") == error.npos ? fmt::format("playing {}: {}", visit.name, error) : error);
        }
        return failure.empty();
    };
    ErrorPlaces::Record();
    if (!follow("start", [&] { console.emplace(app.emplace(options)); })) return;
    // Without a server of its own, the game would send requests to a real one, or wait for replies.
    if (!app->Services()) return;
    for (const std::string& step : visit.steps) {
        const bool isOptional = step.starts_with('?'), isPopup = step.starts_with("popup");
        if (isPopup) popup = step.substr(std::min<std::size_t>(step.size(), 6));
        const auto longStep = longSteps.find(step);
        const bool hasWorked = follow(step, [&] {
            longStep == longSteps.end() ? console->Execute(step.substr(isOptional)) : longStep->second(*console);
        });
        if (!hasWorked && !isOptional && !isPopup) return;
    }
}

// Calls a function in a copy of this process, because a process can only run one game.
class ProcessCopy {
public:
    explicit ProcessCopy(const std::function<void(const Report& report)>& work) {
        std::fflush(nullptr);  // otherwise, both processes would print it
        process = fork();
        if (process < 0) throw std::system_error(errno, std::generic_category(), "can't start a game");
        if (process > 0) return;
        const int nowhere = open("/dev/null", O_RDWR);
        for (const int output : {STDOUT_FILENO, STDERR_FILENO}) dup2(nowhere, output);
        [&]() noexcept {  // an exception must not return to the code that both processes share
            std::ofstream lines(file);
            work([&lines](std::string line) {
                std::ranges::replace(line, '\n', ' ');
                lines << line << std::endl;
            });
        }();
        std::_Exit(0);
    }
    ~ProcessCopy() { Wait(); }
    ProcessCopy(const ProcessCopy&) = delete;

    // Returns the errors that the function has reported.
    Errors Finish() {
        const bool hasCrashed = Wait() != 0;
        std::ifstream lines(file);
        Errors errors;
        std::string step = "starting";
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with(stepMark))
                step = line.substr(1);
            else
                errors.push_back(line);
        }
        if (hasCrashed) errors.push_back("the game has crashed while " + step);
        return errors;
    }

private:
    int Wait() {
        int status = 0;
        if (process > 0) waitpid(std::exchange(process, 0), &status, 0);
        return status;
    }

    const TemporaryFolder folder;
    const std::filesystem::path file = folder.path / "errors";
    pid_t process = 0;
};

// Repeats a game with errors, and reports those that appear again. On a busy machine, the game server may reply late.
void PlayTwice(const Visit& visit, const Report& report) {
    const auto play = [&visit] { return ProcessCopy([&visit](const Report& send) { Play(visit, send); }).Finish(); };
    const Errors errors = play();
    if (errors.empty()) return;
    for (const std::string& error : play())
        if (std::ranges::count(errors, error) > 0) report(error);
}

}  // namespace

std::future<std::vector<std::string>> PlayGames() {
    std::list<ProcessCopy> games;
    for (const auto& visit : {AtHome, InLevel, InLeague})
        games.emplace_back([&visit](const Report& report) { PlayTwice(visit(), report); });
    return std::async(std::launch::deferred, [games = std::move(games)]() mutable {
        Errors all;
        for (ProcessCopy& game : games)
            for (const std::string& error : game.Finish())
                if (std::ranges::count(all, error) == 0) all.push_back(error);
        return all;
    });
}

}  // namespace brisklane
