/*
 * Starts the game as a child process and drives it through pipes: Do writes one command line to
 * its input, then reads the output up to "ok" or an error. Look, Screen and Player parse such
 * replies. Memory and CpuTime bypass the pipes and read Linux's /proc.
 */
#include "month/Game.h"

#include <csignal>
#include <fmt/core.h>
#include <fstream>
#include <unistd.h>

#include "engine/core/Json.h"

namespace month {

namespace {

std::mutex startMutex;

std::filesystem::path ProgramFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path(); }

bp::environment Environment(const Game::Start& start) {
    bp::environment all = boost::this_process::environment();
    if (start.fault.empty()) return all;
    all["LD_PRELOAD"] = "libdiskfaults.so";  // a path with a space would count as two
    // The library is named without a path, so the loader needs this folder to find it.
    all["LD_LIBRARY_PATH"] = ProgramFolder().string();
    all["BRISKLANE_FAULT_FOLDER"] = start.data.string();
    all["BRISKLANE_FAULT"] = start.fault;
    return all;
}

std::vector<std::string> Arguments(const Game::Start& start) {
    std::vector<std::string> all{
        "--headless", "--script", "-", "--now", start.now, "--seed", std::to_string(start.seed)};
    if (!start.data.empty()) all.insert(all.end(), {"--data", start.data.string()});
    all.insert(all.end(), start.options.begin(), start.options.end());
    return all;
}

}  // namespace

// Members are built in the order of the header: the lock first, then the pipes, then the process
// that uses them.
Game::Game(const Start& start)
    : startLock(startMutex),
      process(bp::exe = (ProgramFolder() / "brisklane").string(), bp::args = Arguments(start),
              bp::std_in<commands, bp::std_out> output, Environment(start)) {
    startLock.unlock();
    std::signal(SIGPIPE, SIG_IGN);  // writing to a dead game must not end this process
}

Game::~Game() {
    Kill();
    commands.pipe().close();  // the stream's destructor throws if it can't send a waiting command
}

std::vector<std::string> Game::Do(const std::string& command) {
    // endl also flushes. Without that, the command could stay in the buffer while getline waits
    // forever.
    commands << command << std::endl;
    std::vector<std::string> lines;
    for (std::string line; std::getline(output, line); lines.push_back(line)) {
        if (line == "ok") return lines;
        if (line.starts_with("error: ")) throw CommandError(command + ": " + line.substr(7));
    }
    throw GameEnded("the game ended during \"" + command + "\"");
}

// GameEnded passes through, so that the caller learns that the game is dead.
bool Game::Try(const std::string& command) {
    try {
        Do(command);
        return true;
    } catch (const CommandError&) {
        return false;
    }
}

std::vector<VisibleElement> Game::Look() {
    std::vector<VisibleElement> elements;
    // "* TabBar/Home: Home" becomes a control with the path "TabBar/Home" and the text "Home".
    for (const std::string& line : Do("look")) {
        const std::size_t colon = line.find(": ");
        if (line.size() < 2 || colon == line.npos) continue;  // continues the text of the line before
        elements.push_back({line.substr(2, colon - 2), line.substr(colon + 2), line[0] == '*', false, {}});
    }
    return elements;
}

brisklane::ScreenReport Game::Screen() { return engine::FromJson<brisklane::ScreenReport>(Do("screen").at(0)); }

brisklane::PlayerReport Game::Player() { return engine::FromJson<brisklane::PlayerReport>(Do("player").at(0)); }

// The second number in statm counts pages: 5000 pages of 4096 bytes are 20,480,000 bytes. The
// result is 0 if the file can't be read.
std::size_t Game::Memory() const {
    std::ifstream file(fmt::format("/proc/{}/statm", process.id()));
    std::size_t size = 0, resident = 0;
    file >> size >> resident;
    return resident * static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
}

double Game::CpuTime() const {
    std::ifstream file(fmt::format("/proc/{}/schedstat", process.id()));
    double nanoseconds = 0;
    file >> nanoseconds;
    return nanoseconds / 1e9;
}

void Game::Quit() {
    if (!process.running()) return;
    commands << "quit" << std::endl;
    process.wait();
}

bool Game::HasCrashed() {
    process.wait();
    // The macro needs the raw wait status, which still tells a signal from a normal exit.
    return WIFSIGNALED(process.native_exit_code());
}

void Game::Kill() {
    std::error_code gone;
    // With an error code, terminate doesn't throw if the process is already gone. The destructor
    // depends on this.
    process.terminate(gone);
}

}  // namespace month
