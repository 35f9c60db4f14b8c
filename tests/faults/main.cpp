// Tests that no progress is lost if the disk fails or the game is killed, at every single change that a scripted game
// makes to its files.
//
//     faults SECONDS SCRIPT...             tries as many faults as possible in this time, in random order
//     faults "kill 17" SCRIPT              tries a single fault, see DiskFaults.cpp
//
// A script contains commands for the game. It has several parts, which begin with these lines:
//
//     === profile                          the player's profile, with KEY=VALUE on each line
//     === before                           commands that are played without a fault
//     === hit                              commands that are played with one fault in each run
//     === all or nothing: KEY KEY ...      either all of these values in the profile must change, or none
//     === all once paid: KEY KEY ...       like "all or nothing", but they must change if the store has taken the money
//
// After each fault, the next start must reach the home screen, and no file may be damaged.
#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <mutex>
#include <random>
#include <set>
#include <spawn.h>
#include <sstream>
#include <string>
#include <sys/wait.h>
#include <thread>
#include <vector>

#include "engine/data/TemporaryFolder.h"
#include "game/profile/ProfileFile.h"

namespace {

namespace files = std::filesystem;
using Clock = std::chrono::steady_clock;

const files::path programs = files::read_symlink("/proc/self/exe").parent_path();

std::string Read(const files::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}
void Write(const files::path& path, const std::string& text) { std::ofstream(path, std::ios::binary) << text; }

struct Script {
    std::string profile, before, hit;
    std::vector<std::string> allOrNothing;
    bool isPaid = false;

    explicit Script(const files::path& path) {
        std::ifstream file(path);
        if (!file) throw std::runtime_error("can't open the script " + path.string());
        std::string* part = &before;
        for (std::string line; std::getline(file, line);) {
            if (line == "=== profile") {
                part = &profile;
            } else if (line == "=== before") {
                part = &before;
            } else if (line == "=== hit") {
                part = &hit;
            } else if (line.starts_with("=== all ")) {
                isPaid = line.starts_with("=== all once paid:");
                std::istringstream keys(line.substr(line.find(':') + 1));
                for (std::string key; keys >> key;) allOrNothing.push_back(key);
            } else {
                part->append(line).append("\n");
            }
        }
    }
};

// Creates the profile of a player who has finished the first questions and tutorials.
std::string ProfileOf(const std::string& text) {
    brisklane::DataContainer profile{{{"PlayerSelectedAge", "30"},
                                      {"TermsConditions", "OK"},
                                      {"GDPRConsent", "True"},
                                      {"FtueStagesCompleted", "4"},
                                      {"TaskMigrationV3", "1"},
                                      {"IsPreSpeechCompleted", "1"},
                                      {"CurrentTaskNames", "thistles"}}};
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);)
        if (const std::size_t sign = line.find('='); sign != line.npos)
            profile.DataItemList.push_back({line.substr(0, sign), line.substr(sign + 1)});
    return brisklane::WriteProfile(profile);
}

struct Outcome {
    int status = 0;
    std::string output;
    bool WasKilled() const { return WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL; }
    bool Succeeded() const { return WIFEXITED(status) && WEXITSTATUS(status) == 0; }
};

// Plays a part of a script with the data in a folder. The output of the game is also saved there.
Outcome Play(const files::path& place, const std::string& part, const std::string& fault = "") {
    Write(place / "script", part);
    const std::string output = place / "said";
    std::vector<std::string> arguments{
        programs / "brisklane", "--headless", "--seed",       "1",        "--now",
        "2026-03-01T12:00:00Z", "--data",     place / "data", "--script", place / "script"};
    std::vector<std::string> settings;
    for (char** one = environ; *one; ++one) settings.emplace_back(*one);
    settings.push_back("LD_PRELOAD=libdiskfaults.so");  // a path with a space would count as two
    settings.push_back("LD_LIBRARY_PATH=" + programs.string());
    settings.push_back("BRISKLANE_FAULT_FOLDER=" + (place / "data").string());
    settings.push_back("BRISKLANE_FAULT_COUNT=" + (place / "count").string());
    settings.push_back("BRISKLANE_FAULT=" + fault);

    const auto pointers = [](std::vector<std::string>& texts) {
        std::vector<char*> all;
        for (std::string& text : texts) all.push_back(text.data());
        all.push_back(nullptr);
        return all;
    };
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, 1, output.c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0644);
    posix_spawn_file_actions_adddup2(&actions, 1, 2);
    pid_t child = 0;
    const int error = posix_spawn(&child, arguments[0].c_str(), &actions, nullptr, pointers(arguments).data(),
                                  pointers(settings).data());
    posix_spawn_file_actions_destroy(&actions);
    if (error != 0) throw std::system_error(error, std::generic_category(), arguments[0]);
    Outcome outcome;
    waitpid(child, &outcome.status, 0);
    outcome.output = Read(output);
    return outcome;
}

// A folder for a single run, with a copy of the data from another run
struct Place : engine::TemporaryFolder {
    explicit Place(const files::path& from = {}) {
        files::create_directories(path / "data");
        if (!from.empty())
            files::copy(from / "data", path / "data",
                        files::copy_options::recursive | files::copy_options::overwrite_existing);
    }
};

