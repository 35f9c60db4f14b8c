/*
 * Controls the game through text commands, read line by line from standard input and answered on
 * standard output. The constructor fills the table of commands; Run then reads a line and hands it
 * to Execute, which looks up the entry, checks for missing arguments and calls its function with
 * the rest of the line. A command reports failure by throwing, which Run turns into an error line
 * and a mark in the environment that decides its final result. Run itself steps no frames:
 * commands such as wait, tap and drag do so through the app, so their effects have begun to show
 * when the next line is read.
 */
#include "app/CommandConsole.h"

#include <algorithm>
#include <boost/algorithm/string/trim.hpp>
#include <cstdio>
#include <cstdlib>
#include <fmt/core.h>
#include <unistd.h>

#include "app/App.h"
#include "app/PlayerReport.h"
#include "app/ScreenReport.h"
#include "engine/core/Exception.h"
#include "engine/core/Json.h"
#include "engine/data/Preferences.h"
#include "engine/device/AppLinks.h"
#include "engine/device/Input.h"
#include "engine/device/MemoryWarning.h"
#include "engine/draw/Display.h"
#include "engine/draw/ImageFile.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Touch.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/CustomDataManager.h"
#include "game/sound/SoundBase.h"
#include "progression/season_pass/BattlePassManager.h"
#include "sdk/Simulation.h"

