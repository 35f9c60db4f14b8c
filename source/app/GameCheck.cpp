#include "app/GameCheck.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <fmt/format.h>
#include <fstream>
#include <functional>
#include <list>
#include <optional>
#include <sys/wait.h>
#include <system_error>
#include <unistd.h>
#include <utility>

#include "app/App.h"
#include "app/CommandConsole.h"
#include "engine/core/Content.h"
#include "engine/core/DateTime.h"
#include "engine/core/Json.h"
#include "engine/core/WarningCollector.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Markup.h"
#include "game/GamePopups.h"
#include "game/config/records/MiscellaneousData.h"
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

// Script commands. The game goes on if one that begins with "?" fails, because that can happen with correct content.
using Steps = std::vector<std::string>;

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

// Plays the dialogue of the area, and closes everything else that opens for a returning player.
const Steps arrival{"until TabBar/Home/Text", "wait 3", "popup", "wait 2", "?tap GoOn", "wait 2", "?tap Skip", "wait 3",
                    "?tap CrossPromo/Close",  "wait 1", "popup", "wait 1"};

template <class Document>
Document Read(const char* name, JsonRules rules = JsonRules::General) {
    return FromJson<Document>(Content::Text(fmt::format("configs/{}", name)).value_or(""), rules);
}

MiscellaneousData ReadGeneral() { return Read<MiscellaneousData>("MISCELLANEOUS_CONFIG", JsonRules::FieldNames); }

Visit AtHome() {
    Steps steps = arrival;
    steps.insert(steps.end(), {"tap TabBar/Shop", "wait 1", "tap TabBar/Map", "wait 1", "tap TabBar/Ranking", "wait 1",
                               "tap TabBar/Home", "wait 1"});
    AddPopups(steps, OtherPopups(false));
    return {"at home", ReadGeneral().MaxLevels, steps};
}

// The tournament needs a player who has won a level. So replace the last one, which may be hard, by the first one.
Visit InLevel() {
    const int last = ReadGeneral().MaxLevels;
    Steps steps = arrival;
    steps.insert(steps.end(), {"edit " + (Content::Root() / "levels/1.txt").string(), "popup LEVEL_GOALS", "tap Play",
                               "until state Playing", "until settled"});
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

// A player who knows all tutorials.
const std::vector<DataItem> player{{"PlayerName", "Wren"},
                                   {"FtueStagesCompleted", "5"},
                                   {"UnforcedFtueData",
                                    "OnPreBoosterIntro,OnThemeCompleted,OnMapVisit,OnTrashFill,OnQuestScreenVisit,"
                                    "OnBattlePassIntro1,OnBattlePassIntro2"}};

// --- the place of an error

const Markup* FindObject(const Markup& markup, std::string_view name) {
    if (const std::string* own = markup.Find("name"); own && *own == name) return &markup;
    for (const Markup& child : markup.children)
        if (const Markup* found = FindObject(child, name)) return found;
    return nullptr;
}

// Returns the references that the element of a component leaves out, separated by commas.
std::string MissingReferences(const Markup& element) {
    std::string names;
    if (const ComponentType* type = ComponentType::Find(element.name))
        for (const FieldType& field : type->fields)
            if (std::string_view(field.type.name()).find("WeakRef") != std::string_view::npos &&
                !element.Find(field.name) && std::ranges::count(element.children, field.name, &Markup::name) == 0)
                names += (names.empty() ? "" : ", ") + std::string(field.name);
    return names;
}

// Adds the line of the object that the message names, such as "LangPopup/Frame has no Title", or only the popup's name.
// If the code needs a reference that was never set, names those that are missing.
std::string Locate(const std::string& message, std::string popup) {
    constexpr std::string_view failed = "Can't open the popup ";
    if (message.starts_with(failed))  // it may have opened by itself
        popup = message.substr(failed.size(), message.find(':') - failed.size());
    const auto markup = ReadMarkup(fmt::format("templates/popups/{}.xml", popup));
    if (!markup || message.find(".xml:") != message.npos) return message;
    if (message.ends_with("was never set"))
        for (const Markup& element : markup->children)
            if (const std::string names = MissingReferences(element); !names.empty())
                return MarkupError(element, fmt::format("{}; <{}> lacks {}", message, element.name, names)).what();
    const std::string path = message.substr(0, message.find(" has no "));
    if (const Markup* object = FindObject(*markup, path.substr(path.rfind('/') + 1)))
        return MarkupError(*object, message).what();
    return message.starts_with(failed) ? MarkupError(*markup, message).what() : popup + ": " + message;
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

// Follows the steps until one of them fails. If a popup doesn't open, the others are still tried.
void Play(const Visit& visit, const Report& report) {
    Options options{.headless = true, .script = "-", .profile = player};
    options.profile.push_back({"CurrentMatchThreeLevel", std::to_string(visit.level)});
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
            const std::string error = Locate(warning, popup);
            report(error.find(".xml:") == error.npos ? fmt::format("playing {}: {}", visit.name, error) : error);
        }
        return failure.empty();
    };
    if (!follow("start", [&] { console.emplace(app.emplace(options)); })) return;
    // Without a server of its own, the game would send requests to a real one, or wait for replies.
    if (!app->Services()) return;
    for (const std::string& step : visit.steps) {
        const bool isOptional = step.starts_with('?'), isPopup = step.starts_with("popup");
        if (isPopup) popup = step.substr(std::min<std::size_t>(step.size(), 6));
        const bool hasWorked = follow(step, [&] { console->Execute(step.substr(isOptional)); });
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