class Scenario {
public:
    explicit Scenario(const files::path& path) : name(path), script(path) {
        if (!script.profile.empty()) Write(start.path / "data/data.bin", ProfileOf(script.profile));
        Require(Play(start.path, script.before), "the part before the faults fails");
        Place whole(start.path);
        Require(Play(whole.path, script.hit), "the script fails without any fault");
        changes = std::stoi(Read(whole.path / "count"));
        before = StateAfter(start.path);
        if (ChangedIn(StateAfter(whole.path)) != script.allOrNothing.size())
            throw std::runtime_error(name + ": not all values change without a fault");
    }

    // Returns the problem after a fault, or an empty string if there is none.
    std::string Hit(const std::string& fault) const {
        try {
            Place place(start.path);
            const Outcome hit = Play(place.path, script.hit, fault);
            // The script may fail without a bug, because a popup about the disk can get in its way.
            const bool ended = WIFEXITED(hit.status) || hit.WasKilled();
            if (!ended || hit.output.find("ended early") != hit.output.npos) return "the game failed:\n" + hit.output;
            const State state = StateAfter(place.path);
            if (const std::size_t changed = ChangedIn(state); changed != 0 && changed != script.allOrNothing.size()) {
                std::string problem = "only a part has changed:";
                for (const auto& [key, value] : state) problem += " " + key + "=" + value;
                return problem;
            } else if (changed == 0 && HasPaid(place.path)) {
                return "the player has paid, but never receives the purchase";
            }
        } catch (const std::exception& error) {
            return error.what();
        }
        return {};
    }

    std::string name;
    int changes = 0;

private:
    using State = std::map<std::string, std::string>;

    // The simulated store creates this file with its first order.
    bool HasPaid(const files::path& place) const {
        return script.isPaid && files::exists(place / "data/phone_store.json");
    }

    std::size_t ChangedIn(const State& state) const {
        return std::ranges::count_if(state, [this](const auto& one) { return before.at(one.first) != one.second; });
    }

    void Require(const Outcome& outcome, const std::string& problem) const {
        if (!outcome.Succeeded()) throw std::runtime_error(name + ": " + problem + ":\n" + outcome.output);
    }

    // Starts the game again, and returns the values that the script checks.
    State StateAfter(const files::path& place) const {
        std::string look = "until Home\n";
        if (script.isPaid) look += "wait 3\n";  // until the store has reported its orders again
        for (const std::string& key : script.allOrNothing) look += "profile " + key + "\n";
        Outcome next = Play(place, look);
        // If the disk was full, the server may have progress that the device doesn't have. In that case, the game asks
        // the player, who chooses the server's progress.
        if (!next.Succeeded())
            next = Play(place, "until \"Welcome back!\"\ntap Server\nwait 0.5\ntap Continue\n" + look);
        Require(next, "the next start doesn't reach the home screen");
        for (const auto& file : files::recursive_directory_iterator(place / "data"))
            if (file.path().filename().string().find(".bad") != std::string::npos)
                throw std::runtime_error(file.path().filename().string() + " was damaged");
        State state;
        for (const std::string& key : script.allOrNothing) state[key];
        std::istringstream lines(next.output);
        for (std::string line; std::getline(lines, line);)
            if (const auto value = state.find(line.substr(0, line.find('='))); value != state.end())
                value->second = line.substr(line.find('=') + 1);
        return state;
    }

    const Script script;
    const Place start;
    State before;
};

struct Fault {
    const Scenario* scenario;
    std::string text;
};

int HitAll(const std::vector<std::unique_ptr<Scenario>>& scenarios, std::chrono::seconds time) {
    std::vector<Fault> faults;
    for (const auto& scenario : scenarios)
        for (int place = 1; place <= scenario->changes; ++place)
            for (const char* kind : {"kill", "cut", "full", "fail"})
                faults.push_back({scenario.get(), kind + (" " + std::to_string(place))});
    std::shuffle(faults.begin(), faults.end(), std::mt19937(std::random_device()()));

    const auto end = Clock::now() + time;
    std::atomic<std::size_t> next = 0;
    std::atomic<int> done = 0, wrong = 0;
    std::mutex outputLock;
    const auto work = [&] {
        for (std::size_t index; Clock::now() < end && (index = next++) < faults.size(); ++done) {
            const Fault& fault = faults[index];
            const std::string problem = fault.scenario->Hit(fault.text);
            if (problem.empty()) continue;
            ++wrong;
            const std::lock_guard guard(outputLock);
            std::cout << "faults \"" << fault.text << "\" " << fault.scenario->name << ": " << problem << "\n";
        }
    };
    std::vector<std::jthread> workers;
    for (unsigned count = std::max(1u, std::thread::hardware_concurrency()); count > 0; --count)
        workers.emplace_back(work);
    workers.clear();
    std::cout << done << " of " << faults.size() << " faults, " << wrong << " failed\n";
    return wrong > 0 || done == 0;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        if (count < 3) throw std::runtime_error("usage: faults SECONDS|FAULT SCRIPT...");
        const std::string asked = arguments[1];
        std::vector<std::unique_ptr<Scenario>> scenarios;
        for (int index = 2; index < count; ++index) scenarios.push_back(std::make_unique<Scenario>(arguments[index]));
        if (asked.find(' ') == asked.npos) return HitAll(scenarios, std::chrono::seconds(std::stoi(asked)));
        const std::string problem = scenarios.front()->Hit(asked);
        std::cout << (problem.empty() ? "No problem found" : problem) << "\n";
        return !problem.empty();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