namespace brisklane {

namespace {

// In seconds; how long FindTarget keeps looking for something that can be pressed.
constexpr double targetTimeout = 5;
// An environment variable that is set once a command has failed, so that a restarted process knows about it.
constexpr const char* scriptFailedVariable = "BRISKLANE_SCRIPT_FAILED";

// Reads byte by byte, so that a restarted process can continue with the next line.
bool ReadLine(std::string& line) {
    line.clear();
    // The end of the input and a read error both end the loop.
    for (char sign; read(STDIN_FILENO, &sign, 1) == 1;) {
        if (sign == '\n') return true;
        line += sign;
    }
    // A last line without a line break still counts. An empty line in the middle has already
    // returned true above, so false means that nothing is left.
    return !line.empty();
}

// Splits a text at blanks, except between quotation marks.
std::vector<std::string> SplitArguments(const std::string& text) {
    std::vector<std::string> words;
    // For the text "Play now" 10,20 with its quotation marks, the first word runs from 1 to the
    // closing mark at 9, and the search goes on at 10, behind that mark. If the closing mark is
    // missing, min() ends the word at the end of the text.
    for (std::size_t at = 0; (at = text.find_first_not_of(' ', at)) != text.npos;) {
        const bool quoted = text[at] == '"';
        const std::size_t from = at + quoted;
        const std::size_t end = std::min(text.find(quoted ? '"' : ' ', from), text.size());
        words.push_back(text.substr(from, end - from));
        at = end + quoted;
    }
    return words;
}

// Splits "TEXT [SECONDS]" into the text and a time limit.
std::pair<std::string, double> SplitLimit(const std::string& text) {
    // Only the last word can be the limit: "Level 5" 10 gives the quoted text and 10 seconds. If
    // ReadNumber rejects the last word, the whole text is returned with the default limit. A text
    // that itself ends in a number therefore needs quotation marks.
    const auto blank = text.rfind(' ');
    if (blank != text.npos) {
        try {
            return {boost::trim_copy(text.substr(0, blank)), ReadNumber(text.substr(blank + 1))};
        } catch (const FormatException&) {
        }
    }
    return {text, waitTimeout};
}

// Removes one pair of marks around the whole text. The size check keeps a single mark from
// counting as both the opening and the closing one.
std::string WithoutQuotes(const std::string& text) {
    return text.size() > 1 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
}

// Returns a pointer into the given list, or null, so the list must outlive the use of the result.
const VisibleElement* FindElement(const std::vector<VisibleElement>& elements, const std::string& target) {
    const auto find = [&](auto matches) -> const VisibleElement* {
        const auto found = std::find_if(elements.begin(), elements.end(), matches);
        return found == elements.end() ? nullptr : &*found;
    };
    // Prefer a control to its label, and a whole text to a part of one.
    if (const VisibleElement* element =
            find([&](const VisibleElement& one) { return one.isControl && one.text == target; }))
        return element;
    if (const VisibleElement* element = find([&](const VisibleElement& one) { return one.text == target; }))
        return element;
    if (const VisibleElement* element = find([&](const VisibleElement& one) { return IsNamed(one.path, target); }))
        return element;
    return find([&](const VisibleElement& one) { return one.text.find(target) != std::string::npos; });
}

void PrintVisibleElements() {
    for (const VisibleElement& element : FindVisibleElements())
        std::printf("%s %s: %s\n", element.isControl ? "*" : " ", element.path.c_str(), element.text.c_str());
}

void PrintSounds() {
    // Before the sound system exists, this prints nothing and the command still succeeds.
    if (!SoundBase::Instance()) return;
    for (const std::string& sound : SoundBase::Instance()->LastPlayedAudio()) std::puts(sound.c_str());
}

void PrintPreferences(const std::string& wanted) {
    for (const auto& [key, value] : Preferences::All())
        if (wanted.empty() || wanted == key) std::printf("%s=%s\n", key.c_str(), PlainText(value).c_str());
}

void PrintProfile(const std::string& wanted) {
    if (!CustomDataManager::Instance()) throw Exception("the profile is not loaded yet");
    // Keys and values are optional. An item without a key matches no wanted key, so it appears
    // only in the full list, with an empty name.
    for (const DataItem& item : CustomDataManager::Instance()->DataContainer().DataItemList)
        if (wanted.empty() || wanted == item.DataKey)
            std::printf("%s=%s\n", item.DataKey.value_or("").c_str(), item.DataValue.value_or("").c_str());
}

void SaveScreenshot(const std::string& file) {
    if (!WritePng(Display::Screenshot(), file)) throw Exception("can't write " + file);
}

// The plus sign is cut off before the number is read, so +30 and 30 do the same.
void MoveClock(const std::string& seconds) {
    Clock::SimulateSleep(ToTicks(ReadNumber(seconds.starts_with('+') ? seconds.substr(1) : seconds)));
}

void PrintCalls(const std::string& service) {
    // The word forget is taken here and can't serve as the name of a service to filter by.
    if (service == "forget") return Simulation::ForgetCalls();
    for (const Simulation::Call& call : Simulation::Calls())
        if (service.empty() || service == call.service) std::puts(call.ToJson().c_str());
}

void SetReply(const std::string& rest) {
    // For "store failed", the blank is at 5, which gives the name store and the reply failed.
    // Without a blank, min() yields the size of the text, so the second substr returns an empty
    // reply instead of throwing.
    const auto blank = std::min(rest.find(' '), rest.size());
    Simulation::SetReply(rest.substr(0, blank), boost::trim_copy(rest.substr(blank)));
}

void ReachPassTier(const std::string& tier) {
    if (!BattlePassManager::Instance().IsActive()) throw Exception("no season pass is active");
    BattlePassManager::Instance().UpdateTier(static_cast<int>(ReadNumber(tier)));
}

// Holds the commands that need neither the console nor the app; their functions capture nothing,
// which lets the table be constexpr. Commands that use this are added in AddBasicCommands. The
// usage text is more than help: Execute reads from it whether an argument is required.
constexpr PlainCommand plainCommands[] = {
    {"look", "", "lists what is visible, by path and text; * marks what can be tapped",
     [](const std::string&) { PrintVisibleElements(); }},
    {"screen", "", "prints what can be pressed, and whether the game is stuck",
     [](const std::string&) { std::puts(ToJson(ScreenReport::Now()).c_str()); }},
    {"heard", "", "lists the last sounds", [](const std::string&) { PrintSounds(); }},
    {"prefs", "[KEY]", "prints what is saved for this device", PrintPreferences},
    {"profile", "[KEY]", "prints what is saved in the player's profile", PrintProfile},
    {"player", "", "prints the player's coins, lives, level and other possessions",
     [](const std::string&) { std::puts(ToJson(PlayerReport::Now()).c_str()); }},
    {"shot", "FILE.png", "saves a screenshot", SaveScreenshot},
    {"clock", "+SECONDS", "moves the clock forward, as if the device had slept", MoveClock},
    {"calls", "[NAME|forget]", "lists the calls to the phone's simulated services, or forgets them", PrintCalls},
    {"reply", "NAME [REPLY]", "sets how a simulated phone service replies from now on, such as \"reply store failed\"",
     SetReply},
    {"low-memory", "", "simulates a phone that is short of memory",
     [](const std::string&) { MemoryWarning::Instance().given(); }},
    {"pass-tier", "NUMBER", "jumps to a tier of the season pass", ReachPassTier},
    {"power-rush", "", "climbs one step of the Power Rush",
     [](const std::string&) { PowerRush::Get().IncreaseTier(); }},
    {"link", "ADDRESS", "opens a link to the game", [](const std::string& rest) { AppLinks::Instance().opened(rest); }},
};

}  // namespace

// Keeps only a reference to the app, which must outlive the console. Assigning to an existing name
// in the table replaces its entry, so the order of these calls matters if a name is used twice.
CommandConsole::CommandConsole(App& app) : app(app) {
    AddBasicCommands();
    AddBoardCommands();
    AddPopupCommands();
    AddAdCommands();
    AddEngineerTools();
    AddCampaignCommands();
}

// Returns true only if no command has failed, including those run before a restart, and the output
// could still be written.
bool CommandConsole::Run() {
    // IsOver is tested before reading, so that no further line is taken from the input once the
    // game has ended.
    for (std::string line; !app.IsOver() && ReadLine(line);) {
        boost::trim(line);
        // Blank lines and comments get no reply, not even ok.
        if (line.empty() || line[0] == '#') continue;
        try {
            Execute(line);
            std::puts("ok");
        } catch (const std::exception& error) {
            std::printf("error: %s\n", error.what());
            setenv(scriptFailedVariable, "1", 1);
        }
        // Flushing after each command lets a program at the other end of a pipe wait for the reply
        // before it sends the next line.
        if (std::fflush(stdout) != 0) return false;  // the reader has gone
    }
    return !std::getenv(scriptFailedVariable);
}

void CommandConsole::Execute(const std::string& line) {
    // Without a blank, min() yields the size of the line, so the whole line is the name and the
    // rest is empty.
    const auto blank = std::min(line.find(' '), line.size());
    const auto command = commands.find(line.substr(0, blank));
    if (command == commands.end()) throw FormatException("unknown command; \"help\" lists all commands");
    const std::string rest = boost::trim_copy(line.substr(blank));
    const std::string& usage = command->second.usage;
    // The usage text decides: "[KEY]" may be left out, "FILE.png" may not, and an empty usage
    // skips the check. Only the absence of all arguments is caught here; the commands check the
    // details themselves.
    if (rest.empty() && !usage.empty() && !usage.starts_with('['))  // arguments in square brackets are optional
        throw FormatException(fmt::format("expected {} {}", command->first, usage));
    command->second.run(rest);
}

void CommandConsole::Add(std::span<const PlainCommand> table) {
    for (const PlainCommand& command : table)
        commands[command.name] = {command.usage, command.description, command.run};
}

void CommandConsole::AddBasicCommands() {
    Add(plainCommands);
    commands["help"] = {"", "lists all commands", [this](const std::string&) { ListCommands(); }};
    commands["wait"] = {"SECONDS", "runs the game for a while; in the background, the device sleeps instead",
                        [this](const std::string& rest) { Wait(ReadNumber(rest)); }};
    // The whole rest of the line is one target, so blanks need no quotation marks here, unlike in
    // drag.
    commands["tap"] = {"TARGET", "taps a text, a control by its name, or a point X,Y",
                       [this](const std::string& rest) { Tap(FindTarget(WithoutQuotes(rest))); }};
    // Both targets are looked up before Drag presses anything, so a missing one leaves no press
    // behind.
    commands["drag"] = {
        "TARGET TARGET", "drags from one target to another", [this](const std::string& rest) {
            const std::vector<std::string> ends = SplitArguments(rest);
            if (ends.size() != 2)
                throw FormatException("expected two targets; put targets with blanks in quotation marks");
            Drag(FindTarget(ends[0]), FindTarget(ends[1]));
        }};
    // The frame gives the game a chance to handle the text before the next command.
    commands["type"] = {"TEXT", "types into the field that was tapped last", [this](const std::string& rest) {
                            Input::Type(rest);
                            app.RunFrame();
                        }};
    commands["services"] = {
        "up|offline|slow|slow:SECONDS|garbage|lost|page|STATUS|once:STATUS [PATH], region COUNTRY, clock SECONDS, "
        "export|delete PLAYER",
        "sets how the game server replies and where the player is, moves the device's clock, or prints or deletes a "
        "player's data",
        [this](const std::string& rest) {
            if (!app.Services())
                throw Exception("this process runs no game server; to control another one, use ./play --control");
            // An empty result prints no line of its own; only the ok from Run follows.
            if (const std::string result = app.Services()->Execute(rest); !result.empty()) std::puts(result.c_str());
        }};
    // Press and release get a frame each, so that the game can see the key down before it goes up.
    commands["back"] = {"", "presses the back key", [this](const std::string&) {
                            Input::PressKey(Key::Back);
                            app.RunFrame();
                            Input::ReleaseKey(Key::Back);
                            app.RunFrame();
                        }};
    commands["pause"] = {"", "sends the game to the background", [this](const std::string&) { app.SetPaused(true); }};
    commands["resume"] = {"", "brings the game back from the background",
                          [this](const std::string&) { app.SetPaused(false); }};
    // Prints and flushes the ok itself, because Run gets to print its own only if Restart returns.
    commands["restart"] = {"", "restarts the game in a new process, with the same data", [this](const std::string&) {
                               std::puts("ok");
                               std::fflush(stdout);
                               app.Restart();
                           }};
    commands["close"] = {"", "presses the window's close button", [this](const std::string&) { app.CloseWindow(); }};
    commands["quit"] = {"", "ends the game", [this](const std::string&) { app.Quit(); }};
}

void CommandConsole::ListCommands() const {
    for (const auto& [name, command] : commands) {
        std::string call = name + " " + command.usage;
        // The description starts in the same column either way. A short call such as "quit " is
        // padded from 5 to 34 characters; a call of more than 34 stays on its own line, and 34
        // blanks on the next line take its place.
        if (call.size() > 34) call += "\n" + std::string(34, ' ');
        std::puts(fmt::format("{:<34} {}", call, command.description).c_str());
    }
}

void CommandConsole::Wait(double seconds) {
    // No frames run while the game is paused; the clock jumps by the whole time at once.
    if (app.IsPaused()) {  // the device sleeps
        Clock::SimulateSleep(ToTicks(seconds));
        return;
    }
    // The small tolerance absorbs rounding: ten steps of 0.1 add up to 0.9999999999999999, which
    // would otherwise cost an extra frame when waiting for 1 second. If the game ends early, the
    // loop stops without an error, unlike StepUntil.
    for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 1e-6 && !app.IsOver();)
        app.RunFrame();
}

