/*
 * Offers the engineers' tools in two places: as buttons in EngineerPopup and as commands of
 * CommandConsole. The table `tools` describes each tool once, with a function that turns the
 * argument text into a task with the answer. Tools that know the answer at once return a finished
 * task; those that have to wait are coroutines. The popup shows the answer when the task is done,
 * while the console runs frames until then and prints it. The tools act on the singletons and
 * static values of the running game, so their effects don't end when the popup closes.
 */
#include "app/EngineerTools.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <cstdio>
#include <deque>

#include "analytics/PipelineState.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "app/CommandConsole.h"
#include "engine/core/Content.h"
#include "engine/core/DateTime.h"
#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Markup.h"
#include "engine/scene/ReadText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "foundation/build/DebugBuild.h"
#include "foundation/build/EnvironmentHandler.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "foundation/network/ProxyInfoProvider.h"
#include "foundation/network/RequestMonitorHttpRequester.h"
#include "game/MetaIngameDataBridge.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/EditedLevels.h"
#include "game/profile/LocalDataManager.h"
#include "game/screen_parts/ODFolderInputPanel.h"
#include "game/screen_parts/SliderWithText.h"
#include "game/timers/ServerTime.h"
#include "game/utilities/FPSData.h"
#include "game/utilities/RestRequestManager.h"
#include "game/utilities/Utility.h"
#include "game_data/GamedataTools.h"
#include "game_data/PylonConfigDataManager.h"
#include "level_screens/LoadingScreen.h"
#include "meta_shell/HomeScreen.h"
#include "privacy_growth/attribution/BaseProvider.h"
#include "social/accounts/AccountReset.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/FacebookSDKManager.h"
#include "social/accounts/FriendsCache.h"
#include "social/accounts/SupportMail.h"
#include "store/ads/library/AdManager.h"
#include "store/ads/library/AdapterHooks.h"
#include "store/ads/library/BaseAdManagerProvider.h"
#include "store/offers/OffersManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(EngineerPopup);