void CommandConsole::StepUntil(const std::function<bool()>& reached, double seconds, const std::string& what) {
    // The condition is tested first, so one that already holds costs no frame, and one that comes
    // true in the last frame still counts even if the game is over or the time is up.
    for (const double end = Clock::RealTime() + seconds; !reached(); app.RunFrame()) {
        if (app.IsOver()) throw Exception(fmt::format("the game ended while waiting for \"{}\"", what));
        if (Clock::RealTime() > end)
            throw Exception(fmt::format("waiting for \"{}\" took longer than {} s", what, seconds));
    }
}

void CommandConsole::WaitForText(const std::string& rest) {
    const auto [text, limit] = SplitLimit(rest);
    // The marks can go only after the limit has been split off, because the limit stands behind
    // the closing mark.
    const std::string wanted = WithoutQuotes(text);
    // The list of elements is temporary, so the pointer into it is only compared with null and not
    // kept.
    StepUntil([&wanted] { return FindElement(FindVisibleElements(), wanted) != nullptr; }, limit, wanted);
}

// Press and release fall into separate frames. The second frame after the release leaves time for
// effects that show up one frame late.
void CommandConsole::Tap(Vec2 point) {
    Input::Press(point);
    app.RunFrame();
    Input::Release(point);
    app.RunFrame();
    app.RunFrame();
}