namespace {

// The description of "slow" in `tools` repeats this number, so change both together.
constexpr int defaultDelay = 1000;  // default delay of each request, in milliseconds

// Wraps an answer that is already known, so that plain functions fit into the same table as
// coroutines.
Task<std::string> TextResult(std::string text) { return FinishedTask(std::move(text)); }

// --- the build and the device

template <class Types>
std::string NamesOf(const Types& types) {
    std::string names;
    for (const auto& type : types) names += (names.empty() ? "" : ", ") + type.Name;
    return names;
}

// The argument is taken by value because a coroutine can continue after the caller's string is
// gone; a reference would dangle after the first AWAIT.
Task<std::string> DescribeBuild(std::string) {
    EnvironmentHandler files{Log(), std::make_shared<AssetReader>("")};
    // Drops the environment and loads it again. The result is read from a static member of
    // EnvironmentHandler, so that has to wait until LoadEnvironments is done.
    files.UnloadBuildEnvironment();
    AWAIT(files.LoadEnvironments());
    const BuildEnvironment& build = EnvironmentHandler::CachedBuildEnvironment.value();
    // Details may have no instance yet; default values are printed then.
    const Details details = Details::Instance() ? *Details::Instance() : Details();
    const ProxyInfoProvider device;
    co_return fmt::format("Build {} {}\n{}Defines: {}\nAPI level {}, activity {}\n{}\n{}\n{}", details.BuildIdentifier,
                          details.BuildNumber, build.ToString(), build.ScriptingDefineString(), device.ApiLevel,
                          device.MainActivity, NamesOf(AdManagerProviders::GetAll({}, true)),
                          NamesOf(DerivedTypes<BaseProvider, Log>::GetAll({}, true)),
                          boost::join(GetAllInterfaceImplementations<IAdapterOnPreInit, IAdapterOnPostInit>(), ", "));
}

Task<std::string> DescribeFrameRate(std::string) {
    // If nothing has started the counter yet, the first use only creates it, because there is no
    // rate before some frames have passed.
    if (!FPSData::Instance()) {
        FPSData::Init();
        return TextResult("Counting from now on. Repeat this to see the frame rate.");
    }
    return TextResult(fmt::format("{:.0f} frames per second, {} on average", FPSData::Instance()->CurrentFPS(),
                                  FPSData::Instance()->AvgFPS()));
}

Task<std::string> ListScreens(std::string) {
    return TextResult(fmt::format("{}; before: {}", Utility::GetQueuedScreens(), Utility::GetPreviousScreen()));
}

// Returns the game's clock, which the server's next reply will correct. If `timestamp` is given, in milliseconds,
// returns it in local time instead.
Task<std::string> DescribeTime(std::string timestamp) {
    const auto show = [](LocalTime moment, const char* more) { return TextResult(ToPlainText(moment) + more); };
    if (!timestamp.empty()) return show(ServerTime::TimeStampToLocalTime(ReadNumber(timestamp)), "");
    const WeakRef<ServerTime> clock = ServerTime::Instance();
    // Asked before FetchServerTime, so that the note describes the time shown and not the state
    // after the new request.
    const bool isServers = clock && clock->IsServerTimeReady();
    if (clock) clock->FetchServerTime();
    return show(ServerTime::GetServerTime(), isServers ? ", from a server" : ", from this device");
}

// A settings file in the folder `settings` of the content. The data folder can have one of the same name, which
// overrides its values.
struct SettingsKind {
    // The file's name without ".json". ListSettings builds the path from it, and
    // WarnAboutUnknownSettingsFiles compares it with the files it finds.
    const char* id;
    const char* title;
    const char* description;
};
// A new settings file needs a row here, or else WarnAboutUnknownSettingsFiles reports it as one
// that the game doesn't read.
constexpr SettingsKind settingsKinds[] = {
    {"quvo.logging.channels", "Logging Channel Settings",
     "By default channels levels are defined in code, but you can override them here."},
    {"quvo.network.connection.listener", "NetworkConnectionListener Settings",
     "Configures settings used by the NetworkConnectionListener."},
    {"quvo.analytics.package", "Quvo Analytics Package Settings",
     "Configures internal settings for the analytics package."},
    {"quvo.analytics.project", "Quvo Analytics Project Settings",
     "Configures project settings for the analytics package."},
    {"quvo.analytics.wrapper", "Quvo Analytics Wrapper Settings",
     "Configure settings for the analytics wrapper package."},
    {"quvo.pylon.default", "Pylon Settings", "Configures settings used by the DefaultPylonBuilder."},
    {"quvo.google-ump.debug", "Google UMP Debug Settings",
     "Configures settings used for debug User Management Platform SDK( UMP)."},
    {"com.quvo.helpshift", "Helpshift Settings", "Helpshift credentials to be used when initializing HelpShift."},
    {"quvo.backend", "Backend", "The game server's address. docs/server.md lists all other settings with addresses."},
    {"quvo.consent.location", "Location Check", "The address that says whether the law requires the player's consent."},
    {"brisklane.social_network", "Social Network", "The address of the profile pictures of the player's friends."},
    {"brisklane.legal", "Legal Pages", "The addresses of the privacy policy and the terms of service."},
    {"brisklane.sign_in", "Sign-in Page", "The address of the page on which players sign in with their browser."},
    {"brisklane.store", "Store Page", "The address of the game's page in the store."},
    {"brisklane.support_mail", "Support Mail", "The address for players' emails to support."},
    {"brisklane.team_reports", "Team Reports", "The address for reports about teams."},
    {"engine.network", "Network", "Redirects hosts and trusts additional certificates, on this device only."},
};

Task<std::string> ListSettings(std::string) {
    std::string text;
    for (const SettingsKind& kind : settingsKinds) {
        const std::string file = fmt::format("settings/{}.json", kind.id);
        // The data folder comes first because its file overrides the content's. If neither has the
        // file, nothing follows the path.
        const char* source = std::filesystem::exists(DataFolder::Root() / file) ? ", changed on this device"
                             : Content::Exists(file)                            ? ", from the game's files"
                                                                                : "";
        text += fmt::format("{} ({}{})\n{}\n", kind.title, file, source, kind.description);
    }
    return TextResult(text);
}

// --- the network

Task<std::string> ToggleConnection(std::string) {
    const bool offline = !Device::IsSimulatedOffline();
    Device::SetOffline(offline);
    // Read after SetOffline, so that it includes the simulated state. Ending the simulation
    // doesn't make the game online if the device itself has no connection.
    const bool isConnected = Device::InternetReachability() != Reachability::None;
    // Passes the new status on directly, so the listener doesn't have to find it out by a check of
    // its own.
    NetworkConnectionListener::Instance().SetNetworkStatus(isConnected ? NetworkStatus::ConnectedToOther
                                                                       : NetworkStatus::NoConnection);
    return TextResult(offline ? "Offline from now on" : "Online if the device is");
}

Task<std::string> Ping(std::string) {
    NetworkConnectionListener& listener = NetworkConnectionListener::Instance();
    // The status and the duration are read after the wait, so they are no older than this check.
    const bool online = AWAIT(listener.ScheduleInternetConnectionCheck());
    co_return fmt::format("{} (network status {}), {} ms", online ? "online" : "offline",
                          static_cast<int>(listener.CurrentNetworkStatus()), listener.LastInternetCheckTimeMS());
}

Task<std::string> DelayRequests(std::string rest) {
    // A reference to the value that applies to the requests, which the popup's slider also sets.
    int& delay = RequestMonitorHttpRequester::DelayDuration;
    constexpr int longest = 60'000;
    // "250" sets 250 ms. An empty text works as a switch: a delay of 0 becomes 1000, and any
    // other, such as 250, becomes 0.
    delay = rest.empty() ? (delay == 0 ? defaultDelay : 0) : static_cast<int>(ReadWholeNumber(rest, 0, longest));
    return TextResult(fmt::format("Each request is delayed by {} ms", delay));
}

// The latest requests, recorded since the start of a script, or else since they were first listed.
struct RequestLog : Singleton<RequestLog> {
    static constexpr std::size_t maxRequests = 20;
    std::deque<std::string> requests;

    // Nothing removes these callbacks, and they hold `this`, so the log has to live as long as
    // requests are made. A second log would register its own callbacks, hence the singleton.
    RequestLog() {
        RequestMonitorHttpRequester::RequestSucceeded.push_back(
            [this](IHttpRequester&, const HttpRequest& request, const HttpResponse& response, RequestElapsed time) {
                Record(request, std::to_string(response.Status), time);
            });
        RequestMonitorHttpRequester::RequestFailed.push_back(
            [this](IHttpRequester&, const HttpRequest& request, RequestElapsed time, const std::exception_ptr& error) {
                // The callback for failures gets no response, so the type of the exception takes
                // the place of the status.
                Record(request, TypeName(error), time);
            });
    }
    void Record(const HttpRequest& request, const std::string& outcome, RequestElapsed time) {
        // A request can bring its own text for display in ShownUri; the real address is listed
        // only if that is empty.
        const std::string& uri = request.ShownUri.empty() ? request.Uri : request.ShownUri;
        requests.push_back(fmt::format("{} {} {} {} ms", request.Method, uri, outcome, time.Duration));
        // Drops the oldest entry, so the 21st request pushes out the first.
        if (requests.size() > maxRequests) requests.pop_front();
    }
};

Task<std::string> ListRequests(std::string) {
    const std::deque<std::string>& requests = RequestLog::Instance().requests;
    return TextResult(requests.empty() ? "No requests yet" : boost::join(requests, "\n"));
}

Task<std::string> Post(std::string rest) {
    if (RestRequestManager::PostReqObj()) throw Exception("another request is still running");
    // Splits at the first blank only, because the JSON may contain more of them. For "ab {}",
    // `blank` is 2, which gives "ab" and "{}". For "ab" alone, find returns npos and `blank`
    // becomes 2, the length; the second min keeps the start at 2 instead of 3, where substr would
    // throw. The JSON is empty then.
    const std::size_t blank = std::min(rest.find(' '), rest.size());
    // The awaited value is true if the request has failed, not if it has succeeded.
    const bool failed = AWAIT(
        RestRequestManager::Get().HttpPostReuest(rest.substr(0, blank), rest.substr(std::min(blank + 1, rest.size()))));
    co_return failed ? "failed" : "done";
}

// --- reports

Task<std::string> ListPendingEvents(std::string) {
    const PipelineState pipeline = PipelineState::Now();
    std::string text =
        fmt::format("Platform {}; {} chunks sent, {}; last reply {} {}",
                    boost::describe::enum_to_string(FirebaseApplication::FirebaseStatus(), "?"), pipeline.ChunksStarted,
                    pipeline.InFlush ? "sending" : "idle", pipeline.LastResponse, pipeline.LastFailure);
    for (const Value& event : pipeline.PendingEvents) {
        // The pointers are dereferenced directly, so each pending event has to be a map with a
        // text "event_name" and a value "custom".
        const auto& fields = *event.As<Value::Map>();
        text +=
            fmt::format("\n{} {}", *fields.Find("event_name")->As<std::string>(), WriteJson(*fields.Find("custom")));
    }
    return TextResult(text);
}

// --- game data

Task<std::string> FetchExperiment(std::string) {
    AWAIT(PylonConfigDataManager::Instance().FetchDataAsync());
    co_return "The experiment applies from the next start";
}

Task<std::string> RemoveOffer(std::string id) {
    OffersManager::Instance().RemoveOffer(id);
    return TextResult("Removed");
}

// --- the player

Task<std::string> ChangeCountry(std::string rest) {
    // Without a code, the tool only prints. The answer is read back from the player, so it shows
    // what AssignCountry has made of the code.
    if (!rest.empty()) Player().AssignCountry(rest);
    return TextResult(Player().PlayerCountry + (Player().IsPlayerTopTierCountry() ? ", a top-tier country" : ""));
}

Task<std::string> ToggleTutorials(std::string) {
    bool& skips = LocalDataManager::Instance().SkipFtue;
    skips = !skips;
    return TextResult(skips ? "No tutorials until the game ends" : "Tutorials as usual");
}

// Throws instead of returning null, so that callers can use the result directly and the reason
// becomes the tool's answer.
HomeScreen& Hub() {
    if (!HomeScreen::Instance()) throw Exception("the player is not at the hub");
    return *HomeScreen::Instance();
}

Task<std::string> ClearView(std::string) {
    HomeScreen& hub = Hub();
    // The panel's own state decides which way to switch. A separate flag could get out of step
    // when something else shows or hides the panel.
    const bool show = !hub.panelToHide->IsEnabled();
    hub.ShowHomeUIElements(show);
    show ? hub.ShowUIElements() : hub.HideUIElements();
    return TextResult(show ? "Showing the whole hub" : "Showing only the garden");
}

Task<std::string> EditLevel(std::string file) {
    // The text is stored under the player's level number, so there has to be a player first.
    if (!CustomDataManager::Instance())
        throw Exception("there is no player yet; to play a level text directly, start the game with --level");
    EditedLevels::SetEnabled(!file.empty());
    if (file.empty()) return TextResult("All levels are the game's own");
    const auto text = ReadFile(file);
    if (!text) throw Exception("can't read " + file);
    // The text is kept under the level that is current now, such as levels/12, so it doesn't carry
    // over to level 13. Store gets the text and not the file's name; after a change to the file,
    // the tool has to run again.
    const int level = Player().CurrentMatchThreeLevel;
    EditedLevels::Store(fmt::format("levels/{}", level), *text);
    return TextResult(fmt::format("Level {} now comes from this file", level));
}

Task<std::string> MakeGuest(std::string) {
    // An empty text means success; otherwise it is the reason for the failure and becomes the
    // answer.
    const std::string failure = AWAIT(Account().DeviceAuthetication());
    co_return failure.empty() ? "Signed in as " + Account().UserId() : failure;
}

Task<std::string> ChangeLevelSet(std::string) {
    constexpr const char* key = "LevelSet";
    // Switches between 0 and 1; any other stored value goes back to 0. The folder is looked up
    // afterwards, so the answer belongs to the new set.
    Preferences::SetInt(key, Preferences::GetInt(key) == 0 ? 1 : 0);
    return TextResult("Folder with the levels for tools: " +
                      LocalDataManager::Instance().GetLevelDirectory().value_or("none"));
}

Task<std::string> ComposeMail(std::string rest) {
    // Only the exact word "all" selects all addresses; any other text counts as none.
    WritePlainMail(rest == "all" ? Recipients::All : Recipients::One);
    return TextResult("Written");
}

Task<std::string> OpenAds(std::string) {
    AdManager::Instance().LaunchTestSuite();
    return TextResult("The test screen opens once the ads have started");
}

Task<std::string> OpenAge(std::string) {
    PopupManager::Open(PopupNamed("AGE_POPUP"), {}, {.forceOpen = true});
    return TextResult("Open");
}

Task<std::string> ListFriends(std::string id) {
    // Starts a search for friends but doesn't wait for it. The answer comes from the cache as it
    // is now, so the tool may have to be repeated to show new friends.
    FacebookSDKManager::TryGetFriend();
    const FriendsCache& book = FriendsCache::Instance();
    if (!id.empty()) return TextResult(book.ContainsFriendID(id) ? "A friend" : "Not a friend");
    // No list at all means that nobody is signed in, while an empty list means that no friends
    // have been found so far.
    if (!book.Ids()) return TextResult("Not signed in to the social network");
    return TextResult(book.Ids()->empty() ? "No friends found yet" : boost::join(*book.Ids(), "\n"));
}

Task<std::string> TryLevel(std::string) {
    if (!LoadingScreen::Instance()) throw Exception("the game is still starting");
    // Set before the level is loaded, because the bridge may still hold the mode of an earlier
    // level.
    MetaIngameDataBridge::Instance().CurrentModeType = eGameMode::MAIN_PROGRESSION;
    LoadingScreen::Instance()->LoadingEditor();
    return TextResult("Loading the level");
}

Task<std::string> DeletePlayer(std::string) {
    CustomDataManager& store = *CustomDataManager::Instance();
    // The result tells whether there was an account. Without one, the local data has to be deleted
    // by a separate call. The restart comes last, so that the game doesn't begin again while the
    // old data is still there.
    const bool hadAccount = store.DeleteData();
    if (!hadAccount) store.DeleteLocalData();
    DeletePlayerData();
    RestartGame();
    return TextResult(hadAccount ? "Deleted on this device. The game server was asked to delete the player, too."
                                 : "Deleted on this device");
}

// Each row has the command's name, its arguments, its description, the button's caption and the
// function. An empty caption means that the tool is only a command; one that ends with "…" makes
// the popup ask for the argument first. The order matters: buttons appear in this order, and a
// group in `groups` extends from its first tool to the next group's. Names must be unique, because
// both the commands and the last arguments are stored by name.
const EngineerTool tools[] = {
    {"build", "", "describes this build", "Build", DescribeBuild},
    {"frames", "", "prints the frame rate", "Frame rate", DescribeFrameRate},
    {"screens", "", "lists the last screens", "Screens", ListScreens},
    {"server-time", "[MILLISECONDS]", "prints the game's clock, or converts a server's timestamp", "Server time",
     DescribeTime},
    {"settings", "", "lists the settings files and where they come from", "Settings", ListSettings},
    {"offline", "", "switches the connection off or on", "Offline", ToggleConnection},
    {"ping", "", "checks whether the game is online", "Ping", Ping},
    {"slow", "[MILLISECONDS]", "delays every request; without a number, switches a delay of 1000 ms on or off", "",
     DelayRequests},
    {"requests", "", "lists the last requests and their replies", "Requests", ListRequests},
    {"post", "ADDRESS JSON", "sends a POST request", "Post …", Post},
    {"events", "", "lists the analytics events that wait to be sent", "Events", ListPendingEvents},
    {"documents", "", "prints which game data is in use", "Game data",
     [](std::string) { return GamedataTools::DescribeSet(); }},
    {"document", "NAME [packaged|published]",
     "prints a document of the game data, or its built-in (packaged) or latest (published) version", "Document …",
     GamedataTools::DescribeDocument},
    {"fetch-experiment", "", "fetches the player's experiment again", "Experiment", FetchExperiment},
    {"remove-offer", "ID", "removes an offer", "Remove offer …", RemoveOffer},
    {"country", "[CODE]", "prints or changes the player's country", "Country", ChangeCountry},
    {"tutorials", "", "switches tutorials off or on", "No tutorials", ToggleTutorials},
    {"edit", "[FILE]", "replaces the player's next level with a level text, or restores the game's own", "Edit level …",
     EditLevel},
    {"try", "", "starts the player's next level", "Try level", TryLevel},
    {"clear", "", "hides everything but the garden for a screenshot, or shows it again", "", ClearView},
    {"level-set", "", "switches the set of levels for tools; the game itself ignores it", "Level set", ChangeLevelSet},
    {"mail", "[all]", "opens an email to support, or to all of the publisher's addresses", "Plain mail …", ComposeMail},
    {"ad-screen", "", "opens the test screen for ads", "Ads", OpenAds},
    {"age", "", "opens the popup that asks for the player's age", "Age", OpenAge},
    {"guest", "", "registers a guest if nobody is signed in", "Guest", MakeGuest},
    {"friends", "[ID]", "lists the player's friends in the social network, or looks for one of them", "Friends",
     ListFriends},
    {"forget", "", "deletes the player, here and on the game server", "Forget player", DeletePlayer},
};

// The groups of buttons on the page, each with the name of its first tool.
constexpr std::pair<std::string_view, const char*> groups[] = {
    {"build", "Build and device"}, {"offline", "Network"}, {"events", "Reports and game data"}, {"country", "Player"}};

}  // namespace