void CommandConsole::Drag(Vec2 from, Vec2 to) {
    constexpr int steps = 6;
    Input::Press(from);
    app.RunFrame();
    for (int step = 1; step <= steps; ++step) {
        // From x = 0 to x = 60, the moves go to 10, 20 and so on up to 60, so the last one is
        // already at the point of release. Without the cast, the integer division would give 0
        // until the last step.
        Input::Move(Lerp(from, to, static_cast<float>(step) / steps));
        app.RunFrame();
    }
    Input::Release(to);
    app.RunFrame();
    app.RunFrame();
}

Vec2 CommandConsole::FindTarget(const std::string& target) {
    float x = 0, y = 0;
    // Two numbers with a comma between them are a point, scaled by CanvasScale() and used at once,
    // without checking what is there.
    if (std::sscanf(target.c_str(), "%f,%f", &x, &y) == 2) return Vec2{x, y} * CanvasScale();
    // Wait a few seconds, because the target may still be covered or on its way.
    for (const double end = Clock::RealTime() + targetTimeout;; app.RunFrame()) {
        // Elements are collected again for each frame, because they may move or vanish, and found
        // points into this list.
        const std::vector<VisibleElement> elements = FindVisibleElements();
        const VisibleElement* found = FindElement(elements, target);
        // A control is returned immediately. Anything else, such as a plain label, has to wait
        // until the time is up, in case a matching control still appears.
        if (found && found->isControl) return found->screenPoint;
        if (app.IsOver()) throw Exception("the game ended before \"" + target + "\" could be pressed");
        // Continuing runs one more frame, through the loop header. The lines below are reached
        // only after the time is up, and they choose the error or settle for an element that is
        // not a control.
        if (Clock::RealTime() <= end) continue;
        if (!found) throw Exception("\"" + target + "\" is not visible");
        if (found->outOfReach)
            throw Exception("\"" + target + "\" can't be pressed now, because it is covered or switched off");
        return found->screenPoint;
    }
}

}  // namespace brisklane