// The table is static, so callers may keep references to its rows, as the buttons and the commands
// do.
std::span<const EngineerTool> EngineerTools() { return tools; }

void WarnAboutUnknownSettingsFiles() {
    // The views point to the string literals in `settingsKinds`, which outlive this list.
    std::vector<std::string_view> ids;
    for (const SettingsKind& kind : settingsKinds) ids.push_back(kind.id);
    std::error_code ignored;  // the folder may be missing or unreadable
    // With an error code, a folder that can't be opened gives the end iterator instead of an
    // exception, and the loop doesn't run. stem() cuts off only the last extension:
    // engine.network.json gives engine.network, which is the id in the table.
    for (const auto& entry : std::filesystem::directory_iterator(DataFolder::Root() / "settings", ignored))
        if (const std::string id = entry.path().stem();
            entry.path().extension() == ".json" && std::ranges::count(ids, id) == 0)
            LogWarning("The game doesn't read settings/{}.json; {}", id, Suggest(id, ids));
}

void EngineerPopup::Wake() {
    // The popup stays only in debug builds. The console's commands don't pass through this check.
    if (!IsDebugBuild()) Object().Destroy();
}

void EngineerPopup::Start() {
    // The group that receives the buttons. It is null until a tool opens a group, so the first row
    // of `tools` has to be in `groups`, as "build" is.
    SceneObject* shown = nullptr;
    for (const EngineerTool& tool : EngineerTools()) {
        // A tool named in `groups` opens a new group; the others join the current one. So
        // "offline" opens "Network", "ping" and "requests" add their buttons to it, and "events"
        // opens the next.
        if (const auto first = std::ranges::find(groups, tool.name, [](const auto& one) { return one.first; });
            first != std::end(groups)) {
            shown = group.Create(list.Get()).Get();
            shown->name = shown->Need("Head/Name").Need<Label>().text = first->second;
        }
        // Comes after the step above, so that a group opens even if its first tool has no button.
        if (!*tool.button) continue;
        SceneObject& made = *button.Create(&shown->Need("Tools"));
        made.NeedInChildren<Label>(true).text = tool.button;
        made.Need<Button>().pressed.Add(this, [this, &tool] { Press(tool); });
    }
    // The slider gets the current delay before the callback is set, so that opening the popup
    // doesn't write the delay back through it.
    delay->slider->SetValue(static_cast<float>(RequestMonitorHttpRequester::DelayDuration));
    delay->SetOnChangeFunc([](float wait) { RequestMonitorHttpRequester::DelayDuration = static_cast<int>(wait); });
}

void EngineerPopup::Press(const EngineerTool& tool) {
    // Other tools run at once with an empty argument, even if they could take one: the button
    // "Country" only prints the country, and changing it takes the command.
    if (!std::string_view(tool.button).ends_with("…")) return RunTool(tool, "");
    answer->text = fmt::format("{}: {}", tool.usage, tool.description);
    // Offers the argument given last time for this tool, or an empty text at first. It is stored
    // before the tool runs, so after an error it can be corrected instead of typed again.
    words->ShowPanel(lastArguments[tool.name], [this, &tool](const std::string& given) {
        lastArguments[tool.name] = given;
        RunTool(tool, given);
    });
}

// An error can arrive in two ways: a plain function throws from `run` itself, while a coroutine
// keeps the exception in its task. Both end up as the answer. If several tools are running, the
// one that finishes last determines the text.
void EngineerPopup::RunTool(const EngineerTool& tool, const std::string& given) {
    try {
        const Task<std::string> task = tool.run(given);
        // The popup can be closed before the task is done, so the callback holds only a weak
        // reference and does nothing if the popup is gone. It keeps a copy of the task to read the
        // outcome from.
        task.WhenDone([self = WeakRef(this), task] {
            if (self) self->answer->text = task.IsFailed() ? Message(task.Error()) : task.Result();
        });
    } catch (const std::exception& error) {  // not all tools are coroutines
        answer->text = error.what();
    }
}

void CommandConsole::AddEngineerTools() {
    // Creates the log now, so that "requests" also lists those sent before the command is first
    // used.
    RequestLog::Instance();
    // Assigning to the map replaces a command of the same name that was added earlier.
    for (const EngineerTool& tool : EngineerTools())
        commands[tool.name] = {tool.usage, tool.description, [this, &tool](const std::string& rest) {
                                   constexpr double longestAnswer = 60;
                                   const Task<std::string> task = tool.run(rest);
                                   // Tasks advance while the game runs, so frames have to continue
                                   // during the wait. After 60 s, StepUntil throws with the tool's
                                   // name, and the command fails.
                                   StepUntil([&] { return task.IsDone(); }, longestAnswer, tool.name);
                                   std::puts(task.Result().c_str());
                               }};
}

}  // namespace brisklane
